#pragma once

#include "dados_da_nfe.h"
#include "fiscal/nfe-model/document/nfe_document.h"

// What only shows in the built document, beyond pendenciasDaNota; each line names the field to mend.
QStringList pendenciasDaNFe(const DadosDaNFe& dados, const TNFe& montada);

// Whether the stored note still has the party, the items and the amounts of a document that was made of it.
bool mesmaNota(const DadosDaNFe& dados, const TNFe& enviada);
