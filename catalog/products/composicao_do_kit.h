#pragma once

#include "core/forms/ficha.h"

// The products that a kit is made of.
struct ComposicaoDoKit : Detalhe {
    TCodigo EdtCodPro{this, "Cod.Produto", "COD_PRO_COMPOSICAO", "TFrmConsProd", {.falta = "Digite o código do Produto", .colunas = 4}};
    TCurrencyEdit EdtQuant{this, "Quant.", "QUANT", {.falta = "Verifique a quantidade"}};
    TEdit LabelUnd{this, "Unidade", "", {.soLeitura = true, .colunas = 1}};

    explicit ComposicaoDoKit(Lugar* lugar);
    void doProduto(const Valor& kit);
    QString aviso() const;  // for the status line

private:
    bool saemNaVenda_ = false;
};
