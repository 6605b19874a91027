#include "moedas.h"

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

}  // namespace pos
