#include "vcard.h"

namespace {

constexpr qsizetype maiorLinha = 75;

QByteArray escapado(QString valor) {
    valor.replace("\r\n", "\n").replace(u'\r', u'\n');
    valor.replace(u'\\', "\\\\").replace(u';', "\\;").replace(u',', "\\,").replace(u'\n', "\\n");
    for (QChar& letra : valor)
        if (letra.category() == QChar::Other_Control) letra = u' ';
    return valor.toUtf8();
}

bool continuaCaractere(char byte) { return (uchar(byte) & 0xC0) == 0x80; }

QByteArray dobrada(QByteArrayView linha) {
    QByteArray saida;
    // The blank that begins a further line counts in its length.
    for (qsizetype cabe = maiorLinha; linha.size() > cabe; cabe = maiorLinha - 1) {
        while (continuaCaractere(linha[cabe])) --cabe;
        saida.append(linha.first(cabe)).append("\r\n ");
        linha = linha.sliced(cabe);
    }
    return saida.append(linha).append("\r\n");
}

}  // namespace

void VCard::poePartes(const char* propriedade, const QStringList& partes) {
    QByteArrayList escapadas;
    for (const QString& parte : partes) escapadas << escapado(parte);
    linhas_ += dobrada(QByteArray(propriedade) + ':' + escapadas.join(';'));
}

QByteArray VCard::bytes() const { return "BEGIN:VCARD\r\nVERSION:3.0\r\n" + linhas_ + "END:VCARD\r\n"; }
