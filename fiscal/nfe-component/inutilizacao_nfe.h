#pragma once

#include <QDateTime>

#include "fiscal/nfe-model/codes/header_codes.h"
#include "platform/xml/xml.h"

// The voiding of a range of numbers: what was asked and, from `cStat` on, what was answered.
struct TInutNFe {
    TFiscTipoAmbiente tpAmb = taHomologacao;
    int cUF = 0, ano = 0;  // the year with two digits
    QString CNPJ{};
    int Modelo = 55, Serie = 0, nNFIni = 0, nNFFin = 0;
    QString xJust{};

    int cStat = 0;
    QString xMotivo{}, nProt{};
    QDateTime dhRecbto{};

    QString ID() const;  // 41 digits, with which its files are named
    QByteArray xmlDoPedido() const;
    void leResposta(ElementoXml retInutNFe);
    bool LerXML(const QString& arquivo);  // a stored "-procInutNFe.xml"
};

QDate diaDaInutilizacao(const QString& arquivo);  // that of the answer in such a file; none in a damaged one
