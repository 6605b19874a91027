// Opens screens on the demonstration shop and saves a picture of each page of each.

#include <QApplication>
#include <QDir>

#include "core/forms/testing/usuario.h"

namespace {

bool fotografa(const QString& nome, const QDir& pasta) {
    Usuario u(BancoDeTeste::Vitrine);
    TForm* form = Tela::abreExemplo(nome);
    if (form) {
        QApplication::setActiveWindow(form);
        form->demonstra();
        const auto salva = [&](const QString& sufixo) {
            QTest::qWait(20);
            const QString arquivo = pasta.filePath(nome + sufixo + ".png");
            if (!form->grab().save(arquivo)) throw Erro("Could not write " + arquivo);
        };
        salva("");
        for (int numero = 0; Pagina * pagina : form->membros<Pagina>())
            if (++numero > 1 && pagina->visivel() && pagina->lugar().alcancavel()) {
                form->acao([&] { pagina->entra(); });
                salva('-' + QString::number(numero));
            }
    }
    for (const QString& mensagem : u.mensagens()) qWarning("%s said: %s", qPrintable(nome), qPrintable(mensagem));
    return form;
}

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QApplication aplicacao(argc, argv);
    QStringList nomes = QApplication::arguments().mid(1);
    if (nomes.isEmpty()) {
        qWarning("usage: tools/screens FOLDER [NAME ...]");
        return 2;
    }
    const QDir pasta(nomes.takeFirst());
    pasta.mkpath(".");
    int falhas = 0;
    for (const QString& nome : nomes.isEmpty() ? Tela::nomes() : nomes) {
        try {
            if (!Tela::existe(nome)) throw Erro("there is no such screen");
            if (!fotografa(nome, pasta)) throw Erro("it did not open");
        } catch (const std::exception& erro) {
            qWarning("%s: %s", qPrintable(nome), erro.what());
            ++falhas;
        }
    }
    return falhas > 0;
}
