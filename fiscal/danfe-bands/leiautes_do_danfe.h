/*
 * Declares the free functions that fill a Relatorio in place from the report options and one
 * invoice; the event one takes its invoice by pointer, so the signature also admits none.
 */
#pragma once

#include "danfe.h"

// Each fills its template.
namespace danfe {

void preencheA4(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota);
void preencheEmitenteA4(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota);
void preencheSimplificado(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota);
void preencheEtiqueta(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TNFe& nota);
void preencheEvento(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TInfEventoCollectionItem& evento, const TNFe* nota);

}  // namespace danfe
