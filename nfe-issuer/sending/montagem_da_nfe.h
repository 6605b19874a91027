#pragma once

#include "dados_da_nfe.h"
#include "fiscal/nfe-model/document/nfe_document.h"

// Fills a document that has its layout, environment and emission type. It asks no database and no clock, and refuses nothing:
// see conferencia_da_nfe.h.
void montaNFe(const DadosDaNFe& dados, TNFe& nfe);
