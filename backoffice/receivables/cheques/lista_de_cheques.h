#pragma once

#include "core/reports/lista_impressa.h"

namespace receber {

// The printed columns of rows of `sqlDosCheques`.
inline std::vector<ListaImpressa::Coluna> colunasDosCheques() {
    return {{"Cód.", "COD_CHE"}, {"Agência", "AGENCIA_CHE"}, {"Conta", "CONTA_CHE"}, {"Número", "NUMERO_CHE"}, {"Banco", "NOME_BAN"},
        {"Valor", "VALOR_CHE", dinheiro, somada}, {"Emissão", "EMISSAO_CHE"}, {"Vencto.", "VENCTO_CHE"}, {"Emitente", "EMITENTE"},
        {"Cliente", "NOME_CLI"}};
}

}  // namespace receber
