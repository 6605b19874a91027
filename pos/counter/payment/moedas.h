#pragma once

#include "platform/base/tabela.h"

class QKeyEvent;
class TComboBox;
class TCurrencyEdit;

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

// For the keys of a window that begins on its currency. A digit there is the amount, one Enter too early, unless a currency begins with it.
bool comecaOValor(const QKeyEvent& tecla, const std::vector<Moeda>& moedas, const TComboBox& naMoeda, const TCurrencyEdit& valor);

}  // namespace pos
