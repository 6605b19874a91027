#pragma once

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <limits>
#include <vector>

// Processor time of this process, the embedded engine's included, in milliseconds: the best of some runs.
template <class Trabalho>
double milissegundos(Trabalho&& trabalho, int rodadas = 1) {
    double melhor = std::numeric_limits<double>::max();
    for (int rodada = 0; rodada < rodadas; ++rodada) {
        const std::clock_t inicio = std::clock();
        trabalho();
        melhor = std::min(melhor, double(std::clock() - inicio) * 1e3 / CLOCKS_PER_SEC);
    }
    return melhor;
}

template <class Trabalho>
double segundosDe(Trabalho&& trabalho, int rodadas = 1) {
    return milissegundos(trabalho, rodadas) / 1e3;
}

inline double mediana(std::vector<double> tempos) {
    std::ranges::sort(tempos);
    return tempos[tempos.size() / 2];
}

// Prints the ratio of two times; true when it keeps its limit.
inline bool relata(const char* medida, double tempo, double base, double limite) {
    std::printf("%-48s %5.2f / %4.2f = %4.2f (limit %.1f)\n", medida, tempo, base, tempo / base, limite);
    return tempo <= base * limite;
}
