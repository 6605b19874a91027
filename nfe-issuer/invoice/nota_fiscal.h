#pragma once

#include "core/tax/book-record/tipo_de_nota.h"
#include "platform/base/tabela.h"

// Made from a sale, another exit or another entry.
inline bool veioDeMovimento(const Linha& cabecalho) {
    return cabecalho.ou("COD_VENDA").sim() || cabecalho.ou("CODIGO_OUTRA_SAIDA").sim() || cabecalho.ou("CODIGO_OUTRA_ENTRADA").sim();
}

enum class RegraDosImpostos {
    DoEmissor,  // an item's discount reduces no base
    // DESCONTO_NF is spread over the items and reduces every base. The substitution is as ticked, and its base is not reduced with
    // that of the ICMS; PIS and COFINS are on the ICMS base.
    DaRetaguarda,
    DoMovimento,  // an item's discount reduces every base
};

// A note in memory, by the columns of its tables.
struct NotaEmMemoria {
    Linha cabecalho = {};  // a new note has no COD_NF
    // Each also carries NOME_PRO and COD_NCM of its product, TIPO_GRP of its group, DESTACA_ICMS and USA_CSOSN of its CFOP.
    std::vector<Linha> itens = {};
    QStringList referencias = {};    // access keys
    std::vector<Linha> cupons = {};  // NOTA_FISCAL_CF rows that wait for the note's code

    int codigo() const { return cabecalho.ou("COD_NF").inteiro(); }
};
