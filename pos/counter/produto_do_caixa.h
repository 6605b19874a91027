#pragma once

#include "codigo_digitado.h"
#include "item_do_caixa.h"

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

// By its own barcode, then by a packaging's, and only then as a scale label.
std::optional<ProdutoDoCaixa> buscaProdutoDoCaixa(const QString& codigo);

QString comZerosDoCaixa(const QString& codigo);  // where the station is set to fill codes
Currency estoqueParaVenda(int produto);
