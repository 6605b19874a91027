#pragma once

#include "core/session/sessao.h"
#include "pos/core/funcoes_pdv.h"
#include "pos/counter/rules/codigo_digitado.h"
#include "pos/counter/rules/item_do_caixa.h"

namespace pos {

// What a code stands for at this register.
struct ProdutoDoCaixa {
    int codigo = 0;
    QString codigoDeBarras, nome, descricao, unidade, foto;
    QString indice;  // empty when the register has none for its tax group
    PrecosDoProduto precos;
    bool pesado = false, controlaEstoque = false;
    Currency cQuantEmbalagem = 1;
    std::optional<EtiquetaDeBalanca> etiqueta;
};

// By its own barcode, then by a packaging's, and only then as a scale label. `lido` is the code as it was typed or scanned, before
// this register filled it with zeros: it may have zeros of its own, those of a clothing label.
std::optional<ProdutoDoCaixa> buscaProdutoDoCaixa(const QString& codigo, const QString& lido = {});
Currency estoqueDoProduto(int produto);

}  // namespace pos
