#include "UMesas.h"

#include <QButtonGroup>
#include <QHeaderView>

#include "forma_pix.h"
#include "platform/base/datas.h"
#include "platform/base/diario.h"
#include "platform/base/tarefas.h"
#include "platform/base/texto.h"
#include "platform/devices/total_item.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/sale/venda_de_exemplo.h"

using namespace pos;
using enum PainelDasMesas::Visor;

static QString dataEHora(QDate data, QTime hora) { return data.isValid() ? formataData(data) + "  " + formataHora(hora, u"hh:nn") : ""; }

TFrmMesas::TFrmMesas() {
    setWindowTitle("Atendimento [Mesas]");
    setWindowFlag(Qt::FramelessWindowHint);
    for (TEdit* codigo : {&EdtMesa, &EdtCodPro}) codigo->edicao().setAlignment(Qt::AlignRight | Qt::AlignVCenter);
    // The account whose item is being typed is not opened anew on the way back to that item.
    EdtMesa.aoSair([this] { EdtCodPro.vazio() || EdtMesa.texto() != numeroNaTela().texto() ? abrePonto(EdtMesa.texto()) : void(); });
    ligaItem();
    ligaLista();
    ligaTeclasDosCampos();
}

void TFrmMesas::monta() {
    DM.carregaTerminal();
    painel.poe(Pontos.controle(), {11, 99, 660, 532});
    painel.poeCampo(EdtMesa.controle(), {688, 68, 110, 56}, 34, true);
    painel.poeCampo(EdtCodVend.controle(), {688, 570, 70, 44}, 18);
    painel.poeCampo(EdtNomeVend.controle(), {758, 570, 150, 44}, 14);
    painel.poeCampo(EdtCodPro.controle(), {918, 570, 110, 44}, 18);
    painel.poeCampo(EdtNomePro.controle(), {1028, 570, 322, 44}, 18);
    painel.poeCampo(EdtQuant.controle(), {688, 640, 90, 44}, 18);
    painel.poeCampo(EdtValor.controle(), {788, 640, 90, 44}, 18);
    painel.poeCampo(EdtTotalItem.controle(), {888, 640, 90, 44}, 18);
    painel.poeCampo(EdtObs.controle(), {988, 640, 142, 44}, 18);
    painel.poe(BtnGravar.controle(), {1140, 640, 110, 44});
    painel.poe(BtnCancelar.controle(), {1256, 640, 94, 44});
    painel.ajuda->raise();
    painel.bloqueio->raise();
    montaItens();
    ligaTeclasDeBaixo();
    ligaTeclasDaConta();
    ligaTeclasDoSalao();
    ocupaATela(this, Qt::WindowFullScreen);
}

void TFrmMesas::montaItens() {
    painel.poe(&DBGrid, {688, 134, 662, 328}, 15);
    const auto primeiroNome = [](const Linha& item) { return item["NOME_VEND"].texto().section(' ', 0, 0); };
    DBGrid.defineColunas(
        {{"PRODUTO", "PRODUTO"}, {"QTDE.", "QUANT", 0, ",#0.000"}, {"UNIT.", "VALOR", 0, ",#0.00"}, {"TOTAL", "TOTAL", 0, ",#0.00"},
            {"ITEM", "ORDEM", 0, "0"}, {"COD.", "COD_PRO", 0, "0"}, {.titulo = palavrasDoModo().garcom.toUpper(), .texto = primeiroNome}});
    DBGrid.corDoTexto = [](const Linha& item) { return item["CANCELADO"].sim() ? vermelho : tinta; };
    DBGrid.corDoFundo = [](const Linha& item) { return item["PAR"].sim() ? QColor(224, 240, 252) : QColor(); };
    DBGrid.aoExcluir = [this] { cancelaItem(); };
    DBGrid.aoEscolher = [this] { Tela::executa("TfrmDetalhesItemMesa", {{"CODIGO", conta_.CODIGO}, {"ORDEM", DBGrid.atual()["ORDEM"]}}); };
}

void TFrmMesas::resizeEvent(QResizeEvent*) {
    painel.setGeometry(rect());
    DBGrid.verticalHeader()->setDefaultSectionSize(42 * std::min(width() * 1024 / 1366, height()) / 768);  // seven whole rows
}

void TFrmMesas::abre(const Linha&) {
    const Linha parametros = parametrosDaEmpresa();
    fLimiteConsumo_ = parametros["REST_LIMITECONSUMO"].sim();
    pDelivery_ = parametros["DELIVERY"].sim();
    vOperadorCaixa_ = leValor("SELECT OPERADOR_CAIXA FROM USUARIO WHERE COD_USU = :U", {{"U", sessao().iCodUsu}}).sim();
    nomeDoGarcomPadrao_ = leValor("SELECT NOME_VEND FROM VENDEDOR WHERE COD_VEND = :V", {{"V", garcomPadrao}}).texto();
    rotula();
    ligaRelogio();
    try {
        garanteFormaPix();
    } catch (const ErroBanco& erro) {
        anota("Forma de pagamento PIX: " + erro.texto());  // tables can be served without it
    }
    acao([this] { retomaVendaAberta(); });
    pontos_ = pontosDe(leTabela(consultaDosPontos(DM.terminal.hotel(), Legenda::Todos)));
    viraPara(false);
    LimpaTudo();
}

void TFrmMesas::rotula() {
    const PalavrasDoModo& palavras = palavrasDoModo();
    painel.escreve(Titulo, "Atendimento [" + palavras.pontos + "]");
    painel.escreve(Caixa, "Caixa " + comZeros(sessao().iCaixa, 3));
    painel.escreve(RotuloDoPonto, palavras.ponto);
    painel.escreve(RotuloDoGarcom, palavras.garcom);
    painel.abas->button(0)->setText(palavras.pontos);
    for (QAbstractButton* aba : painel.abas->buttons()) aba->setVisible(pDelivery_);
    painel.mostraLogo("Skin\\logores.jpg");
    const QString comF2 = "Pressione F2 para Consultar " + palavras.garcom;
    EdtCodVend.controle()->setToolTip(comF2);
    EdtCodVend.controle()->setWhatsThis(comF2);
    EdtCodPro.controle()->setToolTip("Pressione F2 para Consultar Produto");
    Pontos->colunas = DM.terminal.hotel() ? 4 : 6;
}

void TFrmMesas::ligaRelogio() {
    const auto acertaRelogio = [this] { painel.escreve(Relogio, dataEHora(QDate::currentDate(), QTime::currentTime())); };
    relogio_.callOnTimeout(acertaRelogio);
    continuaDuranteEspera(relogio_);
    relogio_.start(1000);
    acertaRelogio();
}

bool TFrmMesas::naPaginaDeDelivery() const { return painel.abas->checkedId() == 1; }

void TFrmMesas::acerta() {
    for (Peca* peca : std::initializer_list<Peca*>{&EdtCodVend, &EdtCodPro, &EdtQuant, &EdtObs, &BtnGravar, &BtnCancelar, &DBGrid})
        peca->libera(bool(conta_));
    EdtTotalItem = totalItem(EdtQuant, EdtValor, DM.terminal.bTruncar);
    if (!produto_)
        for (TCurrencyEdit* valor : {&EdtValor, &EdtTotalItem}) valor->edicao().escreve({});
    painel.bloqueio->setVisible(conta_.bloqueada);
    Pontos->destaca(conta_.ponto);
    acertaConta();
}

void TFrmMesas::acertaConta() {
    const TotaisDaConta totais = conta_.totais();
    const Valor pedido = DBGrid.atual()["PEDIDO_DATA_HORA"];
    painel.escreve(Abertura, dataEHora(conta_.DATA_ABERTURA, conta_.HORA_ABERTURA));
    painel.escreve(PainelDasMesas::Conta, conta_ ? QString::number(conta_.CODIGO) : "");
    painel.escreve(Pedido, dataEHora(pedido.data(), pedido.hora()));
    painel.escreve(Cliente, conta_.COD_CLI ? "CLIENTE: " + conta_.NOME_CLI : "");
    painel.escreve(Taxa, totais.taxaDeEntrega > 0 ? "(CTRL + F12 ) TAXA ENTREGA: R$ " + totais.taxaDeEntrega.formata() : "");
    painel.escreve(Total, totais.total().formata());
    painel.escreve(Adiantamentos, totais.adiantamentos.formata());
    painel.escreve(SubTotal, totais.aPagar().formata());
    painel.escreve(RotuloDoLimite, totais.limite > 0 ? "Limite Restante" : "");
    painel.escreve(Limite, totais.limite > 0 ? totais.limiteRestante().formata() : "");
}

void TFrmMesas::fecha() {
    exigeItemGravado();
    liberaPedidoPendente();
}

void TFrmMesas::demonstra() {
    acao([this] { abrePonto("5"); });
}

static Tela tela = Tela::de<TFrmMesas>().exemplo([] {
    caixaDeExemplo();
    return Linha();
});
