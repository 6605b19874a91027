#pragma once

#include <gmp.h>

#include <QString>
#include <compare>
#include <concepts>
#include <optional>

class Decimal;

// Money and quantities: a count of ten-thousandths. Overflow fails.
class Currency {
public:
    constexpr Currency() = default;
    template <std::integral I>
    constexpr Currency(I inteiro) : n_(qint64(inteiro) * 10000) {}
    Currency(const Decimal& exato);  // the one rounding of a formula: halves to even

    static constexpr Currency deBruto(qint64 decimosDeMilesimo) {
        Currency c;
        c.n_ = decimosDeMilesimo;
        return c;
    }
    static Currency deDouble(double valor);           // only for what the database computes in floating point
    static Currency deTexto(QStringView digitado);    // "1.234,56"; empty is 0; anything else fails
    static Currency deArquivo(QStringView comPonto);  // "1234.56"

    constexpr qint64 bruto() const { return n_; }
    constexpr qint64 inteiro() const { return n_ / 10000; }
    Currency arredonda(int casas) const;  // halves to even
    Currency trunca(int casas) const;
    Currency abs() const { return n_ < 0 ? -*this : *this; }

    QString formata(QStringView mascara = u",#0.00") const;
    QString comPonto(int casas) const;  // "1234.50", for files

    Currency operator-() const;
    Currency& operator+=(Currency outro);
    Currency& operator-=(Currency outro);

private:
    qint64 n_ = 0;
};

// An exact fraction: what a formula runs in until it is assigned to money.
class Decimal {
public:
    Decimal();
    template <std::integral I>
    Decimal(I inteiro) : Decimal(qint64(inteiro), 0) {}
    Decimal(Currency quantia) : Decimal(quantia.bruto(), 4) {}
    Decimal(qint64 escalado, int casas);  // Decimal(1250, 2) is 12,50
    Decimal(const Decimal& outro);
    Decimal(Decimal&& outro) noexcept;
    Decimal& operator=(Decimal outro) noexcept;
    ~Decimal();

    static Decimal deTexto(QStringView digitado);
    static Decimal deArquivo(QStringView comPonto);
    static Decimal deDigitos(const QByteArray& digitos, int casas, bool negativo);  // of any length

    Decimal arredonda(int casas) const;  // halves to even
    Decimal trunca(int casas) const;
    Decimal abs() const;
    std::optional<qint64> escalado(int casas) const;  // rounded; nothing when it does not fit
    int compara(const Decimal& outro) const;

    QString formata(QStringView mascara = u",#0.00") const;
    QString comPonto(int casas) const;

    Decimal operator-() const;
    Decimal& operator+=(const Decimal& outro);
    Decimal& operator-=(const Decimal& outro);
    Decimal& operator*=(const Decimal& outro);
    Decimal& operator/=(const Decimal& outro);  // by zero fails

private:
    mpq_t q_;
};

// 12.50_c, 0.0009_d: constants that never were floating point.
inline Currency operator""_c(const char* digitos) { return Currency::deArquivo(QString::fromLatin1(digitos)); }
inline Decimal operator""_d(const char* digitos) { return Decimal::deArquivo(QString::fromLatin1(digitos)); }

// Formulas mix whole numbers, Currency, Decimal and whatever holds an amount (a money field: `quantia()`).
// Sums of money stay money; everything else is a Decimal. A double does not compile.
namespace exato {
template <class T>
concept Quantia = std::same_as<T, Currency> || requires(const T& t) {
    t.quantia();
};
template <class T>
concept Numero = Quantia<T> || std::same_as<T, Decimal>;
template <class A, class B>
concept Operandos = (Numero<A> && (Numero<B> || std::integral<B>)) || (std::integral<A> && Numero<B>);

template <class A, class B>
using Soma = std::conditional_t<std::same_as<A, Decimal> || std::same_as<B, Decimal>, Decimal, Currency>;

template <class R, class T>
constexpr R como(const T& t) {
    if constexpr (requires { t.quantia(); })
        return R(t.quantia());
    else
        return R(t);
}
}  // namespace exato

template <class A, class B>
requires exato::Operandos<A, B> exato::Soma<A, B>
operator+(const A& a, const B& b) {
    auto r = exato::como<exato::Soma<A, B>>(a);
    return r += exato::como<exato::Soma<A, B>>(b), r;
}
template <class A, class B>
requires exato::Operandos<A, B> exato::Soma<A, B>
operator-(const A& a, const B& b) {
    auto r = exato::como<exato::Soma<A, B>>(a);
    return r -= exato::como<exato::Soma<A, B>>(b), r;
}
template <class A, class B>
requires exato::Operandos<A, B> Decimal operator*(const A& a, const B& b) {
    auto r = exato::como<Decimal>(a);
    r *= exato::como<Decimal>(b);
    return r;
}
template <class A, class B>
requires exato::Operandos<A, B> Decimal operator/(const A& a, const B& b) {
    auto r = exato::como<Decimal>(a);
    r /= exato::como<Decimal>(b);
    return r;
}
template <class A, class B>
requires exato::Operandos<A, B>
constexpr std::strong_ordering operator<=>(const A& a, const B& b) {
    if constexpr (std::same_as<exato::Soma<A, B>, Currency>)
        return exato::como<Currency>(a).bruto() <=> exato::como<Currency>(b).bruto();
    else
        return exato::como<Decimal>(a).compara(exato::como<Decimal>(b)) <=> 0;
}
template <class A, class B>
requires exato::Operandos<A, B>
constexpr bool operator==(const A& a, const B& b) { return (a <=> b) == 0; }

// What a failed comparison prints in a test.
char* toString(Currency quantia);
char* toString(const Decimal& numero);
