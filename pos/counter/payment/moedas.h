#pragma once

#include "platform/base/tabela.h"

namespace pos {

struct Moeda {
    QString descricao;
    Currency cotacao;
    bool divide;  // an amount in reais is divided by the quotation, not multiplied

    Currency deReais(Currency reais) const { return (divide ? reais / cotacao : reais * cotacao).arredonda(2); }
    Currency emReais(Currency valor) const { return (divide ? valor * cotacao : valor / cotacao).arredonda(2); }
};

std::vector<Moeda> moedasCotadas();                                    // rows without quotation or factor are passed over
Tabela emCadaMoeda(const std::vector<Moeda>& moedas, Currency reais);  // DESCRICAO, VALOR

}  // namespace pos
