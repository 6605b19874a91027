#pragma once

#include "filtros.h"
#include "telas.h"

// The list of a window that is no lookup: its fields are checked, and "{ONDE}" stands for the conditions of all its filters.
inline Tabela leFiltrada(TForm& janela, QString sql, Linha valores = {}) {
    janela.confereCampos();
    QStringList onde{"TRUE"};
    for (Restricao* filtro : janela.membros<Restricao>()) filtro->restringe(onde, valores);
    return leTabela(sql.replace("{ONDE}", '(' + onde.join(") AND (") + ')'), valores);
}
