#include "usuario.h"

#include <QAbstractEventDispatcher>
#include <QApplication>
#include <QPlainTextEdit>

#include "platform/base/ini.h"

Usuario::Usuario(BancoDeTeste::Modelo modelo) : banco(modelo) {
    qputenv("PASTA_PROGRAMA", estacao.path().toUtf8());
    qputenv("PASTA_IMPRESSAO", estacao.filePath("impressao").toUtf8());
#ifdef Q_OS_WIN
    GravaIni(iniDaEstacao, "Pastas", "C", "C");  // he keeps his documents apart from those of this machine, and of other tests
#endif
    aplicaEstilo();
    TFrmConsNovo::paciencia = std::chrono::minutes(5);  // he sees the rows before he presses the next key
    qApp->installEventFilter(this);

    sessao() = {};
    sessao().banco = std::make_shared<Banco>(banco.conexao);
    const Linha supervisor = leLinha(
        "SELECT U.COD_USU, U.NOME_USU FROM USUARIO U JOIN GRUPO_USUARIO G ON G.COD_GRUPO = U.COD_GRUPO WHERE G.SUPER_GRUPO = 'S' ORDER BY "
        "1");
    sessao().iCodUsu = supervisor["COD_USU"].inteiro();
    sessao().sUsuario = supervisor["NOME_USU"].texto();
    sessao().iCaixa = 1;
    if (!leLinha("SELECT 1 FROM EMPRESA WHERE COD_EMP = 1").vazia()) sessao().entraNaEmpresa(1);
}

Usuario::~Usuario() {
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
    for (const auto& janela : abertas_)
        if (janela && janela->testAttribute(Qt::WA_DeleteOnClose)) delete janela;
    if (!esperadas_.empty() && !QTest::currentTestFailed())
        QTest::qFail(qPrintable("This window never opened: " + esperadas_.front().first), __FILE__, __LINE__);
    sessao() = {};
}

bool Usuario::eventFilter(QObject* alvo, QEvent* evento) {
    if (evento->type() != QEvent::Show || !alvo->isWidgetType()) return false;
    auto* janela = static_cast<QWidget*>(alvo);
    if (janela->windowType() != Qt::Dialog && janela->windowType() != Qt::Window) return false;
    abertas_.emplace_back(janela);
    if (auto* dialogo = qobject_cast<QDialog*>(janela); dialogo && dialogo->isModal()) {
        // The window's own timer, which waits where the user must: while a list is read, nothing that he does would be taken.
        auto* vez = new QTimer(dialogo);
        vez->setSingleShot(true);
        vez->callOnTimeout([this, dialogo] { atende(dialogo); });
        vez->start(0);
    }
    return false;
}

void Usuario::atende(QDialog* dialogo) {
    if (!dialogo->isVisible()) return;
    const QString titulo = dialogo->windowTitle();
    if (auto* mensagem = dynamic_cast<TfrmDialog*>(dialogo)) {
        mensagens_ << mensagem->texto;
        preferida_ = mensagem->focusWidget()->property("text") == "&Não" ? Resposta::Nao : Resposta::Sim;
        const bool nega = mensagem->ehPergunta && !respostas_.empty() && respostas_.front() == Resposta::Nao;
        if (mensagem->ehPergunta && !respostas_.empty()) respostas_.pop_front();
        return dialogo->done(nega ? QDialog::Rejected : QDialog::Accepted);
    }
    const auto esperada = std::ranges::find_if(esperadas_, [&](const auto& e) { return titulo.contains(e.first); });
    if (esperada == esperadas_.end()) {
        const QString queixa = "Nobody expected this window: " + titulo;
        QTest::currentTestFunction() ? QTest::qFail(qPrintable(queixa), __FILE__, __LINE__) : qCritical("%s", qPrintable(queixa));
    } else {
        const Acao acao = esperada->second;
        esperadas_.erase(esperada);
        QApplication::setActiveWindow(dialogo);
        try {
            acao();
        } catch (const std::exception& erro) {
            QTest::qFail(erro.what(), __FILE__, __LINE__);
        }
    }
    if (dialogo->isVisible()) dialogo->hide();  // ends its loop without asking it
    // A loop that was ended before other events ran would sleep on in Windows.
    QAbstractEventDispatcher::instance()->interrupt();
}

QWidget* Usuario::janela() const {
    if (QWidget* modal = QApplication::activeModalWidget()) return modal;
    for (auto aberta = abertas_.rbegin(); aberta != abertas_.rend(); ++aberta)
        if (*aberta && (*aberta)->isVisible()) return *aberta;
    throw Erro("Não há janela aberta");
}

// Off screen no window manager hands the keyboard on.
QWidget* Usuario::alvo() const {
    QCoreApplication::processEvents();
    if (QWidget* menu = QApplication::activePopupWidget()) return menu->focusWidget() ? menu->focusWidget() : menu;
    QWidget* frente = janela();
    if (QApplication::activeWindow() != frente) QApplication::setActiveWindow(frente);
    return frente->focusWidget() && frente->focusWidget()->isEnabled() ? frente->focusWidget() : frente;
}

TForm* Usuario::abre(const QString& tela, const Linha& valores) {
    TForm* form = Tela::abre(tela, valores);
    if (!form) throw Erro(tela + " não abriu: " + mensagens_.join("; "));
    alvo();
    return form;
}

void Usuario::tecla(Qt::Key tecla, Qt::KeyboardModifiers modificadores) {
    const QPointer<QWidget> onde = alvo();
    QTest::keyPress(onde, tecla, modificadores);
    if (onde) QTest::keyRelease(onde, tecla, modificadores);
    if (modificadores & Qt::AltModifier) QTest::qWait(150);  // the letter of a box clicks it a tenth of a second later
    QCoreApplication::processEvents();
}

void Usuario::digita(const QString& texto) {
    for (const QChar letra : texto) {
        if (letra.isSpace())
            tecla(letra == u'\n' ? Key_Return : letra == u'\t' ? Key_Tab : Key_Space);
        else
            QTest::sendKeyEvent(QTest::Press, alvo(), letra.unicode() < 128 ? Qt::Key(letra.toUpper().unicode()) : Key_unknown, letra, {});
    }
}

void Usuario::preenche(Campo& campo, const QString& texto) {
    campo.focaliza();
    alvo();
    if (!campo.temFoco()) throw Erro("O campo " + campo.coluna() + " não aceita o teclado");
    tecla(Key_A, Qt::ControlModifier);
    tecla(Key_Backspace);
    digita(texto + (dynamic_cast<TMemo*>(&campo) ? '\t' : '\n'));
}

void Usuario::preenche(const Nome& coluna, const QString& texto) { preenche(dynamic_cast<TForm&>(*janela())[coluna], texto); }

void Usuario::clica(const QString& rotulo) {
    alvo();
    for (auto* botao : janela()->findChildren<QAbstractButton*>()) {
        if (botao->text().remove('&') != rotulo || !botao->isVisible() || !botao->isEnabled()) continue;
        botao->click();
        return QCoreApplication::processEvents();
    }
    throw Erro("Não há botão " + rotulo + " que se possa apertar");
}

void Usuario::na(const QString& titulo, Acao acao) { esperadas_.emplace_back(titulo, std::move(acao)); }

QString Usuario::mensagem() { return mensagens_.isEmpty() ? QString() : mensagens_.takeFirst(); }

void Usuario::fotografa(const QString& nome) {
    alvo();
    QCoreApplication::processEvents();
    janela()->grab().save(artefato("telas/" + nome + ".png"));
}

Linha sql(const QString& comando, const Linha& parametros) {
    Linha primeira;
    escreve([&](Transacao& t) { primeira = t.linha(comando, parametros); });
    return primeira;
}
