// Vehicles, medicines, weapons, fuel and tax-free paper.

#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"

namespace {

// A value of cProdANP, nine digits long as that field demands. It makes camposDoCombustivel add
// the composition of the gas.
constexpr int gasLiquefeito = 210203001;

void camposDoVeiculo(XmlNFe& x, TveicProd& veiculo) {
    x.codigo("J02", "tpOp", veiculo.tpOP, obrigatorio);
    x.texto("J03", "chassi", veiculo.chassi, 17, 17, obrigatorio);
    x.texto("J04", "cCor", veiculo.cCor, 1, 4, obrigatorio);
    x.texto("J05", "xCor", veiculo.xCor, 1, 40, obrigatorio);
    x.texto("J06", "pot", veiculo.pot, 1, 4, obrigatorio);
    // The tag changed with layout 2.00 but the member did not: Cilin goes out as CM3 in layout
    // 1.10 and as cilin in 3.10. CMT below does the same with CMKG.
    x.texto("J07", x.versao >= 200 ? "cilin" : "CM3", veiculo.Cilin, 1, 4, obrigatorio);
    x.texto("J08", "pesoL", veiculo.pesoL, 1, 9, obrigatorio);
    x.texto("J09", "pesoB", veiculo.pesoB, 1, 9, obrigatorio);
    x.texto("J10", "nSerie", veiculo.nSerie, 1, 9, obrigatorio);
    x.texto("J11", "tpComb", veiculo.tpComb, 1, 2, obrigatorio);
    x.texto("J12", "nMotor", veiculo.nMotor, 1, 21, obrigatorio);
    x.texto("J13", x.versao >= 200 ? "CMT" : "CMKG", veiculo.CMT, 1, 9, obrigatorio);
    x.texto("J14", "dist", veiculo.dist, 1, 4, obrigatorio);
    x.inteiro("J16", "anoMod", veiculo.anoMod, 1, 4, obrigatorio);
    x.inteiro("J17", "anoFab", veiculo.anoFab, 1, 4, obrigatorio);
    x.texto("J18", "tpPint", veiculo.tpPint, 1, 1, obrigatorio);
    x.inteiro("J19", "tpVeic", veiculo.tpVeic, 1, 2, obrigatorio);
    x.inteiro("J20", "espVeic", veiculo.espVeic, 1, 1, obrigatorio);
    x.texto("J21", "VIN", veiculo.VIN, 1, 1, obrigatorio);
    x.codigo("J22", "condVeic", veiculo.condVeic, obrigatorio);
    x.texto("J23", "cMod", veiculo.cMod, 1, 6, obrigatorio);
    if (x.versao < 200) return;
    x.texto("J24", "cCorDENATRAN", veiculo.cCorDENATRAN, 1, 2, obrigatorio);
    x.inteiro("J25", "lota", veiculo.lota, 1, 3, obrigatorio);
    x.inteiro("J26", "tpRest", veiculo.tpRest, 1, 1, obrigatorio);
}

void camposDoMedicamento(XmlNFe& x, TMedCollectionItem& medicamento) {
    // The two blocks exclude each other by layout: from 4.00 the medicine is identified by its
    // ANVISA code, before that by lot, quantity and dates. vPMC follows in both cases.
    if (x.se(x.versao >= 400)) {
        x.texto("K01a", "cProdANVISA", medicamento.cProdANVISA, 6, 13, obrigatorio);
        x.texto("K01b", "xMotivoIsencao", medicamento.xMotivoIsencao, 1, 255);
    }
    if (x.se(x.versao < 400)) {
        x.texto("K02", "nLote", medicamento.nLote, 1, 20, obrigatorio);
        x.decimal("K03", "qLote", medicamento.qLote, 3, 11, obrigatorio);
        x.data("K04", "dFab", medicamento.dFab, obrigatorio);
        x.data("K05", "dVal", medicamento.dVal, obrigatorio);
    }
    x.valor("K06", "vPMC", medicamento.vPMC, obrigatorio);
}

void medicamentos(XmlNFe& x, std::vector<TMedCollectionItem>& lista) {
    // Reading accepts up to 500 med in any layout, while writing does so only before 4.00. From
    // 4.00 on, writing goes past this line and puts out one med: three items are checked as a
    // count of 3 against the limit of 1, and just the first is written.
    if (x.le || x.versao < 400) return x.lista("K01", "med", lista, 500, camposDoMedicamento);
    x.confereQuantidade("K01", "med", lista.size(), 1);
    const auto grupo = x.grupo("med");
    // front() needs a list that is not empty; produtoEspecifico tests for that before it calls
    // this function. The local above is kept, though not used again, to hold med open around these
    // fields.
    camposDoMedicamento(x, lista.front());
}

void camposDaArma(XmlNFe& x, TArmaCollectionItem& arma) {
    x.codigo("L02", "tpArma", arma.tpArma, obrigatorio);
    x.texto("L03", "nSerie", arma.nSerie, 1, 15, obrigatorio);
    x.texto("L04", "nCano", arma.nCano, 1, 15, obrigatorio);
    x.texto("L05", "descr", arma.descr, 1, 256, obrigatorio);
}

void composicaoDoGas(XmlNFe& x, TComb& gas) {
    // Exactly 100 is passed with 2 in place of 4 decimals, because the width stays at 7: 99.9999
    // takes 7 characters, 100.0000 would take 8 and 100.00 takes 6.
    const auto percentual = [&x](const char* id, const char* tag, Currency& parte) {
        x.decimal(id, tag, parte, parte == 100 ? 2 : 4, 7, obrigatorio);
    };
    percentual("LA03a", "pGLP", gas.pGLP);
    percentual("LA03b", "pGNn", gas.pGNn);
    percentual("LA03c", "pGNi", gas.pGNi);
    x.valor("LA03d", "vPart", gas.vPart);
}

void cide(XmlNFe& x, TCIDE& cide) {
    const auto grupo = x.grupo("CIDE", algumPositivo(cide.qBCProd, cide.vAliqProd, cide.vCIDE));
    if (!grupo) return;
    x.decimal("L106", "qBCProd", cide.qBCProd, 4, 16, obrigatorio);
    x.quantidade("L107", "vAliqProd", cide.vAliqProd, obrigatorio);
    x.valor("L108", "vCIDE", cide.vCIDE, obrigatorio);
}

void encerrante(XmlNFe& x, Tencerrante& bomba) {
    // The nozzle number is the key: without a positive nBico the meter readings are not written.
    // Inside the group nBomba is the one optional field.
    const auto grupo = x.grupo("encerrante", bomba.nBico > 0);
    if (!grupo) return;
    x.inteiro("LA12", "nBico", bomba.nBico, 1, 3, obrigatorio);
    x.inteiro("LA13", "nBomba", bomba.nBomba, 1, 3);
    x.inteiro("LA14", "nTanque", bomba.nTanque, 1, 3, obrigatorio);
    x.decimal("LA15", "vEncIni", bomba.vEncIni, 3, 15, obrigatorio);
    x.decimal("LA16", "vEncFin", bomba.vEncFin, 3, 15, obrigatorio);
}

void camposDaOrigem(XmlNFe& x, TorigCombCollectionItem& origem) {
    x.codigo("LA19", "indImport", origem.indImport, obrigatorio);
    x.inteiro("LA20", "cUFOrig", origem.cUFOrig, 2, 2, obrigatorio);
    x.decimal("LA21", "pOrig", origem.pOrig, 4, 7, obrigatorio);
    if (origem.pOrig == 0) x.alerta("LA21", "pOrig", nenhumValor);
}

// Before layout 2.00.
void icmsDoCombustivel(XmlNFe& x, TComb& comb) {
    // The caller has already found ICMS data, so this group has no condition of its own. It goes
    // out with zeros when the data is only in ICMSInter or ICMSCons, which are each compared with
    // an empty object.
    if (const auto grupo = x.grupo("ICMSComb")) {
        x.valor("L110", "vBCICMS", comb.ICMS.vBCICMS, obrigatorio);
        x.valor("L111", "vICMS", comb.ICMS.vICMS, obrigatorio);
        x.valor("L112", "vBCICMSST", comb.ICMS.vBCICMSST, obrigatorio);
        x.valor("L113", "vICMSST", comb.ICMS.vICMSST, obrigatorio);
    }
    if (const auto grupo = x.grupo("ICMSInter", comb.ICMSInter != TICMSInter())) {
        x.valor("L115", "vBCICMSSTDest", comb.ICMSInter.vBCICMSSTDest, obrigatorio);
        x.valor("L116", "vICMSSTDest", comb.ICMSInter.vICMSSTDest, obrigatorio);
    }
    if (const auto grupo = x.grupo("ICMSCons", comb.ICMSCons != TICMSCons())) {
        x.valor("L118", "vBCICMSSTCons", comb.ICMSCons.vBCICMSSTCons, obrigatorio);
        x.valor("L119", "vICMSSTCons", comb.ICMSCons.vICMSSTCons, obrigatorio);
        x.estado("L120", "UFCons", comb.ICMSCons.UFcons, obrigatorio);
    }
}

void camposDoCombustivel(XmlNFe& x, TComb& comb) {
    x.inteiro("L102", "cProdANP", comb.cProdANP, 9, 9, obrigatorio);
    if (x.versao >= 400) x.texto("LA03", "descANP", comb.descANP, 2, 95, obrigatorio);
    // Needs the product code from the first line of this function, which on reading has just been
    // filled.
    if (x.versao >= 400 && x.se(comb.cProdANP == gasLiquefeito)) composicaoDoGas(x, comb);
    if (x.versao < 400) x.decimal("L102a", "pMixGN", comb.pMixGN, 4, 6);
    x.digitos("L103", "CODIF", comb.CODIF, 1, 21);
    x.decimal("L104", "qTemp", comb.qTemp, 4, 16);

    // Tells whether the fuel carries its own ICMS data. ICMSCons counts by its two amounts, so a
    // UFcons alone does not make this true.
    const bool temIcms =
        comb.ICMS != TICMSComb() || comb.ICMSInter != TICMSInter() || algumPositivo(comb.ICMSCons.vBCICMSSTCons, comb.ICMSCons.vICMSSTCons);
    // The old form needs both an early layout and ICMS data: layout 1.10 without such data is
    // written like the later ones.
    const bool formaAntiga = x.versao < 200 && temIcms;
    // UFCons has two places. Here it comes from comb.UFcons; in the old form icmsDoCombustivel
    // writes it inside ICMSCons, from that group's own member. The same test is repeated below
    // because CIDE, common to both forms, stands between UFCons and encerrante.
    if (x.se(!formaAntiga)) x.estado("L120", "UFCons", comb.UFcons, obrigatorio);
    cide(x, comb.CIDE);
    if (x.se(!formaAntiga)) {
        encerrante(x, comb.encerrante);
        x.decimal("LA17", "pBio", comb.pBio, 4, 7);
        x.lista("LA18", "origComb", comb.origComb, 30, camposDaOrigem);
    }
    if (x.se(formaAntiga)) icmsDoCombustivel(x, comb);
}

}  // namespace

void produtoEspecifico(XmlNFe& x, TProd& produto) {
    // The layout takes one of them: the first with content is written, the others are reported.
    bool escolhido = false;
    // Has a side effect: the first call with content sets escolhido, so the order of the calls
    // below is the order of preference. With a chassis and a medicine both filled, the vehicle is
    // written and med gets the alert. An empty candidate stops at temConteudo and leaves escolhido
    // alone. Each group must be asked about once, since a second question about the chosen one
    // would report it as a duplicate.
    const auto eEste = [&](const char* id, const char* tag, bool temConteudo) {
        if (temConteudo && escolhido)
            x.alerta(id, tag, "O item já tem outro grupo de produto específico; este não foi gerado", "Produto específico");
        return x.se(temConteudo && !std::exchange(escolhido, true));
    };
    // The chassis stands for the whole vehicle: the other vehicle fields do not count as content
    // without it.
    if (const auto grupo = x.grupo("veicProd", eEste("J01", "veicProd", temTexto(produto.veicProd.chassi))))
        camposDoVeiculo(x, produto.veicProd);
    if (eEste("K01", "med", !produto.med.empty())) medicamentos(x, produto.med);
    if (eEste("L01", "arma", !produto.arma.empty())) x.lista("L01", "arma", produto.arma, 500, camposDaArma);
    if (const auto grupo = x.grupo("comb", eEste("L101", "comb", produto.comb.cProdANP > 0))) camposDoCombustivel(x, produto.comb);
    if (eEste("L109", "nRECOPI", temTexto(produto.nRECOPI))) {
        x.digitos("L109", "nRECOPI", produto.nRECOPI, 20, 20);
        // The number is checked only on writing, after the field has been handed over, so a bad
        // one is reported but not held back.
        if (!x.le && !ValidaRECOPI(produto.nRECOPI)) x.alerta("L109", "nRECOPI", conteudoInvalido);
    }
}
