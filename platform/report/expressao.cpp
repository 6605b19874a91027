/*
 * Parses the formulas and mixed texts of templates into trees, without evaluating them. Frase::le
 * splits a text into literals and bracketed expressions and hands the latter to Expressao::le,
 * where a Leitor breaks the formula into symbols at once and then takes them from the front by
 * recursive descent. Syntax errors, unknown functions and wrong argument counts throw an Erro that
 * quotes the formula.
 */
#include "expressao.h"

#include <QRegularExpression>

#include "platform/base/erro.h"

namespace bandas {
namespace {

struct Assinatura {
    size_t minimo, maximo;
};

const QHash<QString, Assinatura>& funcoes() {
    static const QHash<QString, Assinatura> todas = {{"se", {2, 3}}, {"soma", {1, 2}}, {"media", {1, 2}}, {"total", {1, 2}},
        {"somaDaPagina", {1, 2}}, {"conta", {0, 2}}, {"par", {1, 1}}, {"vazio", {1, 1}}, {"abs", {1, 1}}, {"arredonda", {2, 2}},
        {"formata", {2, 2}}, {"zeros", {2, 2}}, {"maiusculas", {1, 1}}, {"cpfCnpj", {1, 1}}};
    return todas;
}

Expressao constante(const Valor& valor) { return {.tipo = Expressao::Constante, .valor = valor}; }
Expressao operacao(const QString& nome, std::vector<Expressao> argumentos) {
    return {.tipo = Expressao::Operacao, .nome = nome, .argumentos = std::move(argumentos)};
}

class Leitor {
public:
    explicit Leitor(const QString& texto) : texto_(texto) {
        // The order of the alternatives matters: the lone character comes last, so <= is not read
        // as < and =. An unclosed quote comes out alone and is refused in termo.
        static const QRegularExpression simbolo(
            R"('(?:[^']|'')*'|\d+(?:[.,]\d+)?|\w+(?:\.\w+)?|<>|<=|>=|\S)", QRegularExpression::UseUnicodePropertiesOption);
        for (const QRegularExpressionMatch& achado : simbolo.globalMatch(texto)) simbolos_ << achado.captured();
    }

    Expressao tudo() {
        if (simbolos_.isEmpty()) return {};
        Expressao lida = nivel(0);
        if (!simbolos_.isEmpty()) falha("\"" + simbolos_.first() + "\" inesperado");
        return lida;
    }

private:
    [[noreturn]] void falha(const QString& motivo) const { throw Erro("Expressão inválida no modelo, " + motivo + ": " + texto_); }

    bool consome(const char* simbolo) {
        if (simbolos_.isEmpty() || simbolos_.first() != simbolo) return false;
        simbolos_.removeFirst();
        return true;
    }

    void fecha() {
        if (!consome(")")) falha("falta \")\"");
    }

    // Reads the operators of precedence n and tighter. The loop groups to the left, so 10 - 3 - 2
    // becomes (10 - 3) - 2. The word nao sits at the level of the comparisons: nao a = b denies
    // the comparison, while nao a e b denies a alone.
    Expressao nivel(qsizetype n) {
        static const QList<QStringList> precedencia = {{"ou"}, {"e"}, {"=", "<>", "<", "<=", ">", ">="}, {"+", "-"}, {"*", "/"}};
        constexpr qsizetype dasComparacoes = 2;
        if (n == precedencia.size()) return termo();
        if (n == dasComparacoes && consome("nao")) return operacao("nao", {nivel(n)});
        Expressao lida = nivel(n + 1);
        while (!simbolos_.isEmpty() && precedencia[n].contains(simbolos_.first())) {
            const QString operador = simbolos_.takeFirst();
            lida = operacao(operador, {lida, nivel(n + 1)});
        }
        return lida;
    }

    Expressao termo() {
        if (simbolos_.isEmpty()) falha("falta um valor");
        // Binds tighter than the product: -2 * 3 is read as (0 - 2) * 3.
        if (consome("-")) return operacao("-", {constante(0), termo()});
        if (consome("(")) {
            Expressao interna = nivel(0);
            fecha();
            return interna;
        }
        QString simbolo = simbolos_.takeFirst();
        if (simbolo.size() > 1 && simbolo[0] == u'\'') return constante(QString("" + simbolo.mid(1).chopped(1)).replace("''", "'"));
        // A comma is a decimal mark, so 1,5 is one number and arguments are parted by semicolons.
        if (simbolo[0].isDigit()) return constante(Decimal::deArquivo(simbolo.replace(u',', u'.')));
        if (!simbolo[0].isLetter() && simbolo[0] != u'_') falha("\"" + simbolo + "\" inesperado");
        if (consome("(")) return chamada(simbolo);
        if (simbolo == "conta") return operacao(simbolo, {});
        // a.b gives nome b and tabela a; without a point tabela is empty.
        return {.tipo = Expressao::Nome, .nome = simbolo.section(u'.', -1), .tabela = simbolo.section(u'.', -2, -2)};
    }

    Expressao chamada(const QString& funcao) {
        if (!funcoes().contains(funcao)) falha("função \"" + funcao + "\" desconhecida");
        std::vector<Expressao> argumentos;
        if (!consome(")")) {
            do argumentos.push_back(nivel(0));
            while (consome(";"));
            fecha();
        }
        const auto [minimo, maximo] = funcoes()[funcao];
        if (argumentos.size() < minimo || argumentos.size() > maximo) falha("número errado de argumentos em \"" + funcao + "\"");
        return operacao(funcao, std::move(argumentos));
    }

    const QString& texto_;
    QStringList simbolos_;
};

}  // namespace

Expressao Expressao::le(const QString& texto) { return Leitor(texto).tudo(); }

// Compares the name whatever its table, and looks through nested arguments.
bool Expressao::cita(const QString& variavel) const {
    return (tipo == Nome && nome == variavel) || std::ranges::any_of(argumentos, [&](const Expressao& e) { return e.cita(variavel); });
}

Frase Frase::le(const QString& texto) {
    // The double bracket must be tried first to stand for a plain one. Quotes let an expression
    // hold ] or : in a literal, and what follows the colon is the mask: [valor:0.00] gives valor
    // with the mask 0.00. A bracket that opens nothing complete, as in [], stays text.
    static const QRegularExpression trecho(R"(\[\[|\[((?:'[^']*'|[^\]':])+)(?::([^\]]*))?\]|[^\[]+|\[)");
    Frase frase;
    for (const QRegularExpressionMatch& achado : trecho.globalMatch(texto)) {
        if (achado.capturedLength(1))
            frase.trechos.push_back({Expressao::le(achado.captured(1)), achado.captured(2)});
        else
            frase.trechos.push_back({constante(achado.captured() == "[[" ? "[" : achado.captured()), {}});
    }
    return frase;
}

}  // namespace bandas
