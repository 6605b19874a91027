// The classic taxes of an item other than the ICMS.

#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"

namespace {

// IPI, PIS and COFINS are charged either on a value or on a quantity.
struct FormasDeCalculo {
    // The constants below fill these members by position. Two swapped strings would still compile
    // and would put a value under the wrong tag or report it under the wrong id.
    const char *tagDaAliquota, *tagDaQuantidade, *tagDoUnitario, *tagDoValor;
    const char *idDoGrupo, *idDaBase, *idDaAliquota, *idDaQuantidade, *idDoUnitario, *idDoValor;
};
// The ids follow the order of the members, not their own: the rate, O13, stands before the
// quantity, O11, and the unit value, O12.
constexpr FormasDeCalculo doIpi{"pIPI", "qUnid", "vUnid", "vIPI", "O07", "O10", "O13", "O11", "O12", "O14"};
constexpr FormasDeCalculo doPis{"pPIS", "qBCProd", "vAliqProd", "vPIS", "Q05", "Q07", "Q08", "Q10", "Q11", "Q09"};
constexpr FormasDeCalculo doPisSt{"pPIS", "qBCProd", "vAliqProd", "vPIS", "R01", "R02", "R03", "R04", "R05", "R06"};
constexpr FormasDeCalculo daCofins{"pCOFINS", "qBCProd", "vAliqProd", "vCOFINS", "S05", "S07", "S08", "S09", "S10", "S11"};
constexpr FormasDeCalculo daCofinsSt{"pCOFINS", "qBCProd", "vAliqProd", "vCOFINS", "T01", "T02", "T03", "T04", "T05", "T06"};

// The amounts are references to the fields of the tax itself, so what is read through a const
// Calculo still lands in the document, and the tests below see the current values. It must not
// outlive the tax it was built on.
struct Calculo {
    const FormasDeCalculo& formas;
    Currency &base, &aliquota, &quantidade, &unitario, &valor;

    bool temValor() const { return algumPositivo(base, aliquota); }
    bool temQuantidade() const { return algumPositivo(quantidade, unitario); }
    // The amount counts here but not in the two tests above. A tax with an amount of 5.00 and
    // nothing else is neither zeroed nor calculated by value or by quantity.
    bool zerado() const { return base == 0 && aliquota == 0 && quantidade == 0 && unitario == 0 && valor == 0; }
};

void camposDoCalculo(XmlNFe& x, const Calculo& calculo, bool porQuantidade) {
    const FormasDeCalculo& formas = calculo.formas;
    // On reading, the values that decide porQuantidade may not have been filled yet. That is why
    // there are two tests through x.se and not an if with an else.
    if (x.se(!porQuantidade)) {
        x.valor(formas.idDaBase, "vBC", calculo.base, obrigatorio);
        x.aliquota(formas.idDaAliquota, formas.tagDaAliquota, calculo.aliquota, obrigatorio);
    }
    if (x.se(porQuantidade)) {
        x.decimal(formas.idDaQuantidade, formas.tagDaQuantidade, calculo.quantidade, 4, 16, obrigatorio);
        x.quantidade(formas.idDoUnitario, formas.tagDoUnitario, calculo.unitario, obrigatorio);
    }
    x.valor(formas.idDoValor, formas.tagDoValor, calculo.valor, obrigatorio);
}

void formaPreenchida(XmlNFe& x, const char* grupo, const Calculo& calculo) {
    const FormasDeCalculo& formas = calculo.formas;
    // One value from each pair is enough for the alert. With base 100, rate 5 and quantity 2 the
    // alert is raised and the work goes on by quantity, because temQuantidade alone picks the form
    // below.
    if (calculo.temValor() && calculo.temQuantidade())
        x.alerta(formas.idDoGrupo, grupo,
            QString("As TAG <vBC> e <%1> não podem ser informadas em conjunto com as TAG <%2> e <%3>")
                .arg(formas.tagDaAliquota, formas.tagDaQuantidade, formas.tagDoUnitario));
    camposDoCalculo(x, calculo, calculo.temQuantidade());
}

void ipi(XmlNFe& x, TIPI& ipi) {
    const Calculo calculo{doIpi, ipi.vBC, ipi.pIPI, ipi.qUnid, ipi.vUnid, ipi.vIPI};
    // This test and the next are taken before any field is visited. On reading they describe the
    // object as it came in, not the content of the file.
    const bool tributado = ipi.CST == ipi00 || ipi.CST == ipi49 || ipi.CST == ipi50 || ipi.CST == ipi99;
    // A zeroed ipi00 without cEnq is taken as an IPI nobody filled in, not as one taxed at zero.
    // Giving it a cEnq is enough to have the zeroed group written on a model 55.
    const bool emBranco = ipi.cEnq.isEmpty() && ipi.CST == ipi00 && calculo.zerado();
    const auto grupo = x.grupo("IPI", x.nfe.Ide.modelo == 55 && !emBranco && (tributado || x.opcoes.GerarTagIPIparaNaoTributado));
    if (!grupo) return;
    // This is the situation that remains when the group has neither IPITrib nor IPINT. It depends
    // on the direction of the invoice, so tpNF must be read before the items.
    if (x.le) ipi.CST = x.nfe.Ide.tpNF == tnEntrada ? ipi53 : ipi03;
    // The default is stored in the object, and it comes after emBranco was taken, so it cannot
    // make a blank IPI look filled.
    if (!x.le && !temTexto(ipi.cEnq)) ipi.cEnq = "999";
    if (x.se(x.versao < 400)) x.texto("O02", "clEnq", ipi.clEnq, 1, 5);
    x.digitos("O03", "CNPJProd", ipi.CNPJProd, 14, 14);
    x.texto("O04", "cSelo", ipi.cSelo, 1, 60);
    x.inteiro("O05", "qSelo", ipi.qSelo, 1, 12);
    x.texto("O06", "cEnq", ipi.cEnq, 1, 3, obrigatorio);
    if (const auto situacao = x.grupo("IPITrib", tributado)) {
        x.codigo("O09", "CST", ipi.CST, obrigatorio);
        formaPreenchida(x, "IPITrib", calculo);
    }
    if (const auto situacao = x.grupo("IPINT", !tributado)) x.codigo("O09", "CST", ipi.CST, obrigatorio);
}

void impostoDeImportacao(XmlNFe& x, TII& ii, const QString& CFOP) {
    // A CFOP such as 3102 opens the group even with all four values at 0, while 1102 needs a
    // positive one.
    const auto grupo = x.grupo("II", algumPositivo(ii.vBc, ii.vDespAdu, ii.vII, ii.vIOF) || CFOP.startsWith(u'3'));
    if (!grupo) return;
    x.valor("P02", "vBC", ii.vBc, obrigatorio);
    x.valor("P03", "vDespAdu", ii.vDespAdu, obrigatorio);
    x.valor("P04", "vII", ii.vII, obrigatorio);
    x.valor("P04", "vIOF", ii.vIOF, obrigatorio);
}

struct GruposDaContribuicao {
    const char *idDoCst, *nome, *porAliquota, *porQuantidade, *naoTributada, *outras;
};
constexpr GruposDaContribuicao gruposDoPis{"Q06", "PIS", "PISAliq", "PISQtde", "PISNT", "PISOutr"};
constexpr GruposDaContribuicao gruposDaCofins{"S06", "COFINS", "COFINSAliq", "COFINSQtde", "COFINSNT", "COFINSOutr"};

template <class Situacao>
void contribuicao(XmlNFe& x, const GruposDaContribuicao& grupos, Situacao& cst, const Calculo& calculo) {
    // The number of the CST picks the subgroup: 1 and 2 go by rate, 3 by quantity, 4 to 9 are
    // untaxed, and 49 upwards go to the last one. A code from 10 to 48 would match none of them.
    const int situacao = std::atoi(linhaDoCodigo(cst).codigo);
    const bool naoTributada = situacao >= 4 && situacao <= 9;
    // Outside model 55 a zeroed tax is left out, unless its code says something by itself. On a
    // model 65, a zeroed 01 is dropped and a zeroed 06 is kept. Model 55 keeps the group in each
    // case.
    const bool dispensada = x.nfe.Ide.modelo != 55 && calculo.zerado() && !naoTributada && situacao != 49 && situacao != 99;
    const auto grupo = x.grupo(grupos.nome, !dispensada);
    if (!grupo) return;
    // The CST sits inside the subgroup, so it is visited there, ahead of the values. On reading,
    // it comes from whichever subgroup the file holds.
    const auto seFor = [&](const char* tag, bool escreve, auto valores) {
        const auto subgrupo = x.grupo(tag, escreve);
        if (!subgrupo) return;
        x.codigo(grupos.idDoCst, "CST", cst, obrigatorio);
        valores();
    };
    seFor(grupos.porAliquota, situacao <= 2, [&] { camposDoCalculo(x, calculo, false); });
    seFor(grupos.porQuantidade, situacao == 3, [&] { camposDoCalculo(x, calculo, true); });
    seFor(grupos.naoTributada, naoTributada, [] {});
    // The codes above fix the form of calculation. Here either form is allowed, so the filled
    // values decide.
    seFor(grupos.outras, situacao >= 49, [&] { formaPreenchida(x, grupos.outras, calculo); });
}

void pisECofins(XmlNFe& x, TImposto& imposto) {
    TPIS& pis = imposto.PIS;
    contribuicao(x, gruposDoPis, pis.CST, {doPis, pis.vBC, pis.pPIS, pis.qBCProd, pis.vAliqProd, pis.vPIS});

    // Of the two, only the schema of this one refuses a base of 0.00.
    TPISST& pisSt = imposto.PISST;
    const Calculo calculoDoPis{doPisSt, pisSt.vBc, pisSt.pPis, pisSt.qBCProd, pisSt.vAliqProd, pisSt.vPIS};
    // A base of 0.004 is above 0 but rounds to 0.00, so it does not open the group. A rate alone
    // does not open it either, whereas a quantity or a unit value does, whatever the base.
    if (const auto grupo = x.grupo("PISST", calculoDoPis.temQuantidade() || (pisSt.vBc > 0 && pisSt.vBc.arredonda(2) > 0))) {
        formaPreenchida(x, "PISST", calculoDoPis);
        if (x.versao >= 400) x.codigo("R07", "indSomaPISST", pisSt.indSomaPISST);
    }

    TCOFINS& cofins = imposto.COFINS;
    contribuicao(x, gruposDaCofins, cofins.CST, {daCofins, cofins.vBC, cofins.pCOFINS, cofins.qBCProd, cofins.vAliqProd, cofins.vCOFINS});

    TCOFINSST& cofinsSt = imposto.COFINSST;
    const Calculo calculoDaCofins{daCofinsSt, cofinsSt.vBC, cofinsSt.pCOFINS, cofinsSt.qBCProd, cofinsSt.vAliqProd, cofinsSt.vCOFINS};
    // Unlike PISST, a rate alone is enough here, and the base is not rounded before the test.
    if (const auto grupo = x.grupo("COFINSST", calculoDaCofins.temQuantidade() || calculoDaCofins.temValor())) {
        formaPreenchida(x, "COFINSST", calculoDaCofins);
        if (x.versao >= 400) x.codigo("T07", "indSomaCOFINSST", cofinsSt.indSomaCOFINSST);
    }
}

void issqn(XmlNFe& x, TISSQN& iss) {
    const auto grupo = x.grupo("ISSQN", algumPositivo(iss.vBC, iss.vAliq, iss.vISSQN) || iss.cMunFG > 0 || !iss.cListServ.isEmpty());
    if (!grupo) return;
    x.valor("U02", "vBC", iss.vBC, obrigatorio);
    x.aliquota("U03", "vAliq", iss.vAliq, obrigatorio);
    x.valor("U04", "vISSQN", iss.vISSQN, obrigatorio);
    x.municipio("U05", "cMunFG", iss.cMunFG, obrigatorio);
    // From 3.10 the code has exactly five characters, as in "14.01". Earlier versions take three
    // or four, as in "1401".
    x.texto("U06", "cListServ", iss.cListServ, x.versao >= 310 ? 5 : 3, x.versao >= 310 ? 5 : 4, obrigatorio);
    // Without its dot "14.01" becomes 1401, the number that is looked up. An empty code is
    // skipped, since it would be looked up as 0.
    if (x.opcoes.ValidarListaServicos && !iss.cListServ.isEmpty() && !ValidarCListServ(QString(iss.cListServ).remove(u'.').toInt()))
        x.alerta("U06", "cListServ", conteudoInvalido);
    if (x.se(x.versao >= 200 && x.versao < 300)) x.codigo("U07", "cSitTrib", iss.cSitTrib, obrigatorio);
    if (!x.se(x.versao >= 310)) return;
    x.valor("U07", "vDeducao", iss.vDeducao);
    x.valor("U08", "vOutro", iss.vOutro);
    x.valor("U09", "vDescIncond", iss.vDescIncond);
    x.valor("U10", "vDescCond", iss.vDescCond);
    x.valor("U12", "vISSRet", iss.vISSRet);
    x.codigo("U13", "indISS", iss.indISS, obrigatorio);
    x.texto("U14", "cServico", iss.cServico, 1, 20);
    x.inteiro("U15", "cMun", iss.cMun, 1, 7);
    x.inteiro("U16", "cPais", iss.cPais, 1, 4);
    x.texto("U17", "nProcesso", iss.nProcesso, 1, 30);
    x.codigo("U18", "indIncentivo", iss.indIncentivo, obrigatorio);
}

void partilha(XmlNFe& x, TICMSUFDest& destino) {
    // The share percentage alone decides. Other values filled without it do not cause the group to
    // be written.
    const auto grupo = x.grupo("ICMSUFDest", algumPositivo(destino.pICMSInterPart));
    if (!grupo) return;
    x.valor("NA03", "vBCUFDest", destino.vBCUFDest, obrigatorio);
    if (x.versao >= 400) x.valor("NA04", "vBCFCPUFDest", destino.vBCFCPUFDest, obrigatorio);
    x.aliquota("NA05", "pFCPUFDest", destino.pFCPUFDest, obrigatorio);
    x.aliquota("NA07", "pICMSUFDest", destino.pICMSUFDest, obrigatorio);
    x.decimal("NA09", "pICMSInter", destino.pICMSInter, 2, 5, obrigatorio);
    // A zero rate is reported, but the field has already been handled and the rest of the group
    // follows.
    if (destino.pICMSInter == 0) x.alerta("NA09", "pICMSInter", nenhumValor);
    x.aliquota("NA11", "pICMSInterPart", destino.pICMSInterPart, obrigatorio);
    x.valor("NA13", "vFCPUFDest", destino.vFCPUFDest, obrigatorio);
    x.valor("NA15", "vICMSUFDest", destino.vICMSUFDest, obrigatorio);
    x.valor("NA17", "vICMSUFRemet", destino.vICMSUFRemet, obrigatorio);
}

}  // namespace

void impostos(XmlNFe& x, TImposto& imposto, const TProd& produto) {
    const auto grupo = x.grupo("imposto");
    if (!grupo) return;
    x.valor("M02", "vTotTrib", imposto.vTotTrib);
    // Credit and debit notes skip the classic taxes altogether. The purpose comes from the header,
    // so ide has to be filled before the items.
    if (x.se(x.nfe.Ide.finNFe != fnCredito && x.nfe.Ide.finNFe != fnDebito)) {
        // Above 3.00 a filled service code marks a service; up to and including 3.00 it is
        // cSitTrib that does. The test runs before the taxes are visited, so on reading it cannot
        // tell what the file holds, and the choices below go through x.se.
        const bool servico = x.versao > 300 ? !imposto.ISSQN.cListServ.isEmpty() : imposto.ISSQN.cSitTrib != ISSQNcSitTribVazio;
        if (x.se(!servico)) icms(x, imposto.ICMS);
        if (x.se(!servico || x.versao >= 300)) ipi(x, imposto.IPI);
        if (x.se(!servico)) impostoDeImportacao(x, imposto.II, produto.CFOP);
        if (x.se(servico)) issqn(x, imposto.ISSQN);
        pisECofins(x, imposto);
        partilha(x, imposto.ICMSUFDest);
    }
    // This stands outside the test on the purpose, so credit and debit notes go through it as
    // well.
    reformaNoItem(x, imposto);
}
