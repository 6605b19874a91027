#pragma once

#include "platform/textprint/texto_impresso.h"

// A stored note on the pre-printed form, in the layout that its company chose. Fails when that is none of the four.
TextoImpresso notaEmPapel(int codNF);

void ImprimeNotaFiscal(int codNF);  // by the preview; then the note is marked as printed
