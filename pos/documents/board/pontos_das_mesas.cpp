#include <QButtonGroup>
#include <QMenu>

#include "UMesas.h"
#include "core/forms/pede.h"
#include "platform/base/diario.h"
#include "pos/core/dm_pdv.h"

using namespace pos;

namespace {

// It is given DELIVERY, which is preselected, and gives it back.
struct TFrmTipoDoPedido : TForm {
    Janela janela{this, "Tipo do Pedido", 4};
    TRotulo Pergunta{this, "Local ou Delivery?"};
    TBotao BtnLocal{this, "&LOCAL", "", [this] { devolve({{"DELIVERY", "N"}}); }};
    TBotao BtnDelivery{this, "&DELIVERY", "", [this] { devolve({{"DELIVERY", "S"}}); }};

    void abre(const Linha& valores) override { (valores["DELIVERY"].sim() ? BtnDelivery : BtnLocal).focaliza(); }
};

// Long enough for a whole barcode, so that it is refused and not cut to a number.
QString pedeNumero(const QString& titulo, const QString& rotulo) {
    const auto numero = pedeTexto(titulo, rotulo, {.falta = "Digite o número", .tamanho = 30, .letras = Op::SoDigitos});
    exige(numero.has_value());
    return *numero;
}

}  // namespace

void TFrmMesas::ligaLista() {
    Pontos.tecla("Return", "", [this] { escolhePonto(); });
    connect(&*Pontos, &QListView::doubleClicked, this, [this] { acao([this] { escolhePonto(); }); });
    Pontos->setContextMenuPolicy(Qt::CustomContextMenu);
    connect(&*Pontos, &QWidget::customContextMenuRequested, this, &TFrmMesas::menuDoQuarto);
    connect(painel.abas, &QButtonGroup::idClicked, this, [this](int pagina) { acao([&] { viraPara(pagina == 1); }); });
    connect(painel.legendas, &QButtonGroup::idClicked, this, [this](int filtro) { acao([&] { filtra(filtro); }); });
    thAtualizaMesas_.aoLer = [this](std::vector<Ponto> pontos) {
        painel.escreve(PainelDasMesas::Aviso, {});
        if (pontos == pontos_) return;
        pontos_ = std::move(pontos);
        listaPontos();
    };
    // No message box: it would take the keys of whoever is typing.
    thAtualizaMesas_.aoFalhar = [this](const Erro& erro) {
        if (painel.texto(PainelDasMesas::Aviso).isEmpty()) anota("TAtualizaMesas: " + erro.texto());
        painel.escreve(PainelDasMesas::Aviso, "Sem resposta do servidor: a lista pode estar desatualizada");
    };
}

void TFrmMesas::listaPontos() { Pontos->mostra(ladrilhosDe(pontos_, naPaginaDeDelivery(), DM.terminal.hotel())); }

void TFrmMesas::viraPara(bool delivery) {
    delivery = delivery && pDelivery_;
    painel.abas->button(delivery ? 1 : 0)->setChecked(true);
    painel.escreveAjuda(ajuda());
    QAbstractButton* emEspera = painel.legendas->button(PainelDasMesas::EmEspera);
    emEspera->setText(delivery ? "Em Entrega" : "Em Limpeza");
    emEspera->setVisible(delivery || DM.terminal.hotel());
    listaPontos();
    filtra(emEspera->isHidden() && emEspera->isChecked() ? PainelDasMesas::Todos : painel.legendas->checkedId());
}

void TFrmMesas::filtra(int filtro) {
    const Legenda legendas[] = {
        Legenda::Todos, Legenda::Livre, Legenda::Aberto, naPaginaDeDelivery() ? Legenda::EmEntrega : Legenda::EmLimpeza};
    painel.legendas->button(filtro)->setChecked(true);
    thAtualizaMesas_.legenda = legendas[filtro];
    thAtualizaMesas_.agora();
}

void TFrmMesas::proximoFiltro() {
    const int seguinte = painel.legendas->checkedId() + 1;
    const QAbstractButton* botao = painel.legendas->button(seguinte);
    filtra(botao && !botao->isHidden() ? seguinte : PainelDasMesas::Todos);
}

void TFrmMesas::escolhePonto() {
    const auto ponto = Pontos->atual();
    if (ponto && (ponto->figura != Ladrilho::EmLimpeza || ponto->quarto || naPaginaDeDelivery())) abrePonto(ponto->numero);
}

void TFrmMesas::menuDoQuarto(const QPoint& lugar) {
    const auto quarto = Pontos->atual();
    if (!quarto || !quarto->quarto) return;
    auto* menu = new QMenu(this);
    menu->setAttribute(Qt::WA_DeleteOnClose);
    menu->setActiveAction(menu->addAction("Ver hóspedes", this, [=, this] { acao([&] { verHospedes(*quarto); }); }));
    menu->popup(Pontos->viewport()->mapToGlobal(lugar));
}

void TFrmMesas::verHospedes(const Ladrilho& quarto) {
    if (quarto.codigo != conta_.ponto) {
        if (!pergunta("Deseja selecionar o quarto?", "Seleção do quarto de Hotel")) return;
        abrePonto(quarto.numero);
        if (quarto.figura == Ladrilho::Livre) return;  // opening it has shown them
    }
    if (conta_) abreJanelaDaConta("TfrmDadosHospedesAcompanhates");
}

std::vector<int> TFrmMesas::selecionados() const {
    std::vector<int> codigos;
    for (const Ladrilho& ladrilho : Pontos->selecionados()) codigos.push_back(ladrilho.codigo);
    return codigos;
}

void TFrmMesas::criaPontos() {
    const PalavrasDoModo& palavras = palavrasDoModo();
    const auto pede = [&](const QString& qual) {
        const QString numero = pedeNumero("Criar " + palavras.ponto, "Digite o número " + palavras.doPonto + " " + qual + " :");
        exige(numero.size() <= 4, "Digite um número de até 4 dígitos");
        return numero.toInt();
    };
    const int primeiro = pede("inicial"), ultimo = pede("final");
    const Linha tipo = pDelivery_ ? TFrmTipoDoPedido().executa({{"DELIVERY", naPaginaDeDelivery()}}) : Linha{{"DELIVERY", "N"}};
    if (tipo.vazia()) return;
    pos::criaPontos(primeiro, ultimo, tipo["DELIVERY"].sim());
    thAtualizaMesas_.agora();
}

void TFrmMesas::excluiPontos() {
    const std::vector<int> pontos = selecionados();
    if (conta_ || pontos.empty()) return;
    const QString& palavra = palavrasDoModo().ponto;
    const bool confirmou = naPaginaDeDelivery() ? pergunta("Deseja Excluir os Delivery Selecionados?", "Exclusão de Delivey")
                                                : pergunta("Deseja Excluir as " + palavra + " Selecionadas?", "Exclusão de " + palavra);
    if (!confirmou) return;
    pos::excluiPontos(pontos);
    thAtualizaMesas_.agora();
}

void TFrmMesas::juntaPontos() {
    const std::vector<int> pontos = selecionados();
    if (conta_ || pontos.empty()) return;
    const int destino = LocalizaContaCliente(pedeNumero("Juntar Mesa", "Digite o Número da Mesa para Juntar"));
    if (!destino) throw Recusa("Mesa de destino não existe", nullptr, "Juntar Mesa");
    const QStringList ocupadas = pos::juntaPontos(pontos, destino);
    thAtualizaMesas_.agora();
    if (!ocupadas.isEmpty())
        informa("Com conta aberta, não juntada: " + ocupadas.join(", ") + ".\nPara juntar as contas, tecle F8.", "Juntar Mesa");
}

void TFrmMesas::separaPontos() {
    const std::vector<int> pontos = selecionados();
    if (conta_ || pontos.empty() || !pergunta("Deseja Separar Mesa Selecionadas?", "Separação de Mesa")) return;
    pos::separaPontos(pontos);
    thAtualizaMesas_.agora();
}
