#pragma once

#include "platform/base/tabela.h"
#include "platform/textprint/texto_impresso.h"

// Both take a row for each label.
void imprimeUmaPorLinha(const Tabela& etiquetas, const QString& porta);
TextoImpresso cincoPorLinha(const Tabela& etiquetas, int modelo, const QString& empresa);
