/*
 * Cuts a number mask into the text before the digits, the whole places, the count of decimals and
 * the text after, then fills it with a number written with a point. The sign chooses the section
 * at construction; the caller rounds to `casas()` before `aplica`, which only cuts and copies
 * characters. The parts are views, so the mask's text must outlive the object.
 */
#include "mascara_numerica.h"

namespace {
bool ehLugarDeDigito(QChar c) { return c == u'0' || c == u'#'; }
}  // namespace

MascaraNumerica::MascaraNumerica(QStringView mascara, int sinal) {
    if (mascara.contains(u';')) {
        const auto secoes = mascara.split(u';');
        // A missing or empty section falls back to the first, and then `aplica` writes the minus
        // itself: -5 under "0.00;" gives "-5,00". A section of its own brings its own sign.
        const QStringView propria = secoes.value(sinal < 0 ? 1 : sinal == 0 ? 2 : 0);
        poeSinal_ = propria.isEmpty();
        mascara = propria.isEmpty() ? secoes[0] : propria;
    }
    if (mascara.isEmpty()) mascara = u"0.##########";

    qsizetype inicio = std::find_if(mascara.begin(), mascara.end(), ehLugarDeDigito) - mascara.begin();
    const qsizetype fim = mascara.rend() - std::find_if(mascara.rbegin(), mascara.rend(), ehLugarDeDigito);
    if (fim == 0) {
        antes_ = mascara;
        return;
    }
    while (inicio > 0 && (mascara[inicio - 1] == u',' || mascara[inicio - 1] == u'.')) --inicio;
    antes_ = mascara.first(inicio);
    depois_ = mascara.sliced(fim);
    inteiros_ = mascara.sliced(inicio, fim - inicio);
    if (const qsizetype ponto = inteiros_.indexOf(u'.'); ponto >= 0) {
        for (QChar c : inteiros_.sliced(ponto + 1)) {
            if (ehLugarDeDigito(c)) ++casas_;
            // Places up to the last 0 stay even as zeros: "0.0#" has two places, one of them
            // fixed, so 1.50 becomes "1,5".
            if (c == u'0') casasFixas_ = casas_;
        }
        inteiros_.truncate(ponto);
    }
}

QString MascaraNumerica::parteInteira(QStringView digitos) const {
    if (digitos == u"0") digitos = {};
    const bool milhares = inteiros_.contains(u',');
    const qsizetype primeiroZero = inteiros_.indexOf(u'0');
    QString invertido;
    qsizetype escritos = 0;
    const auto escreve = [&] {
        if (milhares && escritos > 0 && escritos % 3 == 0) invertido += u'.';
        ++escritos;
        invertido += escritos <= digitos.size() ? digitos[digitos.size() - escritos] : QChar(u'0');
    };
    // From the right, since thousands count from the units: ",#0" with 1234 writes 4 and 3, the
    // loop below adds 2, a point and 1, and the reversal gives "1.234".
    for (qsizetype i = inteiros_.size() - 1; i >= 0; --i) {
        if (!ehLugarDeDigito(inteiros_[i])) {
            if (inteiros_[i] != u',') invertido += inteiros_[i];
        } else if (escritos < digitos.size() || (primeiroZero >= 0 && i >= primeiroZero)) {
            escreve();
        }
    }
    while (escritos < digitos.size()) escreve();
    std::reverse(invertido.begin(), invertido.end());
    return invertido;
}

QString MascaraNumerica::aplica(QStringView comPonto) const {
    if (inteiros_.isEmpty() && casas_ == 0) return antes_.toString();
    const bool negativo = comPonto.startsWith(u'-');
    if (negativo) comPonto = comPonto.sliced(1);
    QStringView decimais = comPonto.last(casas_);
    while (decimais.size() > casasFixas_ && decimais.endsWith(u'0')) decimais.chop(1);

    QString texto = negativo && poeSinal_ ? "-" : "";
    texto.append(antes_).append(parteInteira(comPonto.chopped(casas_ > 0 ? casas_ + 1 : 0)));
    if (!decimais.isEmpty()) texto.append(u',').append(decimais);
    return texto.append(depois_);
}
