#pragma once

#include "platform/controls/grade.h"

// What the receipt screen does with boletos. Each act is all or nothing; after a refusal its list should be read again too.
namespace receber {

// Of rows of PARCELAS_A_RECEBER as they were listed. One that has a boleto, or is worth nothing, gets none.
void geraBoletos(const std::vector<Linha>& parcelas);
void excluiBoletos(const std::vector<Linha>& parcelas);

Tabela boletosDoCliente(int cliente, bool todasAsEmpresas);  // its key is COD
std::vector<ColunaDaGrade> colunasDosBoletos();
void imprimeBoletos(const std::vector<Linha>& boletos);

}  // namespace receber
