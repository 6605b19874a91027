#pragma once

#include "cedente.h"

namespace receber {

// The file that registers the titles, in the issuer's layout. Fails by the name of the issuer's field or of the payer.
QByteArray escreveRemessa(const Cedente& cedente, const std::vector<Titulo>& titulos, int numero, const QDateTime& agora);

// Fails when the title could not be printed, or, where the issuer has a layout, not be sent. The payer's data can still be mended later.
void confereTitulo(const Cedente& cedente, const Titulo& titulo);

}  // namespace receber
