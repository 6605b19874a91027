#pragma once

#include <QStringList>

#include "xml.h"

struct _xmlSchema;

// A compiled XML schema.
class EsquemaXml {
public:
    explicit EsquemaXml(const QString& arquivo);
    // The file of that name, in any letter case, in the folder or below it. "Schema não encontrado: ..." when there is none.
    static EsquemaXml daPasta(const QString& pasta, const QString& nome);
    static QString procura(const QString& pasta, const QString& nome);  // empty when there is none

    // One Portuguese line for each fault: path of the tag, value, what is wrong. None when the document is valid.
    QStringList valida(const DocumentoXml& documento) const;
    QStringList valida(QByteArrayView texto) const { return valida(DocumentoXml(texto)); }

private:
    std::shared_ptr<_xmlSchema> esquema_;
};
