#include "regras_nfe.h"

#include "fiscal/nfe-model/nfe_checks.h"
#include "fiscal/nfe-model/xml/xml_text.h"
#include "platform/base/digitos.h"
#include "xml_fiscal.h"

namespace {

Currency quantiaDe(ElementoXml elemento) { return quantiaDoXml(textoDe(elemento).toLatin1()); }

bool documentoErrado(ElementoXml campo, bool (*valido)(QStringView)) {
    const QString numero = textoDe(campo);
    return campo && (!valido(numero) || numero.count('0') == numero.size());
}

void confereAsPartes(ElementoXml nota, QStringList& falhas) {
    if (documentoErrado(nota["emit"]["CNPJ"], cnpjValido)) falhas << "207-Rejeição: CNPJ do emitente inválido";
    if (documentoErrado(nota["dest"]["CNPJ"], cnpjValido)) falhas << "208-Rejeição: CNPJ do destinatário inválido";
    if (documentoErrado(nota["dest"]["CPF"], cpfValido)) falhas << "237-Rejeição: CPF do destinatário inválido";
    const ElementoXml endereco = nota["emit"]["enderEmit"];
    const int municipio = inteiroDe(endereco["cMun"]);
    if (!ValidarMunicipio(municipio))
        falhas << "272-Rejeição: Código do município do emitente inexistente";
    else if (municipio / 100000 != UFtoCUF(textoDe(endereco["UF"])))
        falhas << "273-Rejeição: Código do município do emitente difere da UF do emitente";
}

void confereAIdentificacao(ElementoXml nota, QStringList& falhas) {
    const ElementoXml ide = nota["ide"];
    if (textoDe(ide["finNFe"]) == codigo(fnDevolucao) && !ide["NFref"] && !nota.procura("DFeReferenciado"))
        falhas << "321-Rejeição: NF-e de devolução de mercadoria não possui documento fiscal referenciado";
    if (textoDe(ide["tpEmis"]) != codigo(teNormal) && (textoDe(ide["dhCont"]).isEmpty() || textoDe(ide["xJust"]).size() < 15))
        falhas << "A emissão em contingência exige a data de entrada em contingência e uma justificativa de ao menos 15 caracteres";
}

void confereOItem(ElementoXml item, const QString& regime, QStringList& falhas) {
    const QString qual = " [nItem:" + item.atributo("nItem") + "]";
    const ElementoXml icms = item["imposto"]["ICMS"].primeiroFilho();
    static const QStringList monofasicos{"02", "15", "53", "61"};
    if (regime == codigo(crtSimplesNacional) && icms["CST"] && !monofasicos.contains(textoDe(icms["CST"])))
        falhas << "590-Rejeição: Informado CST para emissor do Simples Nacional" + qual;
    if (regime == codigo(crtRegimeNormal) && icms["CSOSN"])
        falhas << "591-Rejeição: Informado CSOSN para emissor que não é do Simples Nacional" + qual;
    for (const auto& [numero, campo] : {std::pair("611", "cEAN"), std::pair("612", "cEANTrib")})
        if (const QString gtin = textoDe(item["prod"][campo]); gtin != "SEM GTIN" && !gtinValido(gtin))
            falhas << QString("%1-Rejeição: %2 inválido: \"%3\"%4").arg(numero, campo, gtin, qual);
}

void confereOsPagamentos(ElementoXml nota, QStringList& falhas) {
    const auto pagamentos = nota["pag"].filhos("detPag");
    if (pagamentos.empty()) return falhas.append("Nenhuma forma de pagamento foi informada");
    if (textoDe(nota["ide"]["mod"]) != codigo(moNFCe)) return;
    Currency pago;
    for (const ElementoXml pagamento : pagamentos) pago += quantiaDe(pagamento["vPag"]);
    const Currency total = quantiaDe(nota["total"]["ICMSTot"]["vNF"]);
    if (pago < total) falhas << "865-Rejeição: Total dos pagamentos menor que o total da nota";
    if (pago > total && quantiaDe(nota["pag"]["vTroco"]) == 0)
        falhas << "866-Rejeição: Ausência de troco quando o valor dos pagamentos é maior que o total da nota";
}

}  // namespace

QStringList falhasDeRegras(ElementoXml infNFe) {
    QStringList falhas;
    confereAsPartes(infNFe, falhas);
    confereAIdentificacao(infNFe, falhas);
    const QString regime = textoDe(infNFe["emit"]["CRT"]);
    for (const ElementoXml item : infNFe.filhos("det")) confereOItem(item, regime, falhas);
    confereOsPagamentos(infNFe, falhas);
    return falhas;
}
