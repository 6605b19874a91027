#pragma once

#include "arquivo_de_venda.h"

namespace pos {

// Writes the file as a quote, with the client and the products that the shop lacks, in one transaction. Gives its CODIGO.
int gravaOrcamentoDoArquivo(const ArquivoDeVenda& arquivo);

void descartaOrcamentoDoArquivo(int orcamento);  // when its sale did not open: the file stays, and will write it again

}  // namespace pos
