#include "cartoes.h"

TermosDaBandeira termosDaBandeira(const Linha& bandeira) {
    if (bandeira["TIPO_CARTAO"] == "C") return {true, bandeira["TAXA_CREDITO"].moeda(), bandeira["DIAS_CREDITO"].inteiro()};
    return {false, bandeira["TAXA_DEBITO"].moeda(), bandeira["DIAS_DEBITO"].inteiro()};
}

Currency liquidoDoCartao(Currency valor, Currency taxa) { return (valor - valor * taxa / 100).arredonda(2); }
