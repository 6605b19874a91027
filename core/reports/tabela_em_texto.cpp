#include "tabela_em_texto.h"

#include "platform/base/texto.h"

QByteArray tabelaEmTexto(const Tabela& tabela) {
    QString texto;
    for (const Linha& linha : tabela) {
        QStringList valores;
        for (int i = 0; i < linha.tamanho(); ++i) valores << linha.em(i).texto();
        texto += valores.join(u'|').replace("\r\n", " ").replace(u'\r', u' ').replace(u'\n', u' ') + "\r\n";
    }
    return para1252(texto);
}
