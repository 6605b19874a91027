/*
 * Describes the ide group of an invoice, with the references to other documents inside it, once
 * for both reading and writing. identificacao opens the group and visits the fields in sequence,
 * leaving the dates, the purpose and the references to helpers that pick their fields by x.versao.
 * The values live in TIde: the calls fill it when x.le is set and write from it otherwise. Some
 * steps lean on earlier ones, so mod has to be visited before datas, which tests ide.modelo, and
 * finNFe before the types that depend on it.
 */
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"

namespace {

void codigoDoEstado(XmlNFe& x, const char* id, int& cUF) {
    x.inteiro(id, "cUF", cUF, 2, 2, obrigatorio);
    // The check comes after the call, so a code that has just been read is checked as well as one
    // being written.
    if (!ValidarCodigoUF(cUF)) x.alerta(id, "cUF", conteudoInvalido);
}

void anoEMes(XmlNFe& x, const char* id, QString& AAMM) {
    x.digitos(id, "AAMM", AAMM, 4, 4, obrigatorio);
    if (!ValidarAAMM(AAMM)) x.alerta(id, "AAMM", "Periodo inválido");
}

void notaEmPapel(XmlNFe& x, TRefNF& nota) {
    // A number above 0 is what marks the paper note as present. umaPorItem applies the same test,
    // so the two have to change together.
    const auto grupo = x.grupo("refNF", nota.nNF > 0);
    if (!grupo) return;
    codigoDoEstado(x, "B15", nota.cUF);
    anoEMes(x, "B16", nota.AAMM);
    x.cnpj("B17", nota.CNPJ);
    x.inteiro("B18", "mod", nota.modelo, 2, 2, obrigatorio);
    if (!ValidarMod(nota.modelo, x.nfe.infNFe.Versao)) x.alerta("B18", "mod", "Modelo de documento inválido");
    x.inteiro("B19", "serie", nota.serie, 1, 3, obrigatorio);
    x.inteiro("B20", "nNF", nota.nNF, 1, 9, obrigatorio);
}

void notaDeProdutor(XmlNFe& x, TRefNFP& nota) {
    const auto grupo = x.grupo("refNFP", nota.nNF > 0);
    if (!grupo) return;
    codigoDoEstado(x, "B20b", nota.cUF);
    anoEMes(x, "B20c", nota.AAMM);
    x.cnpjOuCpf("B20d", "B20e", nota.CNPJCPF, obrigatorio);
    x.inscricaoEstadual("B20f", nota.IE, obrigatorio);
    x.numero("B20f", "mod", nota.modelo, 2, 2);
    // Reading drops leading zeros, so "04" is kept as "4". Text that is not a number becomes "0",
    // because toInt gives 0 when it fails.
    if (x.le) nota.modelo = QString::number(nota.modelo.toInt());
    x.inteiro("B20g", "serie", nota.serie, 1, 3, obrigatorio);
    x.inteiro("B20h", "nNF", nota.nNF, 1, 9, obrigatorio);
}

void camposDaReferencia(XmlNFe& x, TNFrefCollectionItem& referencia) {
    if (x.se(!referencia.refNFe.isEmpty())) x.chaveDeAcesso("B13", "refNFe", referencia.refNFe);
    x.digitos("B13", "refNFeSig", referencia.refNFeSig, 44, 44);
    notaEmPapel(x, referencia.RefNF);
    notaDeProdutor(x, referencia.RefNFP);
    if (x.se(!referencia.refCTe.isEmpty())) x.chaveDeAcesso("B20i", "refCTe", referencia.refCTe);
    if (const auto grupo = x.grupo("refECF", !referencia.RefECF.nCOO.isEmpty())) {
        x.codigo("B20k", "mod", referencia.RefECF.modelo, obrigatorio);
        x.numero("B20l", "nECF", referencia.RefECF.nECF, 3, 3);
        x.numero("B20m", "nCOO", referencia.RefECF.nCOO, 6, 6);
    }
}

// An <NFref> holds exactly one reference.
std::vector<TNFrefCollectionItem> umaPorItem(const std::vector<TNFrefCollectionItem>& referencias) {
    // Each kind of reference found in an item becomes an item of its own: one with a refNFe and a
    // RefNF numbered 12 gives two, and one with nothing filled gives none.
    std::vector<TNFrefCollectionItem> separadas;
    for (const auto& item : referencias) {
        // The two forms of the key exclude each other. When both are filled, refNFe wins and
        // refNFeSig is left out.
        if (!item.refNFe.isEmpty())
            separadas.emplace_back().refNFe = item.refNFe;
        else if (!item.refNFeSig.isEmpty())
            separadas.emplace_back().refNFeSig = item.refNFeSig;
        if (item.RefNF.nNF > 0) separadas.emplace_back().RefNF = item.RefNF;
        if (item.RefNFP.nNF > 0) separadas.emplace_back().RefNFP = item.RefNFP;
        if (!item.refCTe.isEmpty()) separadas.emplace_back().refCTe = item.refCTe;
        if (!item.RefECF.nCOO.isEmpty()) separadas.emplace_back().RefECF = item.RefECF;
    }
    return separadas;
}

void referencias(XmlNFe& x, TIde& ide) {
    auto separadas = umaPorItem(ide.NFref);
    // Reading has to fill ide.NFref itself, since whatever went into the local copy would be lost
    // on return. Writing uses the split copy and leaves the caller's list as it was. The limit of
    // 999 is applied to the split list, so 600 items with two references each count as 1200.
    x.lista("B12a", "NFref", x.le ? ide.NFref : separadas, 999, camposDaReferencia);
}

void datas(XmlNFe& x, TIde& ide) {
    if (x.versao >= 300) {
        x.dataHora("B09", "dhEmi", ide.dEmi, obrigatorio);
        if (x.se(ide.modelo == 55)) x.dataHora("B10", "dhSaiEnt", ide.dSaiEnt);
    } else {
        // Before 3.00 the layout has plain dates, so they pass through local copies and the time
        // in dEmi is not written. The hour of departure has its own field, hSaiEnt.
        QDate emissao = ide.dEmi.date(), saida = ide.dSaiEnt.date();
        x.data("B09", "dEmi", emissao, obrigatorio);
        x.data("B10", "dSaiEnt", saida);
        if (x.se(saida.isValid())) x.hora("hSaiEnt", ide.hSaiEnt);
        // What was read sits in the local copies and has to be carried back. Both moments are set
        // to the start of their day, and the hour read stays in ide.hSaiEnt.
        if (x.le) {
            ide.dEmi = emissao.startOfDay();
            ide.dSaiEnt = saida.startOfDay();
        }
    }
    x.data("B09", "dPrevEntrega", ide.dPrevEntrega);
}

void finalidade(XmlNFe& x, TIde& ide) {
    x.codigo("B25", "finNFe", ide.finNFe, obrigatorio);
    // The version is tested outside x.se, so this limit holds on reading too. The purpose is
    // already known here, because finNFe was visited just above.
    if (x.versao >= 400 && x.se(ide.finNFe == fnDebito)) x.codigo("B25a", "tpNFDebito", ide.tpNFDebito);
    if (x.versao >= 400 && x.se(ide.finNFe == fnCredito)) x.codigo("B25b", "tpNFCredito", ide.tpNFCredito);
    if (x.versao >= 300) x.codigo("B25a", "indFinal", ide.indFinal, obrigatorio);
    if (x.versao >= 300) x.codigo("B25b", "indPres", ide.indPres, obrigatorio);
    if (x.versao >= 400) x.codigo("B25b", "indIntermed", ide.indIntermed);
}

}  // namespace

void identificacao(XmlNFe& x, TIde& ide) {
    const auto grupo = x.grupo("ide");
    if (!grupo) return;
    codigoDoEstado(x, "B02", ide.cUF);

    // A real 0 is held as -2, or the next writing would draw another key.
    int cNF = std::max(ide.cNF, 0);
    // The held marker -2 is raised to 0 for writing. Coming back, 0 turns into -2 again, while a
    // code such as 12345678 passes unchanged both ways.
    x.inteiro("B03", "cNF", cNF, 8, 8, obrigatorio);
    ide.cNF = cNF ? cNF : -2;

    x.texto("B04", "natOp", ide.natOp, 1, 60, obrigatorio);
    if (x.se(x.versao < 400)) x.codigo("B05", "indPag", ide.indPag, obrigatorio);
    x.inteiro("B06", "mod", ide.modelo, 2, 2, obrigatorio);
    x.inteiro("B07", "serie", ide.serie, 1, 3, obrigatorio);
    x.inteiro("B08", "nNF", ide.nNF, 1, 9, obrigatorio);
    datas(x, ide);
    x.codigo("B11", "tpNF", ide.tpNF, obrigatorio);
    if (x.versao >= 300) x.codigo("B11a", "idDest", ide.idDest, obrigatorio);
    x.municipio("B12", "cMunFG", ide.cMunFG, obrigatorio);
    x.municipio("B12a", "cMunFGIBS", ide.cMunFGIBS);
    // The references have two places: here, before tpImp, in versions below 3.00, and after the
    // contingency fields from 3.00 on. The two conditions are exact opposites, so the list is
    // visited once.
    if (x.versao < 300) referencias(x, ide);
    x.codigo("B21", "tpImp", ide.tpImp, obrigatorio);
    x.codigo("B22", "tpEmis", ide.tpEmis, obrigatorio);
    x.inteiro("B23", "cDV", ide.cDV, 1, 1, obrigatorio);
    x.codigo("B24", "tpAmb", ide.tpAmb, obrigatorio);
    finalidade(x, ide);
    x.codigo("B26", "procEmi", ide.procEmi, obrigatorio);
    x.texto("B27", "verProc", ide.verProc, 1, 20, obrigatorio);
    // Either value brings in both fields, and both are passed as required. A date without its
    // reason is therefore not dropped in silence.
    if (x.se(ide.dhCont.date().isValid() || !ide.xJust.isEmpty())) {
        x.dataHora("B28", "dhCont", ide.dhCont, obrigatorio);
        x.texto("B29", "xJust", ide.xJust, 15, 256, obrigatorio);
    }
    if (x.versao >= 300) referencias(x, ide);
    reformaNaIdentificacao(x, ide);
}
