/*
 * Maps the totals of the invoice to and from the XML, all inside the group total. The public
 * function totais opens that group and calls the helpers in the order of the elements: ICMS,
 * services, withheld taxes and then reformaNosTotais, which is defined elsewhere. The ICMS totals
 * are asked for unconditionally, while services and withheld taxes depend on a positive amount.
 * The amounts are taken as stored; nothing is added up here.
 */
#include "nfe_groups.h"

namespace {

void totalDoIcms(XmlNFe& x, TICMSTot& total) {
    const auto grupo = x.grupo("ICMSTot");
    if (!grupo) return;
    x.valor("W03", "vBC", total.vBC, obrigatorio);
    x.valor("W04", "vICMS", total.vICMS, obrigatorio);
    // The layout is tested field by field because newer totals stand between older ones, and
    // grouping them under one test would change the order of the elements. Layout 3.10 gets
    // vICMSDeson and the three UFDest and UFRemet amounts, but not vFCP, which starts at 4.00.
    if (x.versao >= 310) x.valor("W04a", "vICMSDeson", total.vICMSDeson, obrigatorio);
    if (x.versao >= 310) x.valor("W04c", "vFCPUFDest", total.vFCPUFDest);
    if (x.versao >= 310) x.valor("W04e", "vICMSUFDest", total.vICMSUFDest);
    if (x.versao >= 310) x.valor("W04g", "vICMSUFRemet", total.vICMSUFRemet);
    if (x.versao >= 400) x.valor("W04h", "vFCP", total.vFCP, obrigatorio);
    x.valor("W05", "vBCST", total.vBCST, obrigatorio);
    x.valor("W06", "vST", total.vST, obrigatorio);
    if (x.versao >= 400) x.valor("W06a", "vFCPST", total.vFCPST, obrigatorio);
    if (x.versao >= 400) x.valor("W06b", "vFCPSTRet", total.vFCPSTRet, obrigatorio);
    if (x.versao >= 400) x.valor("W06b1", "qBCMono", total.qBCMono);
    if (x.versao >= 400) x.valor("W06c", "vICMSMono", total.vICMSMono);
    if (x.versao >= 400) x.valor("W06c1", "qBCMonoReten", total.qBCMonoReten);
    if (x.versao >= 400) x.valor("W06d", "vICMSMonoReten", total.vICMSMonoReten);
    if (x.versao >= 400) x.valor("W06d1", "qBCMonoRet", total.qBCMonoRet);
    if (x.versao >= 400) x.valor("W06e", "vICMSMonoRet", total.vICMSMonoRet);
    x.valor("W07", "vProd", total.vProd, obrigatorio);
    x.valor("W08", "vFrete", total.vFrete, obrigatorio);
    x.valor("W09", "vSeg", total.vSeg, obrigatorio);
    x.valor("W10", "vDesc", total.vDesc, obrigatorio);
    x.valor("W11", "vII", total.vII, obrigatorio);
    x.valor("W12", "vIPI", total.vIPI, obrigatorio);
    if (x.versao >= 400) x.valor("W12a", "vIPIDevol", total.vIPIDevol, obrigatorio);
    x.valor("W13", "vPIS", total.vPIS, obrigatorio);
    x.valor("W14", "vCOFINS", total.vCOFINS, obrigatorio);
    x.valor("W15", "vOutro", total.vOutro, obrigatorio);
    x.valor("W16", "vNF", total.vNF, obrigatorio);
    x.valor("W16a", "vTotTrib", total.vTotTrib);
}

void totalDosServicos(XmlNFe& x, TISSQNtot& total) {
    // Only these five amounts open the group. A filled vISSRet or vDeducao without any of them is
    // not written.
    const auto grupo = x.grupo("ISSQNtot", algumPositivo(total.vServ, total.vBC, total.vISS, total.vPIS, total.vCOFINS));
    if (!grupo) return;
    x.valor("W18", "vServ", total.vServ);
    x.valor("W19", "vBC", total.vBC);
    x.valor("W20", "vISS", total.vISS);
    x.valor("W21", "vPIS", total.vPIS);
    x.valor("W22", "vCOFINS", total.vCOFINS);
    // Reading looks for the later fields from layout 3.00, writing puts them out from 3.10: at
    // versao 300 dCompet is read if present but not written.
    if (x.versao < (x.le ? 300 : 310)) return;
    x.data("W22a", "dCompet", total.dCompet, obrigatorio);
    x.valor("W22b", "vDeducao", total.vDeducao);
    x.valor("W22c", "vOutro", total.vOutro);
    x.valor("W22d", "vDescIncond", total.vDescIncond);
    x.valor("W22e", "vDescCond", total.vDescCond);
    x.valor("W22f", "vISSRet", total.vISSRet);
    if (x.se(total.cRegTrib != RTISSNenhum)) x.codigo("W22g", "cRegTrib", total.cRegTrib);
}

void retencoes(XmlNFe& x, TretTrib& retido) {
    // Any one of the seven amounts opens the group, and none of them is mandatory inside it.
    const auto grupo = x.grupo("retTrib", algumPositivo(retido.vRetPIS, retido.vRetCOFINS, retido.vRetCSLL, retido.vBCIRRF, retido.vIRRF,
                                              retido.vBCRetPrev, retido.vRetPrev));
    if (!grupo) return;
    x.valor("W24", "vRetPIS", retido.vRetPIS);
    x.valor("W25", "vRetCOFINS", retido.vRetCOFINS);
    x.valor("W26", "vRetCSLL", retido.vRetCSLL);
    x.valor("W27", "vBCIRRF", retido.vBCIRRF);
    x.valor("W28", "vIRRF", retido.vIRRF);
    x.valor("W29", "vBCRetPrev", retido.vBCRetPrev);
    x.valor("W30", "vRetPrev", retido.vRetPrev);
}

}  // namespace

void totais(XmlNFe& x, TTotal& total) {
    const auto grupo = x.grupo("total");
    if (!grupo) return;
    totalDoIcms(x, total.ICMSTot);
    totalDosServicos(x, total.ISSQNtot);
    retencoes(x, total.retTrib);
    // Depends on the items in x.nfe.Det as well as on total, and has to stay ahead of vNFTot,
    // which closes the group.
    reformaNosTotais(x, total);
    x.valor("W60", "vNFTot", total.vNFTot);
}
