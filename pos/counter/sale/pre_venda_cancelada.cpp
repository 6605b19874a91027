#include "pre_venda_cancelada.h"

#include <QRegularExpression>

#include "core/session/recusa.h"
#include "cupom_ecf.h"
#include "fim_do_cupom.h"
#include "grava_venda.h"
#include "rodape_do_cupom.h"

namespace pos {

namespace {

constexpr char naoEstaAberta[] = "A pré-venda não está aberta";

void exigeSemVenda(Transacao& t, int prevenda) { t.procedimento("EXIGE_DOCUMENTO_LIVRE", {"P", prevenda}); }

VendaAberta vendaDaPreVenda(int prevenda) {
    const Linha linha = leLinha(
        "SELECT P.*, C.NOME_CLI, C.CNPJ_CLI, C.CIDRES_CLI, C.ESTRES_CLI FROM PRE_VENDA P JOIN CLIENTE C ON C.COD_CLI = P.COD_CLI "
        "WHERE P.COD_PRE = :PRE AND P.COD_EMP = :CODEMP AND P.STATUS_PRE = 0",
        {{"PRE", prevenda}});
    exige(!linha.vazia(), naoEstaAberta);
    escreve([&](Transacao& t) { exigeSemVenda(t, prevenda); });
    VendaAberta venda;
    venda.iSeqPreVenda = linha["SEQUENCIA_PAF"].longo();
    venda.iCodClienteVenda = linha["COD_CLI"].inteiro();
    venda.iCodTipoVenda = linha["COD_TPV"].inteiro();
    venda.iCodVendedor = linha["COD_VEND"].inteiro();
    venda.sNomeClienteVenda = linha["NOME_CLI"].texto();
    if (linha["CNPJ_CLI"].texto().contains(QRegularExpression("[1-9]"))) venda.sDocumentoClienteVenda = linha["CNPJ_CLI"].texto();
    venda.sEnderecoClienteVenda = linha["CIDRES_CLI"].texto().trimmed() + '-' + linha["ESTRES_CLI"].texto().trimmed();
    venda.itens = itensGravados("ITENS_PRE_VENDA", "COD_PRE", prevenda);
    return venda;
}

// Cancelled from the start, so that neither the stock nor a restart ever takes it for a sale.
void registraNoCupom(VendaAberta& venda) {
    const ContadoresECF contadores = DM.ECF->contadores();
    venda.iCodVenda = GravaVenda({.COO = contadores.COO,
        .CCF = contadores.CCF,
        .cliente = venda.iCodClienteVenda,
        .vendedor = venda.iCodVendedor,
        .tipoDeVenda = venda.iCodTipoVenda,
        .cancelada = true});
    for (const ItemVendido& item : venda.itens) {
        VendeItemECF(item);
        ++venda.iItensNoCupom;
        if (item.bCancelado) DM.ECF->cancelaItem(venda.iItensNoCupom);
    }
    const Currency total = DM.ECF->subtotal();
    const QString dinheiro = DM.BuscaDescricaoFormaNaECF(DM.terminal.iFormaDinheiro);
    escreve([&](Transacao& t) {
        for (const ItemVendido& item : venda.itens) GravaItemVenda(t, venda.iCodVenda, venda.iCodVendedor, item, true);
        GravaConsumidorVenda(t, venda);
        AtualizaDadosVenda(t, venda.iCodVenda, total, 0);
        if (total > 0) GravaMeiosPagamentoECF(t, dinheiro, "CUPOM FISCAL", {.COO = contadores.COO, .CCF = contadores.CCF}, total);
    });
}

void imprimeCancelada(VendaAberta venda) {
    exige(DM.venda.iCodVenda == 0, "Venda Aberta");
    const RodapeDoCupom rodape = rodapeDoCupom(venda);
    encerraDocumentoInterrompido();
    DM.ECF->abre();
    try {
        registraNoCupom(venda);
        fechaECancelaCupom(rodape);
    } catch (...) {
        CancelaCupomECF();
        throw;
    }
}

}  // namespace

void CupomDePreVendaCancelada(int prevenda, const std::function<void(Transacao&)>& junto) {
    comErro("Erro ao cancelar a pre-venda", [&] {
        if (temImpressoraFiscal()) imprimeCancelada(vendaDaPreVenda(prevenda));
        escreve([&](Transacao& t) {
            const int marcadas =
                t.executa("UPDATE PRE_VENDA SET STATUS_PRE = 2 WHERE COD_PRE = :PRE AND COD_EMP = :CODEMP AND STATUS_PRE = 0",
                    doCaixa({{"PRE", prevenda}}));
            exige(marcadas == 1, naoEstaAberta);
            exigeSemVenda(t, prevenda);
            if (junto) junto(t);
        });
    });
}

}  // namespace pos
