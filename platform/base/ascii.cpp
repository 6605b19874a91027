#include "ascii.h"

#include <unicode/translit.h>

#include "texto.h"

namespace {

bool ehAscii(QChar c) { return c.unicode() < 0x80; }
bool soAscii(const QString& texto) { return std::all_of(texto.begin(), texto.end(), ehAscii); }

QString maisProximo(const QString& caractere) {
    // As people use them: the accent for an apostrophe, and "µg" must not become "mg".
    constexpr QStringView deUso = u"´µμ×", lidosComo = u"'uux";
    if (const qsizetype i = deUso.indexOf(caractere); i >= 0) return lidosComo[i];
    const QString simples = transliterado(caractere);
    return soAscii(simples) ? simples : transliterado(semAcentos(simples.normalized(QString::NormalizationForm_KD)));
}

}  // namespace

QString transliterado(const QString& caractere) {
    UErrorCode estado = U_ZERO_ERROR;
    thread_local const std::unique_ptr<icu::Transliterator> paraAscii(
        icu::Transliterator::createInstance("Any-Latin; Latin-ASCII", UTRANS_FORWARD, estado));
    icu::UnicodeString texto(reinterpret_cast<const char16_t*>(caractere.utf16()), int(caractere.size()));
    if (paraAscii) paraAscii->transliterate(texto);
    return QString::fromUtf16(texto.getBuffer(), texto.length());
}

QString emAscii(const QString& texto, QChar semEquivalente) {
    const QString origem = semAcentos(texto);
    if (soAscii(origem)) return origem;
    QString simples = "";
    for (const char32_t codigo : origem.toUcs4()) {
        const QString caractere = QString::fromUcs4(&codigo, 1), proximo = soAscii(caractere) ? caractere : maisProximo(caractere);
        simples += soAscii(proximo) ? proximo : QString(semEquivalente);
    }
    return simples;
}
