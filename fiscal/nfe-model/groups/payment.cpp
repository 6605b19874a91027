/*
 * Maps billing data (cobr) and payments (pag) to and from the invoice XML through an XmlNFe, where
 * x.le marks reading. The two public functions open the outer groups and hand each list to x.lista
 * with a per-item function from the unnamed namespace. Layout versions are held times 100: below
 * 300 payments are skipped, from 300 to 399 they form a plain list of pag, and from 400 a single
 * pag holds the detPag items and the change.
 */
#include "nfe_groups.h"

namespace {

void camposDaParcela(XmlNFe& x, TDupCollectionItem& parcela) {
    x.texto("Y08", "nDup", parcela.nDup, 1, 60);
    x.data("Y09", "dVenc", parcela.dVenc);
    x.valor("Y10", "vDup", parcela.vDup, obrigatorio);
    if (parcela.vDup == 0) x.alerta("Y10", "vDup", nenhumValor);
}

// Both or neither.
void localDoPagamento(XmlNFe& x, TpagCollectionItem& pagamento) {
    const bool temCnpj = temTexto(pagamento.CNPJPag), temEstado = temTexto(pagamento.UFPag);
    if (x.se(temCnpj && temEstado)) {
        x.digitos("YA03c", "CNPJPag", pagamento.CNPJPag, 14, 14, obrigatorio);
        x.texto("YA03d", "UFPag", pagamento.UFPag, 2, 2, obrigatorio);
    } else if (temCnpj || temEstado) {
        // Names the one that is missing: with CNPJPag filled and UFPag empty the alert goes to
        // YA03d, UFPag, and neither field is written.
        x.alerta(temCnpj ? "YA03d" : "YA03c", temCnpj ? "UFPag" : "CNPJPag", nenhumValor);
    }
}

void camposDoPagamento(XmlNFe& x, TpagCollectionItem& pagamento) {
    if (x.se(x.versao >= 400 && pagamento.indPag != ipOutras)) x.codigo("YA01b", "indPag", pagamento.indPag);
    x.codigo("YA02", "tPag", pagamento.tPag, obrigatorio);
    x.texto("YA02a", "xPag", pagamento.xPag, 2, 60);
    x.valor("YA03", "vPag", pagamento.vPag, obrigatorio);
    x.data("YA03a", "dPag", pagamento.dPag);
    localDoPagamento(x, pagamento);
    // tpIntegra alone decides: with tiNaoInformado, a filled cAut or CNPJ does not open the group.
    if (const auto cartao = x.grupo("card", pagamento.tpIntegra != tiNaoInformado)) {
        x.codigo("YA04a", "tpIntegra", pagamento.tpIntegra, obrigatorio);
        x.digitos("YA05", "CNPJ", pagamento.CNPJ, 14, 14);
        x.codigo("YA06", "tBand", pagamento.tBand);
        x.texto("YA07", "cAut", pagamento.cAut, 1, 128);
        x.digitos("YA07a", "CNPJReceb", pagamento.CNPJReceb, 14, 14);
        x.texto("YA07b", "idTermPag", pagamento.idTermPag, 1, 40);
    }
}

}  // namespace

void cobranca(XmlNFe& x, TCobr& cobranca) {
    TFat& fatura = cobranca.Fat;
    // An amount is enough: an empty nFat with vOrig 150 opens both cobr and fat.
    const bool temFatura = temTexto(fatura.nFat) || algumPositivo(fatura.vOrig, fatura.vDesc, fatura.vLiq);
    const auto grupo = x.grupo("cobr", temFatura || !cobranca.Dup.empty());
    if (!grupo) return;
    if (const auto fat = x.grupo("fat", temFatura)) {
        const auto ocorrencia = Ocorrencia(x.opcoes.CamposFatObrigatorios && x.versao >= 400);
        x.texto("Y03", "nFat", fatura.nFat, 1, 60);
        x.valor("Y04", "vOrig", fatura.vOrig, ocorrencia);
        x.valor("Y05", "vDesc", fatura.vDesc, ocorrencia);
        x.valor("Y06", "vLiq", fatura.vLiq, ocorrencia);
    }
    x.lista("Y07", "dup", cobranca.Dup, 120, camposDaParcela);
}

void pagamentos(XmlNFe& x, TpagCollection& pagamentos) {
    if (x.versao < 400) {
        if (x.versao >= 300 && x.se(x.nfe.Ide.modelo != 55)) x.lista("YA01", "pag", pagamentos, 100, camposDoPagamento);
        return;
    }
    // Emptied before the group is looked for, so an absent pag leaves no old payments behind.
    if (x.le) pagamentos.clear();
    const auto grupo = x.grupo("pag");
    if (!grupo) return;
    // The limit of 100 is checked here, against pag, because the list below runs with semLimite.
    x.confereQuantidade("YA01", "pag", pagamentos.size(), 100);
    x.lista("YA01a", "detPag", pagamentos, XmlNFe::semLimite, camposDoPagamento);
    if (pagamentos.empty()) x.alerta("YA01a", "detPag", nenhumValor);
    x.valor("YA09", "vTroco", pagamentos.vTroco);
}
