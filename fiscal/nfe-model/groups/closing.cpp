// What follows the payments inside <infNFe>.

#include "fiscal/nfe-model/dfe_text.h"
#include "nfe_groups.h"
#include "platform/base/texto.h"

namespace {

// One function serves both directions, and x.le tells reading from writing. The object returned by
// x.grupo must stay alive while the fields are handled, since no call closes the element. When
// writing, either field is enough to open the group, and both are then required.
void intermediador(XmlNFe& x, TinfIntermed& quem) {
    const auto grupo = x.grupo("infIntermed", x.versao >= 400 && (temTexto(quem.CNPJ) || temTexto(quem.idCadIntTran)));
    if (!grupo) return;
    x.digitos("YB02", "CNPJ", quem.CNPJ, 14, 14, obrigatorio);
    x.texto("YB03", "idCadIntTran", quem.idCadIntTran, 2, 60, obrigatorio);
}

// One without a name cannot be written: it is reported and passed over.
void observacoes(XmlNFe& x, const char* id, const char* tag, std::vector<TobsItem>& lista, const char* idDoCampo, const char* idDoTexto) {
    // Collects the entries that can be written, in their order. Of three entries with the second
    // unnamed, two are kept and one alert goes out.
    std::vector<TobsItem> comNome;
    for (const TobsItem& observacao : lista)
        temTexto(observacao.xCampo) ? comNome.push_back(observacao) : x.alerta(idDoCampo, "xCampo", nenhumValor);
    // A read has to fill the caller's own list; a write goes over the filtered copy, which leaves
    // the caller's list untouched.
    x.lista(id, tag, x.le ? lista : comNome, 10,
        [=](XmlNFe& x, TobsItem& observacao) { camposDaObservacao(x, observacao, idDoCampo, idDoTexto); });
}

void camposDoProcesso(XmlNFe& x, TprocRefCollectionItem& processo) {
    x.texto("Z11", "nProc", processo.nProc, 1, 60, obrigatorio);
    x.codigo("Z12", "indProc", processo.indProc, obrigatorio);
    x.codigo("Z13", "tpAto", processo.tpAto);
}

void informacoesAdicionais(XmlNFe& x, TInfAdic& adicionais) {
    const bool temListas = !adicionais.obsCont.empty() || !adicionais.obsFisco.empty() || !adicionais.procRef.empty();
    const auto grupo = x.grupo("infAdic", temListas || temTexto(adicionais.infAdFisco) || temTexto(adicionais.infCpl));
    if (!grupo) return;
    x.texto("Z02", "infAdFisco", adicionais.infAdFisco, 1, 2000);
    x.texto("Z03", "infCpl", adicionais.infCpl, 1, 5000);
    observacoes(x, "Z04", "obsCont", adicionais.obsCont, "ZO5", "Z06");
    observacoes(x, "Z07", "obsFisco", adicionais.obsFisco, "ZO8", "Z09");
    x.lista("Z10", "procRef", adicionais.procRef, 100, camposDoProcesso);
}

void exportacao(XmlNFe& x, TExporta& saida) {
    const bool antiga = x.versao < 310;
    // Only the pair of the layout in use counts: with layout 4.00, UFembarq and xLocEmbarq alone
    // open no group. Joining the two strings makes either one sufficient.
    const auto grupo = x.grupo("exporta", temTexto(antiga ? saida.UFembarq + saida.xLocEmbarq : saida.UFSaidaPais + saida.xLocExporta));
    if (!grupo) return;
    if (x.se(antiga)) {
        x.estado("ZA02", "UFEmbarq", saida.UFembarq, obrigatorio);
        x.texto("ZA03", "xLocEmbarq", saida.xLocEmbarq, 1, 60, obrigatorio);
    }
    if (x.se(!antiga)) {
        x.estado("ZA02", "UFSaidaPais", saida.UFSaidaPais, obrigatorio);
        x.texto("ZA03", "xLocExporta", saida.xLocExporta, 1, 60, obrigatorio);
        x.texto("ZA04", "xLocDespacho", saida.xLocDespacho, 1, 60);
    }
}

void compra(XmlNFe& x, TCompra& compra) {
    const auto grupo = x.grupo("compra", temTexto(compra.xNEmp + compra.xPed + compra.xCont));
    if (!grupo) return;
    x.texto("ZB02", "xNEmp", compra.xNEmp, 1, 22);
    x.texto("ZB03", "xPed", compra.xPed, 1, 60);
    x.texto("ZB04", "xCont", compra.xCont, 1, 60);
}

void camposDoFornecimento(XmlNFe& x, TForDiaCollectionItem& fornecimento) {
    // The day is a number in the model and an attribute in the XML, so it passes through a string:
    // 7 becomes "7" and back. On reading, toInt turns text that is not a number into 0.
    QString dia = QString::number(fornecimento.dia);
    x.atributo("dia", dia);
    fornecimento.dia = dia.toInt();
    x.decimal("ZC06", "qtde", fornecimento.qtde, 10);
}

void camposDaDeducao(XmlNFe& x, TDeducCollectionItem& deducao) {
    x.texto("ZC11", "xDed", deducao.xDed, 1, 60, obrigatorio);
    x.valor("ZC12", "vDed", deducao.vDed, obrigatorio);
}

void cana(XmlNFe& x, Tcana& cana) {
    // The totals further down do not open the group by themselves; a text or an entry in one of
    // the lists is needed.
    const auto grupo = x.grupo("cana", temTexto(cana.safra + cana.ref) || !cana.fordia.empty() || !cana.deduc.empty());
    if (!grupo) return;
    x.texto("ZC02", "safra", cana.safra, 4, 9, obrigatorio);
    x.texto("ZC03", "ref", cana.ref, 4, 9, obrigatorio);
    x.lista("ZC04", "forDia", cana.fordia, 31, camposDoFornecimento);
    // Stands after the list so that, on reading, the entries just read are counted.
    if (cana.fordia.empty()) x.alerta("ZC04", "forDia", nenhumValor);
    x.decimal("ZC07", "qTotMes", cana.qTotMes, 10);
    x.decimal("ZC08", "qTotAnt", cana.qTotAnt, 10);
    x.decimal("ZC09", "qTotGer", cana.qTotGer, 10);
    x.lista("ZC10", "deduc", cana.deduc, 10, camposDaDeducao);
    x.valor("ZC13", "vFor", cana.vFor, obrigatorio);
    x.valor("ZC14", "vTotDed", cana.vTotDed, obrigatorio);
    x.valor("ZC15", "vLiqFor", cana.vLiqFor, obrigatorio);
}

void responsavelTecnico(XmlNFe& x, TinfRespTec& quem) {
    const auto grupo = x.grupo("infRespTec", x.versao >= 400 && !quem.CNPJ.isEmpty());
    if (!grupo) return;
    x.cnpj("#82", quem.CNPJ);
    x.texto("#083", "xContato", quem.xContato, 2, 60, obrigatorio);
    x.texto("#084", "email", quem.email, 6, 60, obrigatorio);
    x.telefone("#085", quem.fone, obrigatorio);
    // When writing without both options, the group ends after the telephone.
    if (!x.se(x.opcoes.IdCSRT != 0 && !x.opcoes.CSRT.isEmpty())) return;

    // The hash belongs to one key, so it is made anew and never taken from the document.
    int id = x.opcoes.IdCSRT;
    QString hash = x.le ? QString() : CalcularHashCSRT(x.opcoes.CSRT, soDigitos(x.nfe.infNFe.ID));
    // On reading, the values of the document go into quem. On writing, the locals made from the
    // options are used, so whatever quem.idCSRT and quem.hashCSRT hold is ignored and stays as it
    // was.
    x.inteiro("#086", "idCSRT", x.le ? quem.idCSRT : id, 2, 2, obrigatorio);
    x.texto("#087", "hashCSRT", x.le ? quem.hashCSRT : hash, 28, 28, obrigatorio);
}

void camposDoDefensivo(XmlNFe& x, TdefensivoCollectionItem& defensivo) {
    x.texto("ZF03", "nReceituario", defensivo.nReceituario, 1, 30, obrigatorio);
    x.digitos("ZF03a", "CPFRespTec", defensivo.CPFRespTec, 11, 11, obrigatorio);
}

// Prescriptions or a transit guide, never both.
void agropecuario(XmlNFe& x, Tagropecuario& agro) {
    TguiaTransito& guia = agro.guiaTransito;
    const auto grupo = x.grupo("agropecuario", !agro.defensivo.empty() || guia.tpGuia != tpgNenhum);
    if (!grupo) return;
    x.lista("ZF02", "defensivo", agro.defensivo, 20, camposDoDefensivo);
    // Must follow the list, which on reading has just been filled. If the model holds both, the
    // prescriptions are written and the guide is left out.
    if (const auto transito = x.grupo("guiaTransito", agro.defensivo.empty())) {
        x.codigo("ZF06", "tpGuia", guia.tpGuia, obrigatorio);
        x.estado("ZF05", "UFGuia", guia.UFGuia, obrigatorio);
        x.texto("ZF07", "serieGuia", guia.serieGuia, 1, 9);
        x.numero("ZF08", "nGuia", guia.nGuia, 1, 9);
        // Drops leading zeros, so "000123" is kept as "123"; text that is no number becomes "0".
        if (x.le) guia.nGuia = QString::number(guia.nGuia.toInt());
    }
}

}  // namespace

// The groups come out in the order of these calls, which is the sequence the schema asks for; a
// new group has to be placed accordingly.
void gruposFinais(XmlNFe& x, TNFe& nfe) {
    intermediador(x, nfe.infIntermed);
    informacoesAdicionais(x, nfe.InfAdic);
    exportacao(x, nfe.exporta);
    compra(x, nfe.compra);
    cana(x, nfe.cana);
    responsavelTecnico(x, nfe.infRespTec);
    agropecuario(x, nfe.agropecuario);
}
