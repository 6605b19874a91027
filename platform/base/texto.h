#pragma once

#include <QString>

QString soDigitos(QStringView texto);
QString semAcentos(const QString& texto);
QString ajusta1252(const QString& texto);             // only what the code page lacks becomes its nearest plain letters, or "?"
int comparaSemAcentos(QStringView a, QStringView b);  // blind to case too; -1, 0 or 1

// Filled up to a width, never cut.
inline QString enchePelaEsquerda(const QString& texto, int largura, QChar enchimento = u' ') {
    return texto.rightJustified(largura, enchimento);
}
inline QString enchePelaDireita(const QString& texto, int largura, QChar enchimento = u' ') {
    return texto.leftJustified(largura, enchimento);
}
inline QString comZeros(qint64 numero, int largura) { return enchePelaEsquerda(QString::number(numero), largura, u'0'); }

// A mask such as "99.999.999/9999-99" filled with the letters and digits of the text; a text that does not fill it stays as it is.
QString comMascara(const QString& texto, QStringView mascara);

QByteArray para1252(const QString& texto);
QString de1252(QByteArrayView bytes);
QString deUtf8Ou1252(QByteArrayView bytes);
