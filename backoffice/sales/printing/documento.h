#pragma once

#include "platform/report/impresso.h"

namespace vendas {

// That template, with the variables of the company block "Report\Vendas\empresa.xml". The company is a row of `empresaDoImpresso`.
Relatorio documentoDaEmpresa(const QString& modelo, const Linha& empresa);

}  // namespace vendas
