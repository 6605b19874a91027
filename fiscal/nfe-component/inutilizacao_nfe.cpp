/*
 * Builds the request to void a range of invoice numbers and reads its answer into the same object.
 * xmlDoPedido uses the request's fields, leResposta fills those of the answer, and LerXML restores
 * both from a stored file.
 */
#include "inutilizacao_nfe.h"

#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "xml_fiscal.h"

// The widths 2+2+14+2+3+9+9 make the 41 digits: series 1 is "001" and number 5 is "000000005",
// while the request's own elements carry them unpadded.
QString TInutNFe::ID() const {
    return comZeros(cUF, 2) + comZeros(ano, 2) + enchePelaEsquerda(CNPJ, 14, u'0') + comZeros(Modelo, 2) + comZeros(Serie, 3) +
           comZeros(nNFIni, 9) + comZeros(nNFFin, 9);
}

QByteArray TInutNFe::xmlDoPedido() const {
    const QByteArray campos = campoXml("tpAmb", codigo(tpAmb)) + campoXml("xServ", u"INUTILIZAR") + campoXml("cUF", cUF) +
                              campoXml("ano", comZeros(ano, 2)) + campoXml("CNPJ", CNPJ) + campoXml("mod", Modelo) +
                              campoXml("serie", Serie) + campoXml("nNFIni", nNFIni) + campoXml("nNFFin", nNFFin) + campoXml("xJust", xJust);
    return documentoFiscal("inutNFe", "4.00", grupoXml("infInut", campos, atributoXml("Id", QString("ID" + ID()))));
}

void TInutNFe::leResposta(ElementoXml retInutNFe) {
    const ElementoXml inf = retInutNFe["infInut"];
    cStat = inteiroDe(inf["cStat"]);
    xMotivo = textoDe(inf["xMotivo"]);
    nProt = textoDe(inf["nProt"]);
    dhRecbto = momentoDe(inf["dhRecbto"]);
}

bool TInutNFe::LerXML(const QString& arquivo) {
    const DocumentoXml documento(leArquivoFiscal(arquivo));
    const ElementoXml inf = documento.raiz().procura("infInut");
    if (!inf) throw Erro("O arquivo não contém uma inutilização: " + arquivo);
    *this = {.tpAmb = doCodigo<TFiscTipoAmbiente>(textoDe(inf["tpAmb"])),
        .cUF = inteiroDe(inf["cUF"]),
        .ano = inteiroDe(inf["ano"]),
        .CNPJ = textoDe(inf["CNPJ"]),
        .Modelo = inteiroDe(inf["mod"]),
        .Serie = inteiroDe(inf["serie"]),
        .nNFIni = inteiroDe(inf["nNFIni"]),
        .nNFFin = inteiroDe(inf["nNFFin"]),
        .xJust = textoDe(inf["xJust"])};
    // Must follow the assignment, which resets the fields of the answer too.
    leResposta(documento.raiz().procura("retInutNFe"));
    return true;
}

QDate diaDaInutilizacao(const QString& arquivo) {
    constexpr QByteArrayView campo = "dhRecbto>";
    const QByteArray texto = leArquivo(arquivo);
    // Searched as plain text, without parsing the file; the ten characters after the tag are the
    // date in the form yyyy-MM-dd.
    const qsizetype lugar = texto.indexOf(campo);
    return lugar < 0 ? QDate() : QDate::fromString(QString::fromLatin1(texto.mid(lugar + campo.size(), 10)), Qt::ISODate);
}
