#pragma once

#include "arquivo_de_venda.h"
#include "core/session/sessao.h"

namespace pos {

struct OrcamentoDoArquivo {
    int codigo = 0;
    std::vector<std::pair<QString, Linha>> cadastros;  // table and key of what was registered for it
};

// Writes the file as a quote, with the client and the products that the shop lacks, in one transaction.
OrcamentoDoArquivo gravaOrcamentoDoArquivo(const ArquivoDeVenda& arquivo);

// When its sale did not open: the file stays, and will write all of it again.
void descartaOrcamentoDoArquivo(const OrcamentoDoArquivo& orcamento);

}  // namespace pos
