#pragma once

#include "core/forms/ficha.h"

// The tax files name the party of a past invoice by the record of today. A stored CPF or CNPJ that such invoices bear is changed only
// when the user wants it: `notas` is a query that finds a row when there are any for the record's key.
void exigeMesmaFirma(const Ficha& ficha, Campo& documento, const QString& notas);
