#include <QAbstractButton>
#include <QApplication>
#include <QKeyEvent>
#include <QLabel>
#include <QPlainTextEdit>
#include <QPointer>
#include <QScopedValueRollback>
#include <QScrollArea>

#include "falha_do_banco.h"
#include "ficha.h"
#include "tarefas.h"

namespace {

QKeySequence sequenciaDe(const QKeyEvent& evento) {
    const auto tecla = evento.key() == Qt::Key_Enter ? Qt::Key_Return : Qt::Key(evento.key());
    return QKeyCombination(evento.modifiers() & ~Qt::KeypadModifier, tecla);
}

QString teclaNoEstado(const QKeySequence& tecla, const QString& texto) {
    return "<b>" + tecla.toString().replace("Return", "Enter").toHtmlEscaped() + "</b> " + texto.toHtmlEscaped();
}

bool ePara(const QWidget* controle) {
    if (!controle || !controle->isEnabled() || controle->isHidden()) return false;
    return controle->focusProxy() || (controle->focusPolicy() & Qt::TabFocus);
}

void preparaAplicacao() {
    aplicaEstilo();
    defineSinalDeEspera(
        [](bool esperando) { esperando ? QApplication::setOverrideCursor(Qt::WaitCursor) : QApplication::restoreOverrideCursor(); });
}

}  // namespace

TForm::TForm() : Lugar(this, nullptr) {
    [[maybe_unused]] static const bool preparada = (preparaAplicacao(), true);
    qApp->installEventFilter(this);
    connect(qApp, &QApplication::focusChanged, this, &TForm::focoMudou, Qt::QueuedConnection);
}

TForm::~TForm() { viva_ = false; }

Janela::Janela(TForm* form, const QString& titulo, int colunas) {
    form->setWindowTitle(titulo);
    form->colunas_ = colunas;
}

bool TForm::inicia(const Linha& valores) {
    if (classe_.isEmpty()) classe_ = Tela::nomeDaClasse(typeid(*this));
    const bool aberta = acao([&] {
        for (size_t i = 0; i < todas_.size(); ++i) todas_[i]->prepara();  // a detail adds its buttons meanwhile
        for (Campo* campo : membros<Campo>())
            if (!campo->op_.inicial.nulo() || campo->vazio() || dynamic_cast<TCheckBox*>(campo)) campo->limpa();
        monta();
        pronta_ = true;
        abre(valores);
    });
    if (!aberta || fechada_) return false;
    if (pedidosDeFoco_ == 0) anda(true);
    ajustaTamanho();
    return true;
}

Linha TForm::executa(const Linha& valores) {
    if (!parentWidget()) setParent(QApplication::activeWindow(), windowFlags());
    setWindowModality(Qt::ApplicationModal);
    if (inicia(valores)) executaModal(*this);
    return resposta_;
}

bool TForm::acao(const Acao& trabalho) {
    if (!viva_) return false;
    // What acerta() and the work of another action set off belongs to them, with its errors.
    if (acertando_) return trabalho(), true;
    const auto tenta = [this](const Acao& parte) {
        try {
            return parte(), true;
        } catch (const Recusa& recusa) {
            if (recusa.foco) recusa.foco->lugar().revela();
            if (!recusa.texto().isEmpty()) informa(recusa.texto(), recusa.titulo);
            if (recusa.foco) recusa.foco->focaliza();
        } catch (const ErroBanco& erro) {
            relataFalhaDoBanco(classe_, erro);
        } catch (const std::exception& erro) {
            mostraErro(QString::fromUtf8(erro.what()));
        }
        return false;
    };
    ++acoes_;
    const bool feito = tenta(trabalho);
    if (--acoes_ == 0) tenta([this] { acertaTudo(); });
    return feito;
}

void TForm::acertaTudo() {
    if (!pronta_ || acertando_ || fechada_) return;
    const QScopedValueRollback emCurso(acertando_, true);
    Peca* const tinhaFoco = noFoco();
    acertaBase();
    acerta();
    for (Peca* peca : todas_) peca->atualiza();
    if (Peca* pedida = std::exchange(focoPedido_, nullptr); pedida && ePara(pedida->controle())) {
        pedida->lugar().revela();
        pedida->controle()->setFocus(Qt::TabFocusReason);
        if (auto* edicao = dynamic_cast<Edicao*>(pedida->controle())) edicao->recomeca();
    } else if (pedida || (tinhaFoco && !ePara(tinhaFoco->controle()))) {
        if (Peca* seguinte = vizinha(pedida ? pedida : tinhaFoco, true, false)) seguinte->controle()->setFocus(Qt::TabFocusReason);
    }
    mostraEstado();
    if (isVisible()) ajustaTamanho();
}

// A field may only become usable by this action's acerta(), so the focus goes there after it.
void TForm::focaliza(Peca& peca) {
    ++pedidosDeFoco_;
    focoPedido_ = &peca;
    if (acoes_ == 0 && !acertando_) acao([] {});
}

void TForm::assenta() {
    Campo* campo = std::exchange(digitando_, nullptr);
    if (!campo) return;
    try {
        campo->deixa();
    } catch (...) {
        digitando_ = campo;
        throw;
    }
}

void TForm::confereCampos() {
    assenta();
    Ficha::confere(membros<Campo>());
}

void TForm::avanca() { anda(true); }

void TForm::anda(bool adiante) {
    Peca* const partida = focoPedido_ ? focoPedido_ : noFoco();
    const int pedidos = pedidosDeFoco_;
    assenta();
    if (pedidos != pedidosDeFoco_) return;  // the field sent the keyboard elsewhere
    acertaTudo();
    if (Peca* seguinte = vizinha(partida, adiante, true)) focaliza(*seguinte);
}

// Fields and lists in the order of declaration, then the buttons of the foot.
Peca* TForm::vizinha(Peca* partida, bool adiante, bool viraPagina) const {
    std::vector<Peca*> ordem, doPe;
    const auto percorre = [&](const auto& si, const Lugar& lugar) -> void {
        for (Peca* peca : lugar.pecas()) {
            const auto* botao = dynamic_cast<TBotao*>(peca);
            const bool listaDaConsulta = camposNaFaixa_ && dynamic_cast<TDBGrid*>(peca);
            ((botao && !botao->entreCampos()) || listaDaConsulta ? doPe : ordem).push_back(peca);
            if (const auto* dentro = dynamic_cast<Lugar*>(peca)) si(si, *dentro);
        }
    };
    percorre(percorre, *this);
    std::ranges::stable_sort(doPe, {}, [](Peca* peca) {
        const auto* botao = dynamic_cast<TBotao*>(peca);
        return botao ? botao->posicao() : -1;
    });
    ordem.insert(ordem.end(), doPe.begin(), doPe.end());
    if (!adiante) std::ranges::reverse(ordem);
    if (const auto aqui = std::ranges::find(ordem, partida); aqui != ordem.end()) std::ranges::rotate(ordem, aqui + 1);
    const auto achada = std::ranges::find_if(ordem, [&](Peca* peca) {
        if (!peca->visivel() || !peca->lugar().alcancavel() || !ePara(peca->controle())) return false;
        return viraPagina || peca->controle()->isVisibleTo(this);
    });
    return achada == ordem.end() ? nullptr : *achada;
}

Peca* TForm::noFoco() const {
    const auto achada = std::ranges::find_if(todas_, &Peca::temFoco);
    return achada == todas_.end() ? nullptr : *achada;
}

bool TForm::focusNextPrevChild(bool adiante) {
    if (!pronta_ || !viva_ || acertando_ || virando_)
        return true;  // Qt also asks when the focused control is switched off or hidden; acertaTudo() decides then
    acao([&] { anda(adiante); });
    return true;
}

// The mouse took the keyboard out of a field.
void TForm::focoMudou() {
    if (!viva_ || !pronta_ || fechada_ || acoes_ > 0 || !isActiveWindow()) return;
    if (digitando_ && !digitando_->temFoco() && noFoco()) acao([this] { assenta(); });
    if (rolagem_ && focusWidget() && rolagem_->isAncestorOf(focusWidget()) && focusWidget()->height() < 100)
        rolagem_->ensureWidgetVisible(focusWidget(), 0, medida::margem);
    mostraEstado();
}

bool TForm::eventFilter(QObject* alvo, QEvent* evento) {
    const auto tipo = evento->type();
    if (tipo != QEvent::KeyPress && tipo != QEvent::StatusTip) return false;
    if (!viva_ || !pronta_ || !alvo->isWidgetType() || static_cast<QWidget*>(alvo)->window() != this) return false;
    if (tipo == QEvent::StatusTip) return mostraEstado(static_cast<QStatusTipEvent*>(evento)->tip()), true;
    if (alvo != (focusWidget() && focusWidget()->isEnabled() ? focusWidget() : this)) return false;  // seen before, on its way up
    return trataTecla(*static_cast<QKeyEvent*>(evento));
}

bool TForm::trataTecla(QKeyEvent& evento) {
    Peca* const peca = noFoco();
    const auto* grade = dynamic_cast<TDBGrid*>(peca);
    if (grade && grade->editando()) return false;

    bool tomada = false;
    if (!acao([&] { tomada = tecla(evento); }) || tomada) return true;

    const QKeySequence sequencia = sequenciaDe(evento);
    if (peca) {
        const auto propria = std::ranges::find(peca->teclas_, sequencia, &Peca::Tecla::tecla);
        if (propria != peca->teclas_.end()) return acao(Acao(propria->acao)), true;
    }
    for (TBotao* botao : membros<TBotao>())
        if (botao->tecla_ == sequencia && botao->ativo()) return botao->clica(), true;
    if (sequencia == Qt::Key_Escape) return reject(), true;
    if (sequencia == (Qt::CTRL | Qt::Key_PageDown) || sequencia == (Qt::CTRL | Qt::Key_Tab)) return viraPagina(1), true;
    if (sequencia == (Qt::CTRL | Qt::Key_PageUp)) return viraPagina(-1), true;
    if (sequencia != Qt::Key_Return) return false;

    if (auto* botao = dynamic_cast<Botao*>(focusWidget()); botao && dynamic_cast<TBotao*>(peca)) {
        if (!evento.isAutoRepeat()) botao->click();
        return true;
    }
    if (dynamic_cast<QPlainTextEdit*>(focusWidget()) || (grade && grade->aoEscolher && grade->indice() >= 0)) return false;
    return acao([this] { avanca(); }), true;
}

void TForm::viraPagina(int passo) {
    auto paginas = membros<Pagina>();
    std::erase_if(paginas, [this](Pagina* pagina) { return !pagina->visivel() || &pagina->lugar() != this; });
    const auto atual = std::ranges::find_if(paginas, &Pagina::atual);
    if (atual == paginas.end()) return;
    Pagina* outra = paginas[(atual - paginas.begin() + passo + paginas.size()) % paginas.size()];
    acao([&] {
        assenta();
        outra->entra();
    });
}

void TForm::anuncia(const QString& texto) {
    anuncio_ = texto;
    mostraEstado();
}

void TForm::mostraEstado(const QString& dica) {
    if (!estado_) return;
    QStringList partes;
    if (const Peca* peca = noFoco()) {
        for (const auto& propria : peca->teclas_)
            if (!propria.texto.isEmpty()) partes << teclaNoEstado(propria.tecla, propria.texto);
        if (!peca->controle()->statusTip().isEmpty()) partes << peca->controle()->statusTip().toHtmlEscaped();
    }
    for (TBotao* botao : membros<TBotao>())
        if (botao->op_.soTecla && botao->ativo()) partes << teclaNoEstado(botao->tecla_, botao->rotulo());
    if (partes.isEmpty() || !dica.isEmpty())
        partes = QStringList{(dica.isEmpty() ? anuncio_ : dica).toHtmlEscaped().replace("  ", "&nbsp; ")};
    estado_->setText(partes.join("&nbsp;&nbsp;&nbsp;&nbsp;"));
}

void TForm::devolve(const Linha& linha) {
    if (const QString recusa = aceita_ ? aceita_(linha) : QString(); !recusa.isEmpty()) throw Recusa(recusa);
    resposta_ = linha;
    conclui();
}

void TForm::conclui() {
    fechada_ = true;
    done(resposta_.vazia() ? Rejected : Accepted);
}

void TForm::reject() {
    if (fechada_ || !pronta_) return QDialog::reject();
    acao([this] {
        fecha();
        conclui();
    });
}

void TForm::closeEvent(QCloseEvent* evento) {
    if (!fechada_) reject();
    evento->setAccepted(fechada_ || !isVisible());
}

Campo& TForm::operator[](const Nome& coluna) const {
    for (Campo* campo : membros<Campo>())
        if (campo->coluna().compare(coluna.bytes, Qt::CaseInsensitive) == 0) return *campo;
    throw Erro(classe_ + " não tem o campo " + coluna.bytes.toByteArray());
}

void TForm::prova() {
    for (Peca* peca : todas_) peca->prova();
}
