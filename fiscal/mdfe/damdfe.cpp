/*
 * Turns the stored text of an authorised manifest into a report ready to print. The XML is parsed,
 * the manifest and its protocol are located, and one row of named, already formatted values is
 * filled for the landscape or portrait layout. The values come from the XML alone, so a reprint
 * needs no Manifesto object.
 */
#include "damdfe.h"

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/xml/xml_text.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace {

QString enderecoDe(ElementoXml endereco) {
    const auto campo = [&](const char* nome) { return textoDe(endereco[nome]); };
    // The postcode is added only when the element exists, so an address without one does not end
    // in an empty label.
    const QString cep = endereco["CEP"] ? " - CEP " + comMascara(campo("CEP"), u"99999-999") : QString();
    return QString("%1, %2 - %3\n%4 - %5").arg(campo("xLgr"), campo("nro"), campo("xBairro"), campo("xMun"), campo("UF")) + cep;
}

}  // namespace

Relatorio damdfe(const QByteArray& xml, bool paisagem) {
    const DocumentoXml documento(xml);
    const ElementoXml inf = documento.raiz()["MDFe"]["infMDFe"], protocolo = documento.raiz()["protMDFe"]["infProt"];
    // A manifest stored before its authorisation has MDFe as its root and no protMDFe, so it is
    // refused here.
    if (!inf || !protocolo) throw Erro("O arquivo não é o de um manifesto autorizado.");
    // Searches below infMDFe at whatever depth. xNome occurs under both issuer and driver, so it
    // goes by explicit path instead.
    const auto campo = [&](const char* nome) { return textoDe(inf.procura(nome)); };
    const auto momento = [](ElementoXml elemento) { return momentoDe(elemento).toString("dd/MM/yyyy HH:mm:ss"); };
    const QString chave = soDigitos(inf.atributo("Id"));
    const ElementoXml condutor = inf.procura("condutor");

    Linha dados{{"CHAVE", chave}, {"CHAVE_EM_GRUPOS", FormatarChaveAcesso(chave)},
        {"QRCODE", textoDe(documento.raiz().procura("qrCodMDFe"))},
        {"PROTOCOLO", textoDe(protocolo["nProt"]) + " - " + momento(protocolo["dhRecbto"])}, {"EMITENTE", textoDe(inf["emit"]["xNome"])},
        {"CNPJ", formataCpfCnpj(cnpjOuCpfDe(inf["emit"]))}, {"ENDERECO", enderecoDe(inf["emit"]["enderEmit"])},
        {"NUMERO", FormatarNumeroDocumentoFiscal(campo("nMDF"))}, {"EMISSAO", momento(inf["ide"]["dhEmi"])},
        {"PESO", quantiaDoXml(campo("qCarga").toLatin1())}, {"VALOR", quantiaDoXml(campo("vCarga").toLatin1())},
        {"CONDUTOR", textoDe(condutor["xNome"])}, {"CPF", formataCpfCnpj(textoDe(condutor["CPF"]))},
        {"NOTA", FormatarChaveAcesso(campo("chNFe"))}};
    for (const char* nome :
        {"tpAmb", "IE", "serie", "UFIni", "UFFim", "xMunCarrega", "xMunDescarga", "qNFe", "cUnid", "placa", "RNTRC", "CIOT", "infCpl"})
        dados.poe(nome, campo(nome));

    Relatorio relatorio(paisagem ? "Report\\DAMDFe_Paisagem.fr3" : "Report\\DAMDFe_Retrato.fr3");
    relatorio.registro("MDFE", dados);
    return relatorio;
}
