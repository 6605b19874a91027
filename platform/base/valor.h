#pragma once

#include <QByteArrayList>
#include <QDateTime>
#include <QString>
#include <vector>

#include "numeros.h"

// One cell: of a query's result, of a statement's parameter, of a field on the screen.
class Valor {
public:
    enum Tipo : quint8 { Nulo, Numero, Texto, Data, Hora, DataHora, Bytes };

    Valor() = default;
    template <std::integral I>
    Valor(I inteiro) : n_(qint64(inteiro)), tipo_(Numero) {}
    Valor(Currency quantia) : n_(quantia.bruto()), tipo_(Numero), casas_(4) {}
    Valor(const Decimal& numero);  // keeps up to ten decimals
    Valor(const QString& texto);   // a null QString is NULL, an empty one an empty text
    Valor(const char* texto);
    Valor(QDate data);  // an invalid date, time or moment is NULL
    Valor(QTime hora);
    Valor(const QDateTime& momento);
    static Valor escalado(qint64 n, int casas);
    static Valor deBytes(const QByteArray& bytes);
    static Valor deDataEHora(QDate data, QTime hora);  // a moment without the cost of a QDateTime

    Tipo tipo() const { return tipo_; }
    bool nulo() const { return tipo_ == Nulo; }
    bool vazio() const;  // NULL, or a text of blanks
    qint64 bruto() const { return n_; }
    int casas() const { return casas_; }

    // NULL reads as empty, 0 or no date. A text is read as it would be typed, and fails when it is no number or date.
    QString texto() const;  // as a screen shows it: decimal comma, no trailing zeros, dd/mm/yyyy
    int inteiro() const;
    qint64 longo() const;
    Currency moeda() const;
    Decimal decimal() const;
    QDate data() const;
    QTime hora() const;
    QDateTime dataHora() const;
    QByteArray bytes() const;
    bool sim() const;  // "S" after trimming, or a number other than 0

    QString formata(QStringView mascara) const;  // a number mask or a date mask; NULL stays empty
    Valor arredonda(int casas) const;            // numbers, halves to even; anything else stays

    // Numbers by value whatever their decimals, a number and a text of digits as numbers; NULL equals only NULL.
    friend bool operator==(const Valor& a, const Valor& b);
    int compara(const Valor& outro) const;  // for sorting: NULL first, texts blind to case and accents

private:
    QString texto_;
    qint64 n_ = 0;
    Tipo tipo_ = Nulo;
    quint8 casas_ = 0;
};

char* toString(const Valor& valor);

// A column's or parameter's name; letter case does not count.
struct Nome {
    Nome(const char* nome) : bytes(nome) {}
    Nome(const QString& nome) : guardado(nome.toLatin1()), bytes(guardado) {}
    Nome(const QByteArray& nome) : guardado(nome), bytes(guardado) {}
    QByteArray guardado;
    QByteArrayView bytes;
};

// Named values: a row of a result, the parameters of a statement, what one window hands to another.
class Linha {
public:
    struct Par {
        Nome nome;
        Valor valor;
    };

    Linha() = default;
    Linha(std::initializer_list<Par> pares);
    Linha(QByteArrayList nomes, std::vector<Valor> valores) : nomes_(std::move(nomes)), valores_(std::move(valores)) {}

    bool vazia() const { return valores_.empty(); }
    int tamanho() const { return int(valores_.size()); }
    const QByteArrayList& nomes() const { return nomes_; }  // upper case; the rows of one table share the list
    int indice(const Nome& nome) const;                     // -1 when absent
    bool tem(const Nome& nome) const { return indice(nome) >= 0; }

    const Valor& operator[](const Nome& nome) const;  // an unknown name fails, except in the empty row, where all is NULL
    const Valor& em(int indice) const { return valores_[size_t(indice)]; }
    Valor ou(const Nome& nome, const Valor& padrao = {}) const;  // for names that may be absent

    Linha& poe(const Nome& nome, Valor valor);  // adds or replaces
    Linha& junta(const Linha& outra);           // the other's values hold

    friend bool operator==(const Linha&, const Linha&) = default;

private:
    friend class Tabela;
    QByteArrayList nomes_;
    std::vector<Valor> valores_;
};
