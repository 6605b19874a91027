// IS, IBS and CBS. They are written as soon as the invoice holds them, whatever its layout or date.

#include "nfe_groups.h"

namespace {

// Nearly every number of the reform is required inside its group.
void valor(XmlNFe& x, const char* id, XmlNFe::Nome tag, Currency& quantia) { x.valor(id, tag, quantia, obrigatorio); }
void taxa(XmlNFe& x, const char* id, XmlNFe::Nome tag, Currency& percentual) { x.decimal(id, tag, percentual, 4, 7, obrigatorio); }

// Both fields must be set. The same test opens gCompraGov in the identification, gTribCompraGov in
// the item and gRed in each share, so a change here moves all three together.
bool ehCompraDoGoverno(const TIde& ide) { return ide.gCompraGov.tpEnteGov != tcgNenhum && ide.gCompraGov.tpOperGov != togNenhum; }
// Shared by the item and the totals, so that IBSCBSTot appears exactly when some item qualifies
// for its IBSCBS group. A CST without cClassTrib does not count.
bool temIbsCbs(const TIBSCBS& imposto) { return imposto.CST != cstNenhum && !imposto.cClassTrib.isEmpty(); }

// The month is handed over first and judged afterwards, so the alert does not hold it back:
// December 2024 is reported, January 2025 is not. An invalid date raises no alert at this point.
void competencia(XmlNFe& x, const char* id, QDate& mes) {
    x.mes(id, "competApur", mes);
    if (mes.isValid() && mes.year() < 2025) x.alerta(id, "competApur", conteudoInvalido);
}

void impostoSeletivo(XmlNFe& x, TgIS& is) {
    const auto grupo = x.grupo("IS", is.CSTIS != cstisNenhum);
    if (!grupo) return;
    x.codigo("UB03", "CSTIS", is.CSTIS, obrigatorio);
    x.texto("UB04", "cClassTribIS", is.cClassTribIS, 6, 6, obrigatorio);
    // CSTIS and cClassTribIS can stand alone. The amounts follow once one of the tested values is
    // positive or a unit is given, and from then on vBCIS, pIS and vIS are mandatory, zeros
    // included.
    if (!x.se(algumPositivo(is.vBCIS, is.pIS, is.qTrib, is.vIS) || !is.uTrib.isEmpty())) return;
    valor(x, "UB06", "vBCIS", is.vBCIS);
    taxa(x, "UB07", "pIS", is.pIS);
    x.decimal("UB08", "pISEspec", is.pISEspec, 4, 7);
    // Unit and quantity go together and qTrib decides for both: a filled uTrib with qTrib 0 gets
    // past the test above but is not written here.
    if (x.se(is.qTrib > 0)) {
        x.texto("UB09", "uTrib", is.uTrib, 1, 6, obrigatorio);
        x.quantidade("UB10", "qTrib", is.qTrib, obrigatorio);
    }
    valor(x, "UB11", "vIS", is.vIS);
}

// Holds what differs between the three shares: the group's tag and the id and tag of its rate and
// its amount. The pointers own nothing; the callers pass string literals.
struct NomesDaParcela {
    const char *grupo, *idDaAliquota, *aliquota, *idDoValor, *valor;
};

// The share of the state, of the municipality or of the Union.
template <class Parcela>
void parcela(XmlNFe& x, const NomesDaParcela& nomes, Parcela& dados, Currency& aliquota, Currency& devido) {
    // No condition is given, unlike in most groups here, so a share whose rate and amount are zero
    // is still asked for. The rate and the amount come as separate references because their
    // members have different names in each share (pIBSUF, pIBSMun, pCBS), while gDif, gDevTrib and
    // gRed are named alike and are reached through dados.
    const auto grupo = x.grupo(nomes.grupo);
    if (!grupo) return;
    taxa(x, nomes.idDaAliquota, nomes.aliquota, aliquota);
    if (const auto diferimento = x.grupo("gDif", algumPositivo(dados.gDif.pDif))) {
        taxa(x, "UB22", "pDif", dados.gDif.pDif);
        valor(x, "UB23", "vDif", dados.gDif.vDif);
    }
    if (const auto devolucao = x.grupo("gDevTrib", algumPositivo(dados.gDevTrib.vDevTrib)))
        valor(x, "UB25", "vDevTrib", dados.gDevTrib.vDevTrib);
    // A government purchase brings gRed even without a reduction, with pRedAliq and pAliqEfet at
    // 0. That part of the test looks at the invoice's identification and not at the item, so Ide
    // has to be filled before the items are handled.
    if (const auto reducao = x.grupo("gRed", algumPositivo(dados.gRed.pRedAliq, dados.gRed.pAliqEfet) || ehCompraDoGoverno(x.nfe.Ide))) {
        taxa(x, "UB27", "pRedAliq", dados.gRed.pRedAliq);
        taxa(x, "UB28", "pAliqEfet", dados.gRed.pAliqEfet);
    }
    valor(x, nomes.idDoValor, nomes.valor, devido);
}

void tributacaoRegular(XmlNFe& x, TgTribRegular& regular) {
    // CSTReg alone decides. Once it is set, the three pairs of rate and amount are mandatory, so
    // zeros go out too.
    const auto grupo = x.grupo("gTribRegular", regular.CSTReg != cstNenhum);
    if (!grupo) return;
    x.codigo("#56", "CSTReg", regular.CSTReg, obrigatorio);
    x.texto("#57", "cClassTribReg", regular.cClassTribReg, 6, 6, obrigatorio);
    taxa(x, "#58", "pAliqEfetRegIBSUF", regular.pAliqEfetRegIBSUF);
    valor(x, "#59", "vTribRegIBSUF", regular.vTribRegIBSUF);
    taxa(x, "#60", "pAliqEfetRegIBSMun", regular.pAliqEfetRegIBSMun);
    valor(x, "#61", "vTribRegIBSMun", regular.vTribRegIBSMun);
    taxa(x, "#62", "pAliqEfetRegCBS", regular.pAliqEfetRegCBS);
    valor(x, "#63", "vTribRegCBS", regular.vTribRegCBS);
}

void tributacaoDoGoverno(XmlNFe& x, TgTribCompraGov& compra) {
    // The decision belongs to the invoice, not to the item: in a government purchase this group is
    // asked for in each item that reaches gIBSCBS, whatever its amounts are.
    const auto grupo = x.grupo("gTribCompraGov", ehCompraDoGoverno(x.nfe.Ide));
    if (!grupo) return;
    taxa(x, "#1", "pAliqIBSUF", compra.pAliqIBSUF);
    valor(x, "#1", "vTribIBSUF", compra.vTribIBSUF);
    taxa(x, "#1", "pAliqIBSMun", compra.pAliqIBSMun);
    valor(x, "#1", "vTribIBSMun", compra.vTribIBSMun);
    taxa(x, "#1", "pAliqCBS", compra.pAliqCBS);
    valor(x, "#1", "vTribCBS", compra.vTribCBS);
}

// The order of the calls is the order of the elements. vIBS stands after the state's and the
// municipality's shares and before gCBS; it is taken as stored and is not added up from the two
// shares here.
void camposDaTributacao(XmlNFe& x, TgIBSCBS& imposto) {
    valor(x, "UB16", "vBC", imposto.vBC);
    parcela(x, {"gIBSUF", "UB18", "pIBSUF", "UB35", "vIBSUF"}, imposto.gIBSUF, imposto.gIBSUF.pIBSUF, imposto.gIBSUF.vIBSUF);
    parcela(x, {"gIBSMun", "UB18", "pIBSMun", "UB35", "vIBSMun"}, imposto.gIBSMun, imposto.gIBSMun.pIBSMun, imposto.gIBSMun.vIBSMun);
    valor(x, "UB35", "vIBS", imposto.vIBS);
    parcela(x, {"gCBS", "UB61", "pCBS", "UB83", "vCBS"}, imposto.gCBS, imposto.gCBS.pCBS, imposto.gCBS.vCBS);
    tributacaoRegular(x, imposto.gTribRegular);
    tributacaoDoGoverno(x, imposto.gTribCompraGov);
}

// To be retained ("Reten") or retained before ("Ret"): the same five fields in the same order.
template <class Retencao>
void retencaoMonofasica(XmlNFe& x, const std::string& sufixo, Retencao& retencao) {
    // The names bind to the members by position. The struct must keep exactly five members in this
    // order: swapping two of the same type would still compile and would write one amount under
    // the other's tag.
    auto& [quantidade, adRemIBS, vIBS, adRemCBS, vCBS] = retencao;
    const std::string tag = "gMono" + sufixo;
    // The quantity is left out of the test, so a quantity without any rate or amount opens no
    // group. With "Reten" the tags become gMonoReten, qBCMonoReten, adRemIBSReten and so on. The
    // ids are the same for both suffixes, so only the tag tells the two groups apart in an alert.
    const auto grupo = x.grupo(tag, algumPositivo(adRemIBS, vIBS, adRemCBS, vCBS));
    if (!grupo) return;
    x.quantidade("UB91", "qBCMono" + sufixo, quantidade, obrigatorio);
    taxa(x, "UB92", "adRemIBS" + sufixo, adRemIBS);
    valor(x, "UB93", "vIBSMono" + sufixo, vIBS);
    taxa(x, "UB92", "adRemCBS" + sufixo, adRemCBS);
    valor(x, "UB93", "vCBSMono" + sufixo, vCBS);
}

void camposDaMonofasia(XmlNFe& x, TgIBSCBSMono& mono) {
    TgMonoPadrao& padrao = mono.gMonoPadrao;
    // As with the retained groups, qBCMono by itself does not open this one, but it is mandatory
    // once a rate or an amount does.
    if (const auto grupo = x.grupo("gMonoPadrao", algumPositivo(padrao.adRemIBS, padrao.adRemCBS, padrao.vIBSMono, padrao.vCBSMono))) {
        x.quantidade("UB85", "qBCMono", padrao.qBCMono, obrigatorio);
        taxa(x, "UB86", "adRemIBS", padrao.adRemIBS);
        taxa(x, "UB87", "adRemCBS", padrao.adRemCBS);
        valor(x, "UB88", "vIBSMono", padrao.vIBSMono);
        valor(x, "UB89", "vCBSMono", padrao.vCBSMono);
    }
    retencaoMonofasica(x, "Reten", mono.gMonoReten);
    retencaoMonofasica(x, "Ret", mono.gMonoRet);
    TgMonoDif& diferido = mono.gMonoDif;
    if (const auto grupo =
            x.grupo("gMonoDif", algumPositivo(diferido.pDifIBS, diferido.vIBSMonoDif, diferido.pDifCBS, diferido.vCBSMonoDif))) {
        taxa(x, "UB100", "pDifIBS", diferido.pDifIBS);
        valor(x, "UB101", "vIBSMonoDif", diferido.vIBSMonoDif);
        taxa(x, "UB102", "pDifCBS", diferido.pDifCBS);
        valor(x, "UB103", "vCBSMonoDif", diferido.vCBSMonoDif);
    }
    // The two totals of the item stand outside the four optional groups and are mandatory even
    // when none of those was opened.
    valor(x, "UB104", "vTotIBSMonoItem", mono.vTotIBSMonoItem);
    valor(x, "UB105", "vTotCBSMonoItem", mono.vTotCBSMonoItem);
}

// Picks the group by CST. The four conditions exclude one another, so at most one holds; a CST
// named in none of them brings no group. Model 55 accepts more situations: cst800 opens
// gTransfCred there, while in another model it opens nothing.
void grupoDaSituacao(XmlNFe& x, TIBSCBS& imposto) {
    const TCSTIBSCBS cst = imposto.CST;
    const bool ehNFe = x.nfe.Ide.modelo == 55;
    const bool tributada =
        cst == cst000 || cst == cst200 || cst == cst220 || cst == cst510 || (ehNFe && (cst == cst515 || cst == cst550 || cst == cst830));
    if (const auto grupo = x.grupo("gIBSCBS", tributada)) camposDaTributacao(x, imposto.gIBSCBS);
    if (const auto grupo = x.grupo("gIBSCBSMono", cst == cst620)) camposDaMonofasia(x, imposto.gIBSCBSMono);
    if (const auto grupo = x.grupo("gTransfCred", ehNFe && cst == cst800)) {
        valor(x, "UB85", "vIBS", imposto.gTransfCred.vIBS);
        valor(x, "UB86", "vCBS", imposto.gTransfCred.vCBS);
    }
    if (const auto grupo = x.grupo("gAjusteCompet", ehNFe && cst == cst811)) {
        competencia(x, "UB112", imposto.gAjusteCompet.competApur);
        valor(x, "UB113", "vIBS", imposto.gAjusteCompet.vIBS);
        valor(x, "UB114", "vCBS", imposto.gAjusteCompet.vCBS);
    }
}

// Serves both the item and the invoice totals. One positive amount brings both fields: 10 of IBS
// and 0 of CBS are written as 10 and 0.
void estorno(XmlNFe& x, TgEstornoCred& estorno) {
    const auto grupo = x.grupo("gEstornoCred", algumPositivo(estorno.vIBSEstCred, estorno.vCBSEstCred));
    if (!grupo) return;
    valor(x, "#1", "vIBSEstCred", estorno.vIBSEstCred);
    valor(x, "#1", "vCBSEstCred", estorno.vCBSEstCred);
}

void creditoPresumido(XmlNFe& x, const char* tag, TgIBSCBSCredPres& credito) {
    const auto grupo = x.grupo(tag, algumPositivo(credito.pCredPres));
    if (!grupo) return;
    // The suspended amount takes precedence: with vCredPres 5 and vCredPresCondSus 3, only the 3
    // is written. The choice is fixed before the fields are handled, so both tests below work on
    // the same answer.
    const bool suspenso = algumPositivo(credito.vCredPresCondSus);
    taxa(x, "UB57", "pCredPres", credito.pCredPres);
    if (x.se(!suspenso)) valor(x, "UB58", "vCredPres", credito.vCredPres);
    if (x.se(suspenso)) valor(x, "UB59", "vCredPresCondSus", credito.vCredPresCondSus);
}

void creditosPresumidos(XmlNFe& x, TgCredPresOper& daOperacao, TCredPresIBSZFM& daZonaFranca) {
    if (const auto grupo = x.grupo("gCredPresOper", daOperacao.cCredPres != cpNenhum)) {
        valor(x, "#1", "vBCCredPres", daOperacao.vBCCredPres);
        x.codigo("#1", "cCredPres", daOperacao.cCredPres, obrigatorio);
        creditoPresumido(x, "gIBSCredPres", daOperacao.gIBSCredPres);
        creditoPresumido(x, "gCBSCredPres", daOperacao.gCBSCredPres);
    }
    // The two credits exclude each other and the one of the operation wins: with cCredPres set,
    // the values of daZonaFranca are not written even if they are filled.
    if (const auto grupo = x.grupo("gCredPresIBSZFM", daOperacao.cCredPres == cpNenhum && daZonaFranca.tpCredPresIBSZFM != tcpNenhum)) {
        competencia(x, "UB132", daZonaFranca.competApur);
        x.codigo("UB133", "tpCredPresIBSZFM", daZonaFranca.tpCredPresIBSZFM, obrigatorio);
        valor(x, "UB134", "vCredPresIBSZFM", daZonaFranca.vCredPresIBSZFM);
    }
}

void totalDoIbs(XmlNFe& x, TgIBSTot& ibs) {
    // Comparing with a default object opens the group for a difference in any compared member, so
    // a new total needs no change here. Once it is open, gIBSUF and gIBSMun are asked for without
    // a condition, even when only vCredPres is filled.
    const auto grupo = x.grupo("gIBS", ibs != TgIBSTot());
    if (!grupo) return;
    if (const auto estado = x.grupo("gIBSUF")) {
        valor(x, "W38", "vDif", ibs.gIBSUFTot.vDif);
        valor(x, "W39", "vDevTrib", ibs.gIBSUFTot.vDevTrib);
        valor(x, "W41", "vIBSUF", ibs.gIBSUFTot.vIBSUF);
    }
    if (const auto municipio = x.grupo("gIBSMun")) {
        valor(x, "W43", "vDif", ibs.gIBSMunTot.vDif);
        valor(x, "W44", "vDevTrib", ibs.gIBSMunTot.vDevTrib);
        valor(x, "W46", "vIBSMun", ibs.gIBSMunTot.vIBSMun);
    }
    valor(x, "W48", "vIBS", ibs.vIBS);
    valor(x, "W48", "vCredPres", ibs.vCredPres);
    valor(x, "W49", "vCredPresCondSus", ibs.vCredPresCondSus);
}

void totalDaCbs(XmlNFe& x, TgCBSTot& cbs) {
    const auto grupo = x.grupo("gCBS", cbs != TgCBSTot());
    if (!grupo) return;
    valor(x, "W53", "vDif", cbs.vDif);
    valor(x, "W54", "vDevTrib", cbs.vDevTrib);
    valor(x, "W56", "vCBS", cbs.vCBS);
    valor(x, "W56a", "vCredPres", cbs.vCredPres);
    valor(x, "W56b", "vCredPresCondSus", cbs.vCredPresCondSus);
}

void totalDaMonofasia(XmlNFe& x, TgMono& mono) {
    const auto grupo = x.grupo("gMono", mono != TgMono());
    if (!grupo) return;
    valor(x, "W58", "vIBSMono", mono.vIBSMono);
    valor(x, "W59", "vCBSMono", mono.vCBSMono);
    valor(x, "W58", "vIBSMonoReten", mono.vIBSMonoReten);
    valor(x, "W59", "vCBSMonoReten", mono.vCBSMonoReten);
    valor(x, "W58", "vIBSMonoRet", mono.vIBSMonoRet);
    valor(x, "W59", "vCBSMonoRet", mono.vCBSMonoRet);
}

}  // namespace

void reformaNaIdentificacao(XmlNFe& x, TIde& ide) {
    if (const auto grupo = x.grupo("gCompraGov", ehCompraDoGoverno(ide))) {
        x.codigo("B32", "tpEnteGov", ide.gCompraGov.tpEnteGov, obrigatorio);
        taxa(x, "B33", "pRedutor", ide.gCompraGov.pRedutor);
        x.codigo("B34", "tpOperGov", ide.gCompraGov.tpOperGov, obrigatorio);
    }
    if (const auto grupo = x.grupo("gPagAntecipado", !ide.gPagAntecipado.isEmpty())) x.textos("BB02", "refNFe", ide.gPagAntecipado, 44, 99);
}

void reformaNoItem(XmlNFe& x, TImposto& imposto) {
    // Comes before the IBSCBS test and does not depend on it: an item with no CST can still carry
    // its IS group.
    impostoSeletivo(x, imposto.ISel);
    TIBSCBS& ibsCbs = imposto.IBSCBS;
    const auto grupo = x.grupo("IBSCBS", temIbsCbs(ibsCbs));
    if (!grupo) return;
    x.codigo("UB12", "CST", ibsCbs.CST, obrigatorio);
    x.texto("UB13", "cClassTrib", ibsCbs.cClassTrib, 6, 6, obrigatorio);
    if (x.se(ibsCbs.indDoacao == tieSim)) x.codigo("#3", "indDoacao", ibsCbs.indDoacao);
    // Must follow the CST field above, because grupoDaSituacao chooses its group from ibsCbs.CST,
    // which on reading is filled by that line.
    grupoDaSituacao(x, ibsCbs);
    estorno(x, ibsCbs.gEstornoCred);
    creditosPresumidos(x, ibsCbs.gCredPresOper, ibsCbs.gCredPresIBSZFM);
}

void reformaNosTotais(XmlNFe& x, TTotal& total) {
    if (const auto grupo = x.grupo("ISTot", algumPositivo(total.ISTot.vIS))) valor(x, "W35", "vIS", total.ISTot.vIS);

    // The items decide, not the totals: one item with CST and cClassTrib is enough to open the
    // group, even if the totals are zero, and filled totals are left out when no item has them.
    // Det must therefore be complete before the totals are handled.
    const auto& itens = x.nfe.Det;
    const auto grupo =
        x.grupo("IBSCBSTot", std::any_of(itens.begin(), itens.end(), [](const auto& item) { return temIbsCbs(item.Imposto.IBSCBS); }));
    if (!grupo) return;
    valor(x, "W35", "vBCIBSCBS", total.IBSCBSTot.vBCIBSCBS);
    totalDoIbs(x, total.IBSCBSTot.gIBS);
    totalDaCbs(x, total.IBSCBSTot.gCBS);
    totalDaMonofasia(x, total.IBSCBSTot.gMono);
    estorno(x, total.IBSCBSTot.gEstornoCred);
}
