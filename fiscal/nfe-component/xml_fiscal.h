#pragma once

#include <QDateTime>

#include "fiscal/nfe-model/document/nfe_document.h"
#include "platform/xml/xml.h"

// What the documents, requests and answers of the authority have in common.

QByteArray documentoFiscal(QByteArrayView raiz, const QString& versao, QByteArrayView conteudo);  // root with name space and version
QByteArray campoCnpjOuCpf(const QString& documento);
inline QByteArray campoXml(QByteArrayView nome, int numero) { return campoXml(nome, QString::number(numero)); }

inline QString textoDe(ElementoXml elemento) { return elemento.texto().trimmed(); }
inline int inteiroDe(ElementoXml elemento) { return textoDe(elemento).toInt(); }
inline QString cnpjOuCpfDe(ElementoXml grupo) { return textoDe(grupo["CNPJ"] ? grupo["CNPJ"] : grupo["CPF"]); }
QDateTime momentoDe(ElementoXml elemento);
TProcNFe protocoloDe(ElementoXml protNFe);

QByteArray leArquivoFiscal(const QString& arquivo);  // fails when it is missing or too large to be one
