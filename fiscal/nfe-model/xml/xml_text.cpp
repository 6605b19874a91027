/*
 * Turns texts and times into the form the tax documents take, and reads numbers, dates and times
 * back from tag content. Amounts and decimals go through escaladoDoXml, which yields a scaled
 * integer or nothing; dates and times are peeled off the front of a view by successive calls of
 * tiraNumero. The public readers turn what they cannot read into zero or an unset value, so a
 * caller cannot tell a bad field from an empty one.
 */
#include "xml_text.h"

#include <algorithm>
#include <limits>

#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "platform/base/ascii.h"
#include "platform/base/datas.h"

namespace {

bool ehDigito(char letra) { return letra >= '0' && letra <= '9'; }
bool soTemDigitos(std::string_view texto) { return std::all_of(texto.begin(), texto.end(), ehDigito); }
// Copies nothing, so the view is good only as long as the bytes behind it.
std::string_view vista(QByteArrayView texto) { return {texto.data(), size_t(texto.size())}; }

// The decimal in units of its last place, rounded half to even; nothing when it is no number or does not fit.
std::optional<qint64> escaladoDoXml(std::string_view texto, int casas) {
    const bool negativo = texto.starts_with('-');
    if (negativo || texto.starts_with('+')) texto.remove_prefix(1);
    // The last separator of either kind is the decimal one, and earlier ones are skipped:
    // "1.234,56" with four places gives 12345600, while "1,234" is read as 1.234. Without a
    // separator the whole text is the integer part.
    const size_t ponto = std::min(texto.find_last_of(".,"), texto.size());
    const std::string_view fracao = texto.substr(std::min(ponto + 1, texto.size()));
    if (!soTemDigitos(fracao)) return {};

    qint64 numero = 0;
    const auto acrescenta = [&numero](char digito) {
        // Stopping at a tenth of the maximum leaves room for any next digit and for the rounding
        // step below.
        if (!ehDigito(digito) || numero >= std::numeric_limits<qint64>::max() / 10) return false;
        numero = numero * 10 + (digito - '0');
        return true;
    };
    for (const char letra : texto.substr(0, ponto))
        if (letra != '.' && letra != ',' && !acrescenta(letra)) return {};
    // Missing decimals count as zeros: "1.5" with four places gives 15000.
    for (size_t casa = 0; casa < size_t(casas); ++casa)
        if (!acrescenta(casa < fracao.size() ? fracao[casa] : '0')) return {};

    if (fracao.size() > size_t(casas)) {
        const bool temMais = fracao.find_first_not_of('0', casas + 1) != fracao.npos;
        // An exact half goes to the even neighbour: with two places 0.125 gives 12 and 0.135 gives
        // 14, but 0.1251 gives 13 because something follows the 5.
        if (fracao[casas] > '5' || (fracao[casas] == '5' && (temMais || numero % 2))) ++numero;
    }
    return negativo ? -numero : numero;
}

// Takes up to so many digits from the front, and one separator behind them; -1 when there is no digit.
int tiraNumero(std::string_view& texto, size_t digitos, std::string_view separadores) {
    // Starting at -1 tells a missing number from a written zero.
    int numero = -1;
    for (; digitos && !texto.empty() && ehDigito(texto.front()); --digitos, texto.remove_prefix(1))
        numero = std::max(numero, 0) * 10 + (texto.front() - '0');
    // The separator is optional, so "20250131" is split by the digit counts alone.
    if (!texto.empty() && separadores.find(texto.front()) != separadores.npos) texto.remove_prefix(1);
    return numero;
}

QString emLatin1(const QString& texto) {
    QString simples;
    // The composed form joins a letter with its loose accent into one character, which can then
    // fit Latin-1 and keep the accent.
    for (const QChar letra : texto.normalized(QString::NormalizationForm_C)) simples += letra.unicode() <= 0xFF ? letra : emAscii(letra);
    return simples;
}

}  // namespace

QString FiltrarTextoXML(const QString& texto, const TFiscXmlWriterOptions& opcoes) {
    QString origem = opcoes.RetirarAcentos ? emAscii(texto.trimmed()) : emLatin1(texto.trimmed());
    // Done first, or a single line end would give two QuebraLinha.
    origem.replace("\r\n", "\n");
    QString filtrado;
    filtrado.reserve(origem.size());
    bool depoisDeBranco = false;
    for (const QChar letra : std::as_const(origem)) {
        const char16_t numero = letra.unicode();
        // 0xA0, the blank that does not break, is left out and so becomes an ordinary one.
        const bool visivel = (numero > ' ' && numero < 0x7F) || (!opcoes.RetirarAcentos && numero > 0xA0 && numero <= 0xFF);
        const bool quebra = numero == '\n' || numero == '\r';
        if (visivel)
            filtrado += letra;
        else if (quebra)
            filtrado += opcoes.QuebraLinha;
        else if (!depoisDeBranco || !opcoes.RetirarEspacos)
            filtrado += u' ';
        // A line break ends a run of blanks, so "a", blank, break, blank, "b" becomes "a ; b" with
        // the default options.
        depoisDeBranco = !visivel && !quebra;
    }
    // Trimmed once more, since control characters at either end have turned into blanks.
    return filtrado.trimmed();
}

QString dataHoraDoEstado(const QDateTime& momento, int cUF) { return dataHoraComFuso(momento, 60 * horasUtcDoEstado(CUFtoUF(cUF))); }

QString dataHoraComFuso(const QDateTime& momento, int minutosDoFuso) {
    const QDate dia = momento.date();
    const QTime hora = momento.time();
    if (!dia.isValid()) return {};
    // The sign is taken apart from the hours, because an offset of -30 minutes has 0 whole hours
    // and would lose it.
    return QString::asprintf("%04d-%02d-%02dT%02d:%02d:%02d%c%02d:%02d", dia.year(), dia.month(), dia.day(), hora.hour(), hora.minute(),
        hora.second(), minutosDoFuso < 0 ? '-' : '+', std::abs(minutosDoFuso) / 60, std::abs(minutosDoFuso) % 60);
}

qint64 inteiroDoXml(QByteArrayView conteudo) {
    qint64 numero = 0;
    for (const char letra : conteudo) {
        // Signs and separators are passed over, so "-12" gives 12 and the result is never
        // negative.
        if (!ehDigito(letra)) continue;
        if (numero >= std::numeric_limits<qint64>::max() / 10) return 0;
        numero = numero * 10 + (letra - '0');
    }
    return numero;
}

Currency quantiaDoXml(QByteArrayView conteudo) { return Currency::deBruto(escaladoDoXml(vista(conteudo), 4).value_or(0)); }

Decimal decimalDoXml(QByteArrayView conteudo) {
    const std::string_view texto = vista(conteudo);
    // Ten decimals are tried first, and that is enough whenever the scaled number fits.
    if (const auto numero = escaladoDoXml(texto, 10)) return Decimal(*numero, 10);

    // Eleven whole digits with ten decimals are allowed, and exceed 64 bits.
    const size_t ponto = std::min(texto.find_last_of(".,"), texto.size());
    // The added point marks the end of the integer part, so that a thousands separator inside it
    // is not taken for the decimal one.
    const auto inteiro = escaladoDoXml(std::string(texto.substr(0, ponto)) + '.', 0);
    const auto fracao = escaladoDoXml(texto.substr(ponto), 10);
    if (!inteiro || !fracao) return {};
    // The fraction was cut off without its sign and borrows that of the whole part:
    // "-12345678901.5" is -12345678901 plus -0.5. A readable number with a whole part of 0 has
    // already fitted above.
    return Decimal(*inteiro, 0) + Decimal(*inteiro < 0 ? -*fracao : *fracao, 10);
}

QDate dataDoXml(QByteArrayView conteudo) {
    std::string_view texto = vista(conteudo);
    const int ano = tiraNumero(texto, 4, "-/.");
    const int mes = tiraNumero(texto, 2, "-/.");
    // What follows the day is ignored, which lets dataHoraDoXml pass its whole text here.
    const int dia = texto.empty() ? 1 : tiraNumero(texto, 2, "");
    return ano > 0 ? QDate(ano, mes, dia) : QDate();
}

QTime horaDoXml(QByteArrayView conteudo) {
    std::string_view texto = vista(conteudo);
    const int hora = tiraNumero(texto, 2, ":");
    const int minuto = tiraNumero(texto, 2, ":");
    // Missing seconds count as 0, so "10:20" is a time; a missing hour or minute stays -1 and
    // makes it invalid.
    return QTime(hora, minuto, std::max(tiraNumero(texto, 2, ""), 0));
}

QDateTime dataHoraDoXml(QByteArrayView conteudo) {
    const QDate dia = dataDoXml(conteudo);
    if (!dia.isValid()) return {};
    const size_t separador = vista(conteudo).find_first_of("T ");
    const QTime hora = separador == std::string_view::npos ? QTime() : horaDoXml(conteudo.sliced(separador + 1));
    // A date with no readable time is kept, at midnight.
    return QDateTime(dia, hora.isValid() ? hora : QTime(0, 0));
}
