#include "platform/testing/maquina.h"
#include "platform/testing/teste.h"
#include "platform/xml/esquema.h"
#include "sefaz_de_teste.h"
#include "tools/certificadora/certificadora.h"

QString falhasContraOEsquema(const QByteArray& xml, const QString& esquema) {
    return pastaDosEsquemas().isEmpty() ? QString() : EsquemaXml::daPasta(pastaDosEsquemas(), esquema).valida(xml).join('\n');
}

QString falhasDeAssinatura(const SefazDeTeste& sefaz, const QString& arquivo, const QString& elementoAssinado) {
    return erroDe([&] {
        saidaDaMaquina("xmlsec1 --verify --trusted-pem \"$1\" --id-attr:Id \"$2\" \"$3\"",
            {nomeNaMaquina(Certificadora(sefaz.pasta()).raiz()), elementoAssinado, nomeNaMaquina(arquivo)});
    });
}
