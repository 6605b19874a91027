#include "UFechaVendaRetaguarda.h"

#include "backoffice/receivables/instalments/parcela.h"
#include "core/common/credit/exige_credito.h"
#include "core/common/credit/mostra_saldo.h"
#include "core/common/money/titulos.h"
#include "core/common/release/liberacao.h"
#include "core/forms/tenta_escrever.h"
#include "core/reports/lista_impressa.h"
#include "core/routines/rotinas_de_busca.h"
#include "gravacao_da_venda.h"
#include "impressos_da_venda.h"
#include "regras_do_fechamento.h"

using namespace vendas;

namespace {

constexpr int colunaDoValor = 1;

Tabela comoPagas(Tabela formas, const Tabela& pagos) {
    formas.calcula("VALOR", [&](const Linha& forma) {
        return pagos.filtra([&](const Linha& pago) { return pago["CODIGO"] == forma["CODIGO"]; }).soma("VALOR");
    });
    return formas;
}

}  // namespace

TFrmFechaVendaRetaguarda::TFrmFechaVendaRetaguarda()
    : BtnLaser(this, "Imprimir Laser", "", [this] { imprimeRelatorio(vendaEmA4(venda_), ListaImpressa::NaTela); }),
      BtnMatricial(this, "Imprimir Matricial", "", [this] { imprimeNaoFiscal(comprovanteDaVenda(venda_, 80)); }),
      BtnCarne(this, "Imprimir Carnê", "", [this] { imprimeRelatorio(carneDaVenda(venda_), ListaImpressa::NaTela); }) {
    destaca(EdtTroco, true);
    for (TCurrencyEdit* campo : {&EdtPercentualDesconto, &EdtValorDesconto})
        campo->confere([campo] { return *campo < 0 ? "Valor do Desconto não pode ser negativo" : ""; });
    EdtPercentualDesconto.confere([this] { return EdtPercentualDesconto > 100 ? "O desconto não pode passar de 100%" : ""; });
    EdtPercentualDesconto.aoSair([this] { pedeDesconto(descontoDe(EdtSubTotal, EdtPercentualDesconto), EdtPercentualDesconto); });
    EdtValorDesconto.aoSair([this] { pedeDesconto(EdtValorDesconto, EdtValorDesconto); });

    DBGridFormas.aoEditar = [this](const Linha& forma, const QByteArray&) {
        const Currency valor = forma["VALOR"].moeda();
        const QString recusa = valor < 0 ? "O valor não pode ser negativo" : recusaDoValor(valor, total());
        exige(recusa.isEmpty(), recusa, DBGridFormas);
        propondo_ = propondo_ && forma["CODIGO"] != formaPadrao_;
        if (propondo_) propoeResto(forma);
    };
    connect(DBGridFormas.selectionModel(), &QItemSelectionModel::currentChanged, this, [this](const QModelIndex& celula) {
        if (celula.isValid() && celula.column() != colunaDoValor) DBGridFormas.setCurrentIndex(celula.siblingAtColumn(colunaDoValor));
    });
    DBGridParcelasCTR.aoExcluir = [this] { BtnExcluirParcela.clica(); };
}

void TFrmFechaVendaRetaguarda::abre(const Linha& valores) {
    venda_ = valores["COD_VEN"].inteiro();
    comCredito_ = valores.ou("COM_CREDITO").sim();
    comDesconto_ = parametrosDaEmpresa()["DESCONTO_TOTAL_VENDA"].sim();
    recomeca();
}

// A sale that is closed again begins as it was paid: one OK too many must not make a debt of cash.
void TFrmFechaVendaRetaguarda::recomeca() {
    gravada_ = vendaGravada(venda_);
    confirmada_ = gravada_["TOTAL_VEN"].moeda() > 0 || gravada_["DESCONTO_VEN"].moeda() > 0;
    formaPadrao_ = BuscaFormaPagamento(gravada_["QTDPARCELAS_TPV"].inteiro() > 0 ? "PR" : "DN");
    EdtSubTotal = totaisDaVenda(itensDaVenda(venda_)).liquido;
    DBGridParcelasCTR.carrega(parcelasDaVenda(venda_));
    semDesconto();
    if (comDesconto_) ofereceDesconto();
    if (confirmada_) mostraPagos();
}

// The one that it was given; to an open sale that of its pre-sale or service order, or else its agreement's.
void TFrmFechaVendaRetaguarda::ofereceDesconto() {
    descontoLiberado_ = gravada_["DESCONTO_VEN"].moeda();
    if (confirmada_) return aplicaDesconto(std::min(descontoLiberado_, EdtSubTotal.quantia()));
    for (const Linha& forma : DBGridFormas.linhas())  // a cheque that grants none was given for a sale without discount
        if (forma["CODIGO"] != formaPadrao_ && forma["VALOR"].moeda() > 0 && forma["CONCEDER_DESCONTO"] == "N") return;
    const Currency prometido = descontoPrometido(venda_);
    if (prometido > 0 && prometido < EdtSubTotal.quantia()) return aplicaDesconto(descontoLiberado_ = prometido);
    EdtPercentualDesconto = std::min(gravada_["DESCONTO_CON"].moeda(), Currency(100));
    aplicaDesconto(descontoDe(EdtSubTotal, EdtPercentualDesconto));
}

void TFrmFechaVendaRetaguarda::acerta() {
    EdtTotalLiquido = total();
    EdtTroco = trocoDe(DBGridFormas.linhas(), total());
    EdtPercentualDesconto.libera(comDesconto_);
    EdtValorDesconto.libera(comDesconto_);
    BtnAlteraParcela.libera(DBGridParcelasCTR.indice() >= 0);
    BtnExcluirParcela.libera(DBGridParcelasCTR.indice() >= 0);
    BtnGeraNF.libera(confirmada_);
}

// The payments are entered at their first row, and Enter leaves them also from an amount that is being typed.
bool TFrmFechaVendaRetaguarda::eventFilter(QObject* alvo, QEvent* evento) {
    if (evento->type() == QEvent::FocusIn && alvo == &DBGridFormas && static_cast<QFocusEvent*>(evento)->reason() == Qt::TabFocusReason)
        DBGridFormas.vaiPara(0);
    const int tecla = evento->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(evento)->key() : 0;
    if ((tecla == Qt::Key_Return || tecla == Qt::Key_Enter) && alvo == focusWidget() && DBGridFormas.editando()) {
        acao([this] {
            assenta();
            BtnOk.focaliza();
        });
        return true;
    }
    return TForm::eventFilter(alvo, evento);
}

void TFrmFechaVendaRetaguarda::mostraFormas(Tabela formas) {
    DBGridFormas.esvazia();
    DBGridFormas.carrega(std::move(formas));
    propondo_ = true;
}

// What was paid in a form that is not offered here stays missing: the default one could make a debt of it.
void TFrmFechaVendaRetaguarda::mostraPagos() { mostraFormas(comoPagas(DBGridFormas.linhas(), pagamentosDaVenda(venda_))); }

// `digitada` is about to take its place in the list.
void TFrmFechaVendaRetaguarda::propoeResto(const Linha& digitada) {
    Tabela pagamentos = DBGridFormas.linhas();
    const int padrao = pagamentos.procura({{"CODIGO", formaPadrao_}});
    if (padrao < 0) return;
    pagamentos.altera(pagamentos.procura({{"CODIGO", digitada["CODIGO"]}}), digitada);
    DBGridFormas.altera(padrao, comRestoNaPadrao(std::move(pagamentos), formaPadrao_, total())[padrao]);
}

// The shop still has the cheques and cards of a sale that was closed before.
void TFrmFechaVendaRetaguarda::semDesconto() {
    desconto_ = 0;
    EdtPercentualDesconto.limpa();
    EdtValorDesconto.limpa();
    comErro("erro ao buscar as formas de pagamento", [this] {
        const Tabela formas = leTabela(
            "SELECT CODIGO, LEFT(DESCRICAO, 20) DESCRICAO, TRIM(TIPO) TIPO, CONCEDER_DESCONTO, CAST(0 AS NUMERIC(18,2)) VALOR "
            "FROM FORMAS_PAGAMENTO ORDER BY CODIGO");
        const Tabela doCliente = formasDoCliente(formas, gravada_["TIPO_CREDITO_CLI"].texto().trimmed());
        const Tabela ficam =
            pagamentosDaVenda(venda_).filtra([](const Linha& pago) { return pago["TIPO"] == "CH" || pago["TIPO"] == "CA"; });
        mostraFormas(comRestoNaPadrao(comoPagas(doCliente, ficam), formaPadrao_, total()));
    });
}

void TFrmFechaVendaRetaguarda::pedeDesconto(Currency desconto, Campo& campo) {
    exige(desconto <= EdtSubTotal, "O desconto não pode ser maior que o total da venda", campo);
    const Currency maximo = parametrosDaEmpresa()["DESCONTO_MAXIMO_VENDA"].moeda();
    const Currency livre = descontoDe(EdtSubTotal, std::max(maximo, gravada_["DESCONTO_CON"].moeda()));
    if (maximo > 0 && desconto > std::max(livre, descontoLiberado_)) {
        exige(pedeSenhaDeLiberacao(MotivoDaLiberacao::Desconto, maximo), "", campo);
        descontoLiberado_ = desconto;
    }
    aplicaDesconto(desconto);
}

void TFrmFechaVendaRetaguarda::aplicaDesconto(Currency desconto) {
    if (desconto <= 0) return semDesconto();
    const Tabela formas = formasComDesconto(DBGridFormas.linhas(), formaPadrao_, EdtSubTotal - desconto);
    if (formas.vazia()) {
        comDesconto_ = false;
        semDesconto();
        return informa("Formas de Pagamento não concedem desconto");
    }
    EdtValorDesconto = desconto_ = desconto;
    mostraFormas(formas);
}

void TFrmFechaVendaRetaguarda::exigeExclusao(const QString& titulos, Currency valor) {
    const QString aviso = QString("Os %1 da venda, de R$ %2, serão excluídos. Confirma?").arg(titulos, valor.formata());
    exige(valor == 0 || pergunta(aviso, "Atenção", Resposta::Nao), "", DBGridFormas);
}

void TFrmFechaVendaRetaguarda::confirma() {
    const Tabela pagamentos = DBGridFormas.linhas();
    if (const QString recusa = recusaDosPagamentos(pagamentos, total()); !recusa.isEmpty()) {
        DBGridFormas.vaiPara(0);
        throw Recusa(recusa, &DBGridFormas);
    }
    exigeCreditoDaOrdem(pagamentos);
    exigeExclusao("cheques", titulosQueSaem(venda_, pagamentos, "CH"));
    exigeExclusao("cartões", titulosQueSaem(venda_, pagamentos, "CA"));
    const QString aviso = "As parcelas da venda foram alteradas.\nDeseja refazê-las pelo tipo de venda?";
    const ParcelasGravadas parcelas = parcelasGravadas(venda_, pagamentos);
    grava(parcelas == ParcelasGravadas::DoTipo || (parcelas == ParcelasGravadas::Combinadas && !pergunta(aviso, "Atenção", Resposta::Nao)));
    informa("Venda atualizada com sucesso.");
    const Currency cheques = totalDoTipo(pagamentos, "CH"), cartoes = totalDoTipo(pagamentos, "CA");
    if (cheques > 0 && parametrosDaEmpresa()["LANCAR_CHEQUE_CAIXA"].sim())
        Tela::executa("TFrmLancCheques", {{"COD_VEN", venda_}, {"VALOR", cheques}});
    if (cartoes > 0) Tela::executa("TFrmDadosAdm", {{"COD_VEN", venda_}, {"VALOR", cartoes}});
    DBGridParcelasCTR.indice() >= 0 ? DBGridParcelasCTR.focaliza() : BtnSair.focaliza();  // one Enter too many must not close it anew
    if (pergunta("Deseja imprimir comprovante não fiscal?", "Fechando Venda")) imprimeNaoFiscal(comprovanteDaVenda(venda_, 55));
}

// Nobody asked about the customer when the service order became a sale. One that was on credit already counts among his own debts.
void TFrmFechaVendaRetaguarda::exigeCreditoDaOrdem(const Tabela& pagamentos) {
    if (comCredito_ || totalAPrazo(pagamentos) == 0 || totalAPrazo(pagamentosDaVenda(venda_)) > 0) return;
    if (leValor("SELECT COD FROM PXO_ORDEM_SERVICO WHERE COD_VENDA = :V", {{"V", venda_}}).nulo()) return;
    const Linha venda = vendaGravada(venda_);
    exigePagamentosAceitos(venda, pagamentos);
    exigeCredito(venda["COD_CLI"].inteiro(), DBGridFormas);
    comCredito_ = true;
}

void TFrmFechaVendaRetaguarda::grava(bool comParcelas) {
    try {
        comErro("erro atualizando a tabela vendas",
            [&] { escreve([&](Transacao& t) { fechaVenda(t, venda_, EdtSubTotal, desconto_, DBGridFormas.linhas(), comParcelas); }); });
    } catch (const Recusa&) {
        if (totaisDaVenda(itensDaVenda(venda_)).liquido != EdtSubTotal) {
            recomeca();
            acertaTudo();
        }
        throw;
    }
    confirmada_ = true;
    responde({{"NOVA_VENDA", "N"}});
    DBGridParcelasCTR.carrega(parcelasDaVenda(venda_));
}

void TFrmFechaVendaRetaguarda::alteraParcela() {
    escreve([this](Transacao& t) {
        travaVenda(t, venda_);
        exigeVendaSemRecebimento(t, venda_);
    });
    acao([this] { Tela::executa("TFrmAlteraParcela", receber::chaveDaParcela(DBGridParcelasCTR.atual()).poe("FECHAMENTO", "S")); });
    DBGridParcelasCTR.carrega(parcelasDaVenda(venda_));
}

void TFrmFechaVendaRetaguarda::excluiParcela() {
    if (!pergunta("Confirma a Exclusão da Parcela?", "Atenção", Resposta::Nao)) return;
    const auto exclui = [this](Transacao& t) {
        travaVenda(t, venda_);
        exigeVendaSemRecebimento(t, venda_);
        const int excluidas = t.exclui("CONTAS_RECEBER", receber::chaveDaParcela(DBGridParcelasCTR.atual()));
        exige(excluidas > 0, "A parcela foi excluída por outra estação.");
        receber::conciliaParcelas(t, venda_);
    };
    tentaEscrever(*this, "Erro ao Excluir a Parcela", exclui);
    DBGridParcelasCTR.carrega(parcelasDaVenda(venda_));
}

void TFrmFechaVendaRetaguarda::geraNota() {
    const Linha nota = Tela::executa("TFrmDadosNotaFiscal", {{"COD_VENDA", venda_}});
    if (!nota.vazia() && nota["CODIFICACAO_FISCAL"].texto().trimmed() != "55") devolve({{"NOVA_VENDA", "S"}});
}

static Tela tela = Tela::de<TFrmFechaVendaRetaguarda>().exemplo([] { return Linha{{"COD_VEN", 1}}; });
