#include "partida.h"
#include "partidadopdv.h"

int main(int argc, char** argv) { return executaPrograma(argc, argv, "BVNFCe", pos::abrePontoDeVenda); }
