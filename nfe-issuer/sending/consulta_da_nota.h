#pragma once

#include "platform/base/valor.h"

class TFiscNFe;
struct RespostaDoServico;
struct TNFe;

void ConsultaServico();

// Asks the authority about a note, stores what it says and shows it. A note without key that it does not know may be sent again.
void ConsultaNota(int codNF);

// The asking and storing alone, by the note's key or else by that of its last attempt.
const RespostaDoServico& apuraSituacao(TFiscNFe& nfe, const Linha& nota);

// A note that was altered since it left must not take the protocol of its earlier text: it is rejected, and the clerk told why.
void exigeIgualAAutorizada(const Linha& nota, const TNFe& autorizada);
