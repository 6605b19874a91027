#include "arquivo_da_sefaz.h"

#include <QDir>

#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

ArquivoDaSefaz::ArquivoDaSefaz(const QString& pasta, const QString& tpAmb)
    : pasta_(pasta + (tpAmb == "1" ? "/producao" : "/homologacao")) {}

QString ArquivoDaSefaz::pastaDa(Gaveta gaveta) const {
    return pasta_ + '/' + QStringList{"notas", "eventos", "inutilizacoes", "recibos", "manifestos"}[gaveta];
}

void ArquivoDaSefaz::guarda(Gaveta gaveta, const QString& nome, const QByteArray& xml) const {
    gravaArquivo(caminhoDentroDe(pastaDa(gaveta), soDigitos(nome) + ".xml"), xml);
}

std::optional<DocumentoXml> ArquivoDaSefaz::busca(Gaveta gaveta, const QString& nome) const {
    const QString arquivo = pastaDa(gaveta) + '/' + soDigitos(nome) + ".xml";
    return QFile::exists(arquivo) ? std::optional(DocumentoXml(leArquivo(arquivo))) : std::nullopt;
}

QStringList ArquivoDaSefaz::nomes(Gaveta gaveta, const QString& mascara) const {
    return QDir(pastaDa(gaveta)).entryList({mascara + ".xml"}, QDir::Files, QDir::Name).replaceInStrings(".xml", "");
}

QString ArquivoDaSefaz::proximoNumero(const QString& cUF) const {
    const QString contador = pasta_ + "/contador.txt";
    const qint64 numero = (existeArquivo(contador) ? leArquivo(contador).toLongLong() : 0) + 1;
    gravaArquivo(contador, QByteArray::number(numero));
    return "1" + cUF + comZeros(QDate::currentDate().year() % 100, 2) + comZeros(numero, 10);
}

int ArquivoDaSefaz::situacao(const QString& chave) const {
    const auto nota = busca(Notas, chave);
    if (!nota) return cStatNaoConsta;
    return nomes(Eventos, "110111" + soDigitos(chave) + "??").isEmpty() ? protocoloDe(nota->raiz()["protNFe"]).cStat : 101;
}
