#include "moedas.h"

#include <QKeyEvent>

#include "core/forms/campos.h"
#include "core/session/sessao.h"

namespace pos {

std::vector<Moeda> moedasCotadas() {
    std::vector<Moeda> moedas;
    for (const Linha& moeda : leTabela("SELECT * FROM MOEDAS WHERE COTACAO > 0 AND FATOR IN ('D', 'M')"))
        moedas.push_back({moeda["DESCRICAO"].texto().trimmed(), moeda["COTACAO"].moeda(), moeda["FATOR"] == "D"});
    return moedas;
}

Tabela emCadaMoeda(const std::vector<Moeda>& moedas, Currency reais) {
    Tabela valores;
    for (const Moeda& moeda : moedas) valores.acrescenta({{"DESCRICAO", moeda.descricao}, {"VALOR", moeda.deReais(reais)}});
    return valores;
}

bool comecaOValor(const QKeyEvent& tecla, const std::vector<Moeda>& moedas, const TComboBox& naMoeda, const TCurrencyEdit& valor) {
    const QString digito = tecla.text();
    if (!naMoeda.temFoco() || digito.size() != 1 || !digito[0].isDigit()) return false;
    if (std::ranges::any_of(moedas, [&](const Moeda& moeda) { return moeda.descricao.startsWith(digito); })) return false;
    valor.controle()->setFocus();
    valor.edicao().selectAll();
    valor.edicao().insert(digito);
    return true;
}

}  // namespace pos
