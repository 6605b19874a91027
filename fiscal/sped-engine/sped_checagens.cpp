/*
 * Answers whether codes and registration numbers in the records look right: states, postal codes,
 * taxpayer numbers, municipalities and consumption classes. The functions keep no state beyond
 * constant lists, and the table of postal ranges serves both as the list of states and as the
 * check of a code against its state. Check digits are left to the platform's functions.
 */
#include "sped_checagens.h"

#include "platform/base/digitos.h"
#include "platform/base/inscricoes.h"
#include "platform/base/texto.h"

namespace sped {

namespace {

struct Faixa {
    const char* UF;
    int primeiroCep, ultimoCep;  // their first five digits
};

// A state may have several rows, as AM, DF, GO and RO do, so a search must not stop at the first
// row of a state. Numbers lose their leading zero: 1000 stands for codes that begin with 01000.
constexpr Faixa faixas[] = {{"SP", 1000, 19999}, {"RJ", 20000, 28999}, {"ES", 29000, 29999}, {"MG", 30000, 39999}, {"BA", 40000, 48999},
    {"SE", 49000, 49999}, {"PE", 50000, 56999}, {"AL", 57000, 57999}, {"PB", 58000, 58999}, {"RN", 59000, 59999}, {"CE", 60000, 63999},
    {"PI", 64000, 64999}, {"MA", 65000, 65999}, {"PA", 66000, 68899}, {"AP", 68900, 68999}, {"AM", 69000, 69299}, {"RR", 69300, 69399},
    {"AM", 69400, 69899}, {"AC", 69900, 69999}, {"DF", 70000, 72799}, {"GO", 72800, 72999}, {"DF", 73000, 73699}, {"GO", 73700, 76799},
    {"RO", 76800, 76999}, {"TO", 77000, 77999}, {"MT", 78000, 78899}, {"RO", 78900, 78999}, {"MS", 79000, 79999}, {"PR", 80000, 87999},
    {"SC", 88000, 89999}, {"RS", 90000, 99999}};

// The included list has to end with a comma, because one more entry follows it.
constexpr int ListaMUN[] = {
#include "municipios.inc"
    9999999};

}  // namespace

bool funChecaUF(const QString& UF) {
    const QString sigla = UF.trimmed().toUpper();
    // "EX" has no postal range, so it is accepted apart from the table.
    return sigla == u"EX" || std::ranges::any_of(faixas, [&](const Faixa& faixa) { return sigla == faixa.UF; });
}

// For "69350-000" the region is 69350, which fits RR but neither range of AM. Having no row, "EX"
// fails with any code.
bool funChecaCEP(const QString& CEP, const QString& UF) {
    const QString digitos = soDigitos(CEP), sigla = UF.trimmed().toUpper();
    const int regiao = digitos.left(5).toInt();
    return digitos.size() == 8 && std::ranges::any_of(faixas, [&](const Faixa& faixa) {
        return sigla == faixa.UF && faixa.primeiroCep <= regiao && regiao <= faixa.ultimoCep;
    });
}

bool funChecaCNPJ(const QString& CNPJ) { return CNPJ.isEmpty() || cnpjValido(CNPJ); }

bool funChecaCPF(const QString& CPF) { return CPF.isEmpty() || cpfValido(CPF); }

bool funChecaIE(const QString& IE, const QString& UF) { return funChecaUF(UF) && inscricaoEstadualValida(IE, UF.trimmed().toUpper()); }

bool funChecaMUN(qint64 COD_MUN) { return std::ranges::find(ListaMUN, COD_MUN) != std::end(ListaMUN); }

// Checks the shape only, two digits, and not whether the code is in use.
bool funChecaGENERO(const QString& COD_GEN) { return COD_GEN.size() == 2 && ehNumero(COD_GEN); }

bool funChecaCOD_CONS(const QString& COD_MOD, const QString& COD_CONS) {
    static const QStringList ListaEnergia = QString("01 02 03 04 05 06 07 08").split(u' ');
    static const QStringList ListaAgua =
        QString("00 01 02 03 04 05 06 07 20 21 22 23 24 25 26 27 80 90 91 92 93 94 95 96 97 99").split(u' ');
    // Models 06 and 28 use the energy classes and 29 the water ones; any other model passes
    // whatever its class. Entries must match whole, so "1" is refused where "01" is accepted.
    if (COD_MOD == u"06" || COD_MOD == u"28") return ListaEnergia.contains(COD_CONS);
    return COD_MOD != u"29" || ListaAgua.contains(COD_CONS);
}

bool ehNumero(const QString& texto) { return !texto.isEmpty() && soDigitos(texto) == texto; }

bool constaEm(const QString& texto, QStringView lista) { return !texto.isEmpty() && lista.contains(texto); }

}  // namespace sped
