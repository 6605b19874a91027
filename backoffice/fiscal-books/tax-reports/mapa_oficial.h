#pragma once

#include "platform/base/tabela.h"
#include "platform/textprint/texto_impresso.h"

namespace livros {

struct FormularioDoMapa {
    QDate data;
    QString numero, responsavel, funcao;
};

// Fills the printed form. A row for each total of each map, the rows of one map together: CODIGO, CHECKOUT, COO_FINAL, CONT_REDUCAO,
// CONT_CANCEL, MOVIMENTO, and TIPO_GRP, ALIQUOTA_GRP and VALOR, which are NULL for a map without totals.
TextoImpresso mapaOficial(const FormularioDoMapa& formulario, const Tabela& totais);

}  // namespace livros
