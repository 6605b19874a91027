#include "xml_fiscal.h"

#include <QFileInfo>

#include "fiscal/nfe-model/xml/xml_text.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

QByteArray documentoFiscal(QByteArrayView raiz, const QString& versao, QByteArrayView conteudo) {
    return grupoXml(raiz, conteudo, atributoXml("xmlns", QString(namespaceNFe)) + atributoXml("versao", versao));
}

QByteArray campoCnpjOuCpf(const QString& documento) {
    const QString digitos = soDigitos(documento);
    return campoXml(digitos.size() == 11 ? "CPF" : "CNPJ", digitos);
}

QDateTime momentoDe(ElementoXml elemento) { return dataHoraDoXml(textoDe(elemento).toLatin1()); }

TProcNFe protocoloDe(ElementoXml protNFe) {
    const ElementoXml inf = protNFe["infProt"];
    return {.tpAmb = doCodigo<TFiscTipoAmbiente>(textoDe(inf["tpAmb"])),
        .verAplic = textoDe(inf["verAplic"]),
        .chNFe = textoDe(inf["chNFe"]),
        .dhRecbto = momentoDe(inf["dhRecbto"]),
        .nProt = textoDe(inf["nProt"]),
        .digVal = textoDe(inf["digVal"]),
        .cStat = inteiroDe(inf["cStat"]),
        .xMotivo = textoDe(inf["xMotivo"]),
        .cMsg = inteiroDe(inf["cMsg"]),
        .xMsg = textoDe(inf["xMsg"])};
}

QByteArray leArquivoFiscal(const QString& arquivo) {
    constexpr qint64 maior = 10 * 1024 * 1024;
    if (!existeArquivo(arquivo)) throw Erro("Arquivo não encontrado: " + arquivo);
    if (QFileInfo(caminho(arquivo)).size() > maior) throw Erro("O arquivo tem mais de 10 MB e não é um documento fiscal: " + arquivo);
    return leArquivo(arquivo);
}
