// The published rules on an invoice's content.

#include "atendimento.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/xml/xml_text.h"

namespace {

Currency quantiaDe(ElementoXml campo) { return quantiaDoXml(textoDe(campo).toLatin1()); }

bool totalErrado(ElementoXml totais) {
    Currency soma = -quantiaDe(totais["vDesc"]);
    for (const char* parcela : {"vProd", "vST", "vFCPST", "vFrete", "vSeg", "vOutro", "vII", "vIPI", "vIPIDevol"})
        soma += quantiaDe(totais[parcela]);
    return soma != quantiaDe(totais["vNF"]);
}

bool aliquotaContraAOrigem(ElementoXml item) {
    const ElementoXml imposto = item["imposto"];
    const bool importado = QStringList{"1", "2", "3", "8"}.contains(textoDe(imposto["ICMS"].primeiroFilho()["orig"]));
    return imposto["ICMSUFDest"] && importado != (quantiaDe(imposto["ICMSUFDest"]["pICMSInter"]) == 4);
}

bool parcelasNaoSomam(ElementoXml cobranca) {
    Currency soma;
    for (const ElementoXml parcela : cobranca.filhos("dup")) soma += quantiaDe(parcela["vDup"]);
    return cobranca["dup"] && soma != quantiaDe(cobranca["fat"]["vLiq"]);
}

bool integradoSemDados(ElementoXml pagamento) {
    const ElementoXml cartao = pagamento["card"];
    return textoDe(cartao["tpIntegra"]) == "1" && (!cartao["CNPJ"] || !cartao["cAut"]);
}

}  // namespace

Recusa confereConteudo(ElementoXml infNFe) {
    const auto ide = [&](const char* campo) { return textoDe(infNFe["ide"][campo]); };
    const bool naoContribuinte = textoDe(infNFe["dest"]["indIEDest"]) == "9";
    if (ide("tpEmis") == "4") return 468;  // no prior event is ever registered here
    if (naoContribuinte && ide("indFinal") != "1" && ide("tpNF") == "1" && ide("idDest") != "3") return 696;
    if (std::ranges::any_of(infNFe.filhos("det"), aliquotaContraAOrigem)) return 697;
    if (totalErrado(infNFe["total"]["ICMSTot"])) return 610;
    if (ide("idDest") == "2" && (infNFe["transp"]["veicTransp"] || infNFe["transp"]["reboque"])) return 868;
    if (parcelasNaoSomam(infNFe["cobr"])) return 851;
    if (std::ranges::any_of(infNFe["pag"].filhos("detPag"), integradoSemDados)) return 392;
    return {};
}
