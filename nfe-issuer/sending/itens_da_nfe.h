#pragma once

#include "dados_da_nfe.h"
#include "fiscal/nfe-model/document/nfe_document.h"

// The items with their taxes, and the totals, which are their sums. Identification and parties must be there already.
// An item holds only the amounts that its tax situation declares: the authority adds up what it sees.
void montaItensETotais(const DadosDaNFe& dados, TNFe& nfe);
