/*
 * Looks for dead ends in a program. One search takes the screen names quoted in its sources and
 * gives those that no screen answers to; the other presses every menu item and button it can list,
 * and gives those that open nothing or bring a message. An empty list means that none was found.
 */
#include "becos.h"

#include <QApplication>
#include <QDir>
#include <QMenuBar>
#include <QRegularExpression>
#include <QToolButton>

#include "platform/base/caminhos.h"

namespace {

// Sees windows and questions before the user does, and gives them up: he would say "Sim" to a restart.
class Vigia : public QObject {
public:
    Vigia() { qApp->installEventFilter(this); }
    QList<QPointer<QWidget>> abertas;

private:
    bool eventFilter(QObject* alvo, QEvent* evento) override {
        auto* janela = evento->type() == QEvent::Show ? qobject_cast<QDialog*>(alvo) : nullptr;
        const auto* mensagem = dynamic_cast<TfrmDialog*>(janela);
        // Plain messages are left to the user, who collects them; a question counts as a window
        // that opened.
        if (!janela || (mensagem && !mensagem->ehPergunta)) return false;
        abertas << janela;
        // Put off until the Show event has been dealt with. Hiding a dialog also ends its exec(),
        // so the click that opened it can return.
        QTimer::singleShot(0, janela, &QWidget::hide);
        return false;
    }
};

struct Item {
    QString caminho;
    Acao escolhe;
};

void juntaItens(const QWidget& menu, const QString& caminho, std::vector<Item>& itens) {
    for (QAction* acao : menu.actions()) {
        if (!acao->isVisible() || acao->isSeparator() || acao->isCheckable()) continue;
        // "&Clientes" under "&Cadastros" becomes "Cadastros > Clientes".
        const QString nome = caminho + acao->text().remove('&').trimmed();
        if (acao->menu())
            juntaItens(*acao->menu(), nome + " > ", itens);
        else
            itens.push_back({nome, [acao] { acao->trigger(); }});
    }
}

std::vector<Item> itensDe(const QWidget& principal) {
    std::vector<Item> itens;
    for (const QMenuBar* barra : principal.findChildren<QMenuBar*>()) juntaItens(*barra, {}, itens);
    for (QAbstractButton* botao : principal.findChildren<QAbstractButton*>()) {
        const auto* comMenu = qobject_cast<QToolButton*>(botao);
        const QString nome = botao->text().remove('&');
        if (comMenu && comMenu->menu())
            juntaItens(*comMenu->menu(), nome + " > ", itens);
        else if (nome.size() > 1)  // not an arrow, nor the reminder's "×"
            itens.push_back({nome, [botao] { botao->click(); }});
    }
    // Judged by the last part of the path, so "Arquivo > Sair" goes too: it would end the program
    // in the middle of the search.
    std::erase_if(itens, [](const Item& item) { return item.caminho.section(" > ", -1).startsWith("Sair"); });
    return itens;
}

}  // namespace

QStringList nomesSemTela(const QString& programa, const QStringList& ausentes) {
    // Only names in quotes are caught, without the quotes: "TFrmVenda" as a text, but not the
    // class where it is declared or used.
    static const QRegularExpression nomeDeTela(R"re("(T(?:[Ff]rm|form|fm|f|Import|Principal|Sel)[A-Z]\w+)")re");
    QStringList faltam;
    for (const QByteArray& pasta : leArquivo(pastaDaCompilacao() + '/' + programa + ".folders").split('\n')) {
        for (const QFileInfo& fonte : QDir(QString(pasta)).entryInfoList({"*.cpp", "*.h"}))
            for (const auto& achado : nomeDeTela.globalMatch(QString(leArquivo(fonte.filePath())))) faltam << achado.captured(1);
    }
    faltam.removeDuplicates();
    faltam.removeIf([&](const QString& nome) { return Tela::existe(nome) || ausentes.contains(nome); });
    return faltam;
}

QStringList itensQueNaoAbrem(Usuario& u, const QWidget& principal) {
    const std::vector<Item> itens = itensDe(principal);
    // With no items the search would find no fault, having tried nothing.
    if (itens.empty()) throw Erro("A janela não tem menus");
    QStringList falhos;
    for (const Item& item : itens) {
        // A new one for each item, so that abertas holds only what this item opened.
        Vigia vigia;
        item.escolhe();
        // Lets the hiding that was put off take place.
        QCoreApplication::processEvents();
        const QStringList mensagens = u.mensagens();
        if (vigia.abertas.isEmpty() || !mensagens.isEmpty()) falhos << item.caminho + ": " + mensagens.join("; ");
        // These were hidden, not closed, so they have not deleted themselves. The pointer is null
        // if the window has gone meanwhile.
        for (const auto& janela : vigia.abertas)
            if (janela && janela->testAttribute(Qt::WA_DeleteOnClose)) delete janela;
    }
    return falhos;
}
