/*
 * Does the arithmetic of money and of exact fractions. Currency is a checked 64-bit count of
 * ten-thousandths, and what would overflow it throws; Decimal is a GMP fraction that loses nothing
 * until it is rounded. Text is first read into digits and a count of places, then goes to money by
 * integers where it fits and through Decimal where it does not. Roundings of fractions all pass
 * through `escala`, and both types share `formatado`.
 */
#include "numeros.h"

#include <QLocale>
#include <cmath>
#include <numeric>

#include "erro.h"
#include "escalas.h"
#include "mascara_numerica.h"

namespace {

// The header writes the same scale as 10000 and as 4 places, so they must change together.
constexpr int casasDaMoeda = 4;

[[noreturn]] void estouro() { throw Erro("Valor fora dos limites permitidos."); }

qint64 queCaiba(std::optional<qint64> n) {
    if (!n) estouro();
    return *n;
}

escalas::Digitos valido(std::optional<escalas::Digitos> lido, QStringView texto) {
    if (!lido) throw Erro(QString("\"%1\" não é um número válido.").arg(texto));
    return std::move(*lido);
}

// Digits too many for a qint64 may still be a small amount, such as 1 followed by twenty decimal
// zeros; those go through an exact Decimal, and only the rounded result has to fit.
Currency moedaDe(const escalas::Digitos& lido) {
    bool coube = false;
    const qint64 n = lido.digitos.toLongLong(&coube);
    if (!coube || lido.casas > escalas::maximoDeCasas) return Decimal::deDigitos(lido.digitos, lido.casas, lido.negativo);
    return Currency::deBruto(queCaiba(escalas::muda(lido.negativo ? -n : n, lido.casas, casasDaMoeda)));
}

// GMP's own functions take a long, which has 32 bits on Windows.
void atribui(mpz_ptr destino, qint64 n) {
    if constexpr (sizeof(long) >= sizeof n) {
        mpz_set_si(destino, long(n));
    } else {
        // Subtracting from an unsigned zero also gives the size of the lowest qint64, which -n
        // could not hold.
        const quint64 modulo = n < 0 ? 0 - quint64(n) : quint64(n);
        mpz_import(destino, 1, 1, sizeof modulo, 0, 0, &modulo);
        if (n < 0) mpz_neg(destino, destino);
    }
}

std::optional<qint64> comoLongo(mpz_srcptr n) {
    // The size in bits ignores the sign, so the lowest qint64, whose size takes 64 bits, counts as
    // not fitting.
    if (mpz_sizeinbase(n, 2) > 63) return {};
    // Must start at zero: mpz_export writes nothing for a zero.
    quint64 modulo = 0;
    mpz_export(&modulo, nullptr, 1, sizeof modulo, 0, 0, n);
    return mpz_sgn(n) < 0 ? -qint64(modulo) : qint64(modulo);
}

struct Inteiro {
    Inteiro() { mpz_init(z); }
    ~Inteiro() { mpz_clear(z); }
    Q_DISABLE_COPY_MOVE(Inteiro)
    mpz_t z;
};

enum class Resto { Descarta, AoPar };

// The fraction times 10^casas as a whole number; the scratch numbers spare an allocation for each rounding.
void escala(mpz_ptr destino, mpq_srcptr fracao, int casas, Resto modo) {
    thread_local Inteiro resto;
    atribui(destino, escalas::potenciaDeDez(casas));
    mpz_mul(destino, destino, mpq_numref(fracao));
    // The quotient is cut toward zero, so Descarta is done here.
    mpz_tdiv_qr(destino, resto.z, destino, mpq_denref(fracao));
    if (modo == Resto::Descarta) return;
    // Twice the remainder against the denominator tells the half without a division: 5/2 at 0
    // places gives 2 and remainder 1, 2 equals 2, a tie, and the even 2 stays; 7/2 gives 3, which
    // is odd, and goes to 4.
    mpz_mul_2exp(resto.z, resto.z, 1);
    const int metade = mpz_cmpabs(resto.z, mpq_denref(fracao));
    // The direction comes from the fraction, because the quotient may be 0 and have no sign: -0.7
    // must become -1.
    if (metade > 0 || (metade == 0 && mpz_odd_p(destino))) (mpq_sgn(fracao) < 0 ? mpz_sub_ui : mpz_add_ui)(destino, destino, 1);
}

// `destino` must not be `fracao` itself: its numerator is the working space, while the fraction is
// still being read.
void reduz(mpq_ptr destino, mpq_srcptr fracao, int casas, Resto modo) {
    escala(mpq_numref(destino), fracao, casas, modo);
    atribui(mpq_denref(destino), escalas::potenciaDeDez(casas));
    mpq_canonicalize(destino);
}

template <class Numero>
QString formatado(const Numero& numero, QStringView texto) {
    const MascaraNumerica mascara(texto, numero < 0 ? -1 : numero > 0);
    const QString digitos = numero.comPonto(mascara.casas());
    // -0.001 at two places becomes "0.00", so it is formatted again as a true zero, with the
    // mask's zero section and no minus sign.
    const bool virouZero = numero < 0 && !digitos.startsWith(u'-');
    return virouZero ? formatado(Numero(), texto) : mascara.aplica(digitos);
}

}  // namespace

Currency::Currency(const Decimal& exato) : n_(queCaiba(exato.escalado(casasDaMoeda))) {}

Currency Currency::deDouble(double valor) {
    if (!std::isfinite(valor)) estouro();
    // The shortest text that gives this double is the number that was meant.
    return deArquivo(QString::number(valor, 'f', QLocale::FloatingPointShortest));
}

Currency Currency::deTexto(QStringView digitado) { return moedaDe(valido(escalas::deTexto(digitado), digitado)); }

Currency Currency::deArquivo(QStringView comPonto) { return moedaDe(valido(escalas::deArquivo(comPonto), comPonto)); }

Currency Currency::arredonda(int casas) const {
    if (casas >= casasDaMoeda) return *this;
    // Going to fewer places cannot overflow, but coming back can, after rounding up; so only the
    // second step is checked. 1.2350 at two places goes from 12350 to 124 and back to 12400.
    return deBruto(queCaiba(escalas::muda(*escalas::muda(n_, casasDaMoeda, casas), casas, casasDaMoeda)));
}

Currency Currency::trunca(int casas) const {
    // The remainder has the sign of the number, so this cuts toward zero: -12399 at two places
    // loses -99 and gives -12300.
    return casas >= casasDaMoeda ? *this : deBruto(n_ - n_ % escalas::potenciaDeDez(casasDaMoeda - casas));
}

QString Currency::formata(QStringView mascara) const { return formatado(*this, mascara); }

QString Currency::comPonto(int casas) const {
    const auto n = escalas::muda(n_, casasDaMoeda, casas);
    // An amount that overflows at the wanted scale is still written, by way of Decimal.
    return n && casas <= escalas::maximoDeCasas ? escalas::comPonto(*n, casas) : Decimal(*this).comPonto(casas);
}

// Through the checked subtraction, as the lowest value has no opposite.
Currency Currency::operator-() const { return Currency() -= *this; }

Currency& Currency::operator+=(Currency outro) {
    qint64 soma = 0;
    if (qAddOverflow(n_, outro.n_, &soma)) estouro();
    n_ = soma;
    return *this;
}

Currency& Currency::operator-=(Currency outro) {
    qint64 diferenca = 0;
    if (qSubOverflow(n_, outro.n_, &diferenca)) estouro();
    n_ = diferenca;
    return *this;
}

Decimal::Decimal() { mpq_init(q_); }

Decimal::Decimal(qint64 escalado, int casas) : Decimal() {
    if (escalado == 0) return;
    const qint64 denominador = escalas::potenciaDeDez(casas);
    // GMP needs fractions in lowest terms. Taking the remainder first keeps the common divisor and
    // the numbers small: for 1250 at 2 places, 50 and 100 share 50, which leaves 25/2.
    const qint64 comum = std::gcd(escalado % denominador, denominador);
    atribui(mpq_numref(q_), escalado / comum);
    atribui(mpq_denref(q_), denominador / comum);
}

Decimal::Decimal(const Decimal& outro) : Decimal() { mpq_set(q_, outro.q_); }

// The other is left as a valid zero, which its destructor can still clear.
Decimal::Decimal(Decimal&& outro) noexcept : Decimal() { mpq_swap(q_, outro.q_); }

Decimal& Decimal::operator=(Decimal outro) noexcept {
    mpq_swap(q_, outro.q_);
    return *this;
}

Decimal::~Decimal() { mpq_clear(q_); }

Decimal Decimal::deDigitos(const QByteArray& digitos, int casas, bool negativo) {
    Decimal numero;
    mpz_set_str(mpq_numref(numero.q_), digitos.constData(), 10);
    mpz_ui_pow_ui(mpq_denref(numero.q_), 10, unsigned(casas));
    mpq_canonicalize(numero.q_);
    if (negativo) mpq_neg(numero.q_, numero.q_);
    return numero;
}

Decimal Decimal::deTexto(QStringView digitado) {
    const auto lido = valido(escalas::deTexto(digitado), digitado);
    return deDigitos(lido.digitos, lido.casas, lido.negativo);
}

Decimal Decimal::deArquivo(QStringView comPonto) {
    const auto lido = valido(escalas::deArquivo(comPonto), comPonto);
    return deDigitos(lido.digitos, lido.casas, lido.negativo);
}

Decimal Decimal::arredonda(int casas) const {
    Decimal resultado;
    reduz(resultado.q_, q_, casas, Resto::AoPar);
    return resultado;
}

Decimal Decimal::trunca(int casas) const {
    Decimal resultado;
    reduz(resultado.q_, q_, casas, Resto::Descarta);
    return resultado;
}

Decimal Decimal::abs() const { return mpq_sgn(q_) < 0 ? -*this : *this; }

std::optional<qint64> Decimal::escalado(int casas) const {
    thread_local Inteiro n;
    escala(n.z, q_, casas, Resto::AoPar);
    return comoLongo(n.z);
}

// mpq_cmp promises only a sign, not -1 or 1.
int Decimal::compara(const Decimal& outro) const { return std::clamp(mpq_cmp(q_, outro.q_), -1, 1); }

QString Decimal::formata(QStringView mascara) const { return formatado(*this, mascara); }

QString Decimal::comPonto(int casas) const {
    if (const auto n = escalado(casas)) return escalas::comPonto(*n, casas);
    Inteiro n;
    escala(n.z, q_, casas, Resto::AoPar);
    // mpz_get_str needs two bytes more than the digits, for the sign and the ending zero.
    QByteArray digitos(qsizetype(mpz_sizeinbase(n.z, 10)) + 2, 0);
    QString texto = QString::fromLatin1(mpz_get_str(digitos.data(), 10, n.z));
    // Numbers of up to 63 bits returned above, so there are at least 19 digits here and one always
    // stands before the point.
    return casas > 0 ? texto.insert(texto.size() - casas, u'.') : texto;
}

Decimal Decimal::operator-() const {
    Decimal oposto;
    mpq_neg(oposto.q_, q_);
    return oposto;
}

Decimal& Decimal::operator+=(const Decimal& outro) {
    mpq_add(q_, q_, outro.q_);
    return *this;
}

Decimal& Decimal::operator-=(const Decimal& outro) {
    mpq_sub(q_, q_, outro.q_);
    return *this;
}

Decimal& Decimal::operator*=(const Decimal& outro) {
    mpq_mul(q_, q_, outro.q_);
    return *this;
}

Decimal& Decimal::operator/=(const Decimal& outro) {
    // Checked before the call, because GMP itself would end the program with an arithmetic trap.
    if (mpq_sgn(outro.q_) == 0) throw Erro("Divisão por zero.");
    mpq_div(q_, q_, outro.q_);
    return *this;
}

// The text is allocated with new[], and whoever receives it must free it with delete[].
char* toString(Currency quantia) { return qstrdup(qPrintable(quantia.comPonto(casasDaMoeda))); }

char* toString(const Decimal& numero) { return qstrdup(qPrintable(numero.comPonto(10))); }
