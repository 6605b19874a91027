#include <QProcess>

#include "platform/testing/teste.h"
#include "platform/xml/esquema.h"
#include "sefaz_de_teste.h"
#include "tools/certificadora/certificadora.h"

QString falhasContraOEsquema(const QByteArray& xml, const QString& esquema) {
    return pastaDosEsquemas().isEmpty() ? QString() : EsquemaXml::daPasta(pastaDosEsquemas(), esquema).valida(xml).join('\n');
}

QString falhasDeAssinatura(const SefazDeTeste& sefaz, const QString& arquivo, const QString& elementoAssinado) {
    QProcess xmlsec;
    xmlsec.start("xmlsec1", {"--verify", "--trusted-pem", Certificadora(sefaz.pasta()).raiz(), "--id-attr:Id", elementoAssinado, arquivo});
    if (!xmlsec.waitForFinished(-1)) return "xmlsec1: " + xmlsec.errorString();
    return xmlsec.exitStatus() == QProcess::NormalExit && xmlsec.exitCode() == 0 ? QString() : "xmlsec1: " + xmlsec.readAllStandardError();
}
