#pragma once

#include <QDate>
#include <limits>
#include <vector>

#include "platform/base/numeros.h"
#include "sped_vigencia.h"

// The kinds of field. A field is its value and nothing else: when a record type is first used, one specimen is made while a notebook lies
// open, and each field's constructor enters its place, form and size there. So the order of declaration is the order in the line.
namespace sped {

enum class Forma : quint8 { Texto, Data, Inteiro, Valor, Mascara, Decimal };

struct Campo {
    Forma forma = Forma::Texto;
    int tamanho = 0;
    int casas = 0;   // written
    int escala = 0;  // held
    bool ouVazio = false;
    qptrdiff lugar = 0;
    Vale vale{};
    Vale antes = nunca;  // when it had another size or other decimals
    int medidaAntes = 0;
};

struct Caderno {
    std::vector<Campo> campos;
    const void* inicio = nullptr;
    Vale vale{};

    void anota(const void* valor, Forma forma, int tamanho = 0, int casas = 0, int escala = 0);
    void repete(const void* valor);
};
inline thread_local constinit Caderno* caderno = nullptr;

// The text that the layout gives to one choice of a coded field.
struct Codigo {
    QStringView texto;

    template <size_t N>
    explicit constexpr Codigo(const char16_t (&literal)[N]) : texto(literal, N - 1) {}
    operator QString() const { return QString::fromRawData(texto.data(), texto.size()); }  // costs no allocation
    friend bool operator==(const QString& campo, Codigo codigo) { return QStringView(campo) == codigo.texto; }
};

// With a size it is filled with zeros on the left and cut on the right. A coded field starts with its first choice.
struct Texto : QString {
    Texto() : Texto(0) {}
    explicit Texto(int tamanho) {
        if (caderno) caderno->anota(static_cast<QString*>(this), Forma::Texto, tamanho);
    }
    explicit Texto(Codigo inicial) : Texto() { *this = inicial; }
    template <size_t N>
    explicit Texto(const char16_t (&inicial)[N]) : Texto(Codigo(inicial)) {}

    using QString::operator=;
    Texto& operator=(Codigo codigo) {
        QString::operator=(QString(codigo));
        return *this;
    }
};

struct Data : QDate {
    Data() {
        if (caderno) caderno->anota(static_cast<QDate*>(this), Forma::Data);
    }
    using QDate::operator=;
};

// Given to a number, it makes an empty field.
inline constexpr struct Nada { static constexpr qint64 bruto = std::numeric_limits<qint64>::min(); } nada;

class Inteiro {
public:
    Inteiro() : Inteiro(0) {}
    explicit Inteiro(int tamanho) {
        if (caderno) caderno->anota(&n_, Forma::Inteiro, tamanho);
    }
    Inteiro& operator=(qint64 numero) {
        n_ = numero;
        return *this;
    }
    Inteiro& operator=(Nada) { return *this = Nada::bruto; }
    operator qint64() const { return n_ == Nada::bruto ? 0 : n_; }

private:
    qint64 n_ = 0;
};

// The number rounded to `casas`, as a count of the last of `escala` decimals.
qint64 emEscala(const Decimal& numero, int casas, int escala);

// Fixed point with the decimals of money, or with more where more are written.
template <Forma forma, int tamanho, int casas>
class Numero {
    static constexpr int escala = forma == Forma::Mascara ? 4 : std::max(4, casas);

public:
    Numero() {
        if (caderno) caderno->anota(&n_, forma, tamanho, casas, escala);
    }

    Numero& operator=(Nada) {
        n_ = Nada::bruto;
        return *this;
    }
    Numero& operator=(const Decimal& numero) {
        n_ = emEscala(numero, forma == Forma::Decimal ? casas : escala, escala);
        return *this;
    }
    template <class T>
    requires exato::Quantia<T> || std::integral<T> Numero& operator=(const T& numero) {
        const auto valor = exato::como<Currency>(numero);
        if constexpr (escala == 4) {
            n_ = valor.bruto();
            return *this;
        } else
            return *this = Decimal(valor);
    }
    template <class T>
    Numero& operator+=(const T& parcela) {
        return *this = exata() + parcela;
    }

    qint64 bruto() const { return n_ == Nada::bruto ? 0 : n_; }
    Decimal exata() const { return Decimal(bruto(), escala); }
    Currency quantia() const requires(escala == 4) { return Currency::deBruto(bruto()); }

private:
    qint64 n_ = 0;
};

// Through the file's mask, which gives two decimals; size and decimals count only in a file without a mask.
template <int tamanho, int casas>
using ValorDe = Numero<Forma::Valor, tamanho, casas>;
using Valor = ValorDe<0, 2>;

// Rounded to four decimals like money, then written with these.
template <int casas>
using Masc = Numero<Forma::Mascara, 0, casas>;

template <int casas>
using Dec = Numero<Forma::Decimal, 0, casas>;

// An empty field until it is given a number, be it zero.
template <class T>
struct V : T {
    V() { T::operator=(nada); }
    using T::operator=;
};

// The next two must not inherit constructors: the base's would win and their mark be lost.

// An empty field in place of a zero or of a filling.
template <class T>
struct OuVazio : T {
    explicit OuVazio(std::integral auto... tamanho) : T(tamanho...) {
        if (caderno) caderno->campos.back().ouVazio = true;
    }
    using T::operator=;
};

// A field that had another size (texts, whole numbers) or other decimals in earlier layouts.
template <class T, Vale quando, int medida>
struct Antes : T {
    explicit Antes(std::integral auto... tamanho) : T(tamanho...) {
        if (caderno) {
            caderno->campos.back().antes = quando;
            caderno->campos.back().medidaAntes = medida;
        }
    }
    using T::operator=;
};

// The fields that follow exist only then; at other times the line is shorter.
struct Se {
    explicit Se(const Vale& vale) {
        if (caderno) caderno->vale = vale;
    }
};

// Fields declared above, once more at this place: for a layout with another order.
struct Aqui {
    explicit Aqui(const auto&... campos) {
        if (caderno) (caderno->repete(&campos), ...);
    }
};

}  // namespace sped
