#pragma once

#include <QStringList>
#include <optional>

#include "platform/xml/xml.h"

// What the stand-in remembers of one environment: a file for each invoice, event, voided range, receipt and manifest.
class ArquivoDaSefaz {
public:
    enum Gaveta { Notas, Eventos, Inutilizacoes, Recibos, Manifestos };

    ArquivoDaSefaz(const QString& pasta, const QString& tpAmb);

    void guarda(Gaveta gaveta, const QString& nome, const QByteArray& xml) const;
    std::optional<DocumentoXml> busca(Gaveta gaveta, const QString& nome) const;
    QStringList nomes(Gaveta gaveta, const QString& mascara = "*") const;
    QString proximoNumero(const QString& cUF) const;  // of a protocol or a receipt: 15 digits

    int situacao(const QString& chave) const;  // as a consultation gives it

private:
    QString pastaDa(Gaveta gaveta) const;
    QString pasta_;
};
