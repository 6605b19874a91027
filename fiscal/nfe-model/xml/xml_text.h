#pragma once

// How texts, numbers and times look in the documents of the tax authority.

#include <QDateTime>
#include <QString>

#include "platform/base/numeros.h"

inline constexpr char namespaceNFe[] = "http://www.portalfiscal.inf.br/nfe";

struct TFiscXmlWriterOptions {
    bool RetirarEspacos = true;
    bool RetirarAcentos = true;
    QString QuebraLinha = QStringLiteral(";");
    QString FormatoAlerta = QStringLiteral("TAG:%TAGNIVEL% ID:%ID%/%TAG%(%DESCRICAO%) - %MSG%.");
    bool IdentarXML = false;  // kept with the settings; the authority takes no indented document
    bool SomenteValidar = false;
    bool SuprimirDecimais = false;
    char DecimalChar = '.';
    QByteArray PrefixoPadrao;
};

// Only characters that the schemas take, on one line, trimmed: any other becomes its nearest plain text, or a blank. Nothing is escaped.
QString FiltrarTextoXML(const QString& texto, const TFiscXmlWriterOptions& opcoes = {});

// "2025-01-31T10:20:30-03:00": the time as it is held, with the zone of a state or with a given one.
QString dataHoraDoEstado(const QDateTime& momento, int cUF);
QString dataHoraComFuso(const QDateTime& momento, int minutosDoFuso);

// Tolerant reading of the content of a tag: what cannot be read is 0 or no date.
qint64 inteiroDoXml(QByteArrayView conteudo);  // of its digits alone
Currency quantiaDoXml(QByteArrayView conteudo);
Decimal decimalDoXml(QByteArrayView conteudo);
QDate dataDoXml(QByteArrayView conteudo);  // a month alone is its first day
QTime horaDoXml(QByteArrayView conteudo);
QDateTime dataHoraDoXml(QByteArrayView conteudo);  // as written: the zone is not applied
