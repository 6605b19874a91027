#include "texto.h"

QString soDigitos(QStringView texto) {
    QString digitos = "";
    for (QChar c : texto)
        if (c >= u'0' && c <= u'9') digitos += c;
    return digitos;
}
