#include "texto.h"

#include <array>

#include "ascii.h"

namespace {

// Bytes 0x80 to 0x9F; the rest of the code page is Latin-1.
constexpr std::u16string_view especiaisDo1252 = u"€\x81‚ƒ„…†‡ˆ‰Š‹Œ\x8DŽ\x8F\x90‘’“”•–—˜™š›œ\x9DžŸ";
static_assert(especiaisDo1252.size() == 32);

bool cabeNo1252(QChar c) {
    const char16_t codigo = c.unicode();
    return codigo < 0x80 || (codigo >= 0xA0 && codigo <= 0xFF) || (codigo > 0xFF && especiaisDo1252.find(codigo) != especiaisDo1252.npos);
}

QString maisProximoNo1252(const QString& caractere) {
    const QString simples = transliterado(caractere);
    return std::all_of(simples.begin(), simples.end(), cabeNo1252) ? simples : "?";
}

QChar letraBase(QChar c) {
    static const auto latinas = [] {
        std::array<QChar, 0x250> tabela;
        for (char16_t codigo = 0; codigo < tabela.size(); ++codigo) {
            QChar letra = codigo;
            while (letra.decompositionTag() == QChar::Canonical) letra = letra.decomposition().at(0);
            tabela[codigo] = letra == u'º' ? u'o' : letra == u'ª' ? u'a' : letra;
        }
        return tabela;
    }();
    return c.unicode() < latinas.size() ? latinas[c.unicode()] : c;
}

}  // namespace

QString soDigitos(QStringView texto) {
    QString digitos = "";
    for (QChar c : texto)
        if (c >= u'0' && c <= u'9') digitos += c;
    return digitos;
}

QString semAcentos(const QString& texto) {
    if (std::all_of(texto.begin(), texto.end(), [](QChar c) { return c.unicode() < 0x80; })) return texto;
    QString simples = "";
    simples.reserve(texto.size());
    for (QChar c : texto)
        if (!c.isMark()) simples += letraBase(c);
    return simples;
}

int comparaSemAcentos(QStringView a, QStringView b) {
    for (qsizetype i = 0; i < std::min(a.size(), b.size()); ++i) {
        if (a[i] == b[i]) continue;
        const QChar x = letraBase(a[i]).toUpper(), y = letraBase(b[i]).toUpper();
        if (x != y) return x < y ? -1 : 1;
    }
    return a.size() < b.size() ? -1 : a.size() > b.size();
}

QString ajusta1252(const QString& texto) {
    if (std::all_of(texto.begin(), texto.end(), cabeNo1252)) return texto;
    const QString composto = texto.normalized(QString::NormalizationForm_C);
    QString ajustado = "";
    for (qsizetype i = 0; i < composto.size();) {
        const qsizetype unidades = composto[i].isHighSurrogate() && i + 1 < composto.size() && composto[i + 1].isLowSurrogate() ? 2 : 1;
        if (cabeNo1252(composto[i]))
            ajustado += composto[i];
        else if (!composto[i].isMark())
            ajustado += maisProximoNo1252(composto.mid(i, unidades));
        i += unidades;
    }
    return ajustado;
}

QString comMascara(const QString& texto, QStringView mascara) {
    QString simbolos = texto;
    simbolos.removeIf([](QChar c) { return !c.isLetterOrNumber(); });
    const auto ehLugar = [](QChar c) { return c == u'9' || c == u'0' || c == u'#'; };
    if (std::count_if(mascara.begin(), mascara.end(), ehLugar) != simbolos.size()) return texto;
    QString preenchida = "";
    qsizetype proximo = 0;
    for (QChar c : mascara) preenchida += ehLugar(c) ? simbolos.at(proximo++) : c;
    return preenchida;
}

QByteArray para1252(const QString& texto) {
    const QString ajustado = ajusta1252(texto);
    QByteArray bytes(ajustado.size(), Qt::Uninitialized);
    std::transform(ajustado.begin(), ajustado.end(), bytes.begin(),
        [](QChar c) { return char(c.unicode() <= 0xFF ? c.unicode() : 0x80 + especiaisDo1252.find(c.unicode())); });
    return bytes;
}

QString de1252(QByteArrayView bytes) {
    QString texto(bytes.size(), Qt::Uninitialized);
    std::transform(bytes.begin(), bytes.end(), texto.begin(),
        [](uchar byte) { return QChar(byte >= 0x80 && byte < 0xA0 ? especiaisDo1252[byte - 0x80u] : char16_t(byte)); });
    return texto;
}

QString deUtf8Ou1252(QByteArrayView bytes) {
    if (bytes.isEmpty() || !bytes.isValidUtf8()) return de1252(bytes);
    return QString::fromUtf8(bytes.startsWith("\xEF\xBB\xBF") ? bytes.sliced(3) : bytes);
}
