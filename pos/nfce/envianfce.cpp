#include "envianfce.h"

#include "erro.h"

namespace pos {

ResultadoDoEnvio EnviaNFCe(int, OpcoesDeEnvio) { throw Erro("A emissão de NFC-e não está disponível nesta versão."); }

NotaDaVenda RecuperaNFCe(int) { return NotaDaVenda::Incerta; }

void ReimprimeDANFCe(int) { throw Erro("A impressão do DANFCe não está disponível nesta versão."); }

}  // namespace pos
