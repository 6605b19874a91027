/*
 * Starts the point of sale: executaPrograma runs it and abrePontoDeVenda opens it.
 */
#include "core/shell/login/partida.h"
#include "pos/station/partida_do_pdv.h"

int main(int argc, char** argv) { return executaPrograma(argc, argv, "BVNFCe", pos::abrePontoDeVenda); }
