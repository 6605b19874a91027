#pragma once

#include <QString>
#include <algorithm>

namespace sped {

// The number of a layout, as record 0000 writes it; later layouts have higher numbers.
enum Versao : int {};

// What decides the form of a file. Dates are written yyyymmdd.
struct Leiaute {
    int versao = 0;
    int inicio = 0;
    int fim = 0;
    QString UF{};
    QString perfil{};
};

// When a record or a field exists. Conditions are joined with &.
struct Vale {
    static constexpr int semLimite = 9999'99'99;

    quint64 versoes = ~0ULL;  // one bit for each
    int inicioDesde = 0, inicioAte = semLimite;
    int fimDesde = 0, fimAte = semLimite;
    char UF[2]{};
    char perfil = 0;

    constexpr Vale operator&(const Vale& outro) const {
        const char* estado = UF[0] ? UF : outro.UF;
        return {versoes & outro.versoes, std::max(inicioDesde, outro.inicioDesde), std::min(inicioAte, outro.inicioAte),
            std::max(fimDesde, outro.fimDesde), std::min(fimAte, outro.fimAte), {estado[0], estado[1]}, perfil ? perfil : outro.perfil};
    }

    bool em(const Leiaute& leiaute) const {
        const bool naVersao = versoes >> std::clamp(leiaute.versao, 0, 63) & 1;
        const bool noInicio = inicioDesde <= leiaute.inicio && leiaute.inicio <= inicioAte;
        const bool noFim = fimDesde <= leiaute.fim && leiaute.fim <= fimAte;
        return naVersao && noInicio && noFim && (!UF[0] || leiaute.UF == QLatin1String(UF, 2)) &&
               (!perfil || leiaute.perfil == QLatin1String(&perfil, 1));
    }
};

inline constexpr Vale sempre{};
inline constexpr Vale nunca{.versoes = 0};

constexpr Vale desde(Versao versao) { return {.versoes = ~0ULL << versao}; }
constexpr Vale ate(Versao versao) { return {.versoes = ~(~1ULL << versao)}; }
constexpr Vale so(Versao versao) { return {.versoes = 1ULL << versao}; }
constexpr Vale exceto(Versao versao) { return {.versoes = ~(1ULL << versao)}; }

// By the first day of the period.
constexpr Vale desde(int dia) { return {.inicioDesde = dia}; }
constexpr Vale ate(int dia) { return {.inicioAte = dia}; }

// By its last day.
constexpr Vale fimDesde(int dia) { return {.fimDesde = dia}; }
constexpr Vale fimAte(int dia) { return {.fimAte = dia}; }

constexpr Vale naUF(const char (&sigla)[3]) { return {.UF = {sigla[0], sigla[1]}}; }
constexpr Vale noPerfil(char letra) { return {.perfil = letra}; }

}  // namespace sped
