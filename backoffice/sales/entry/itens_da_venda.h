#pragma once

#include "core/forms/desconto_da_linha.h"

namespace vendas {

// The item fields and the list of the sale screen.
class ItensDaVenda : public Detalhe {
public:
    explicit ItensDaVenda(TForm* form);

    // The row that `vendaGravada` gives, or the empty one. True when its next items are sold by another price table than those before.
    bool daVenda(const Linha& venda);
    void acerta();
    void confereItem();
    void exigeEstoque(Transacao& t);  // in the transaction of the line, once it is written

    TCodigo EdtCodPro{this, "Produto", "COD_PRO", "TFrmConsProd", {.falta = "Digite o código do produto", .colunas = 5}};
    TCurrencyEdit EdtEstoque{this, "Estoque", "", {.casas = 3, .soLeitura = true}};
    TCurrencyEdit EdtQuant{this, "Quantidade", "QUANT", {.inicial = 1, .casas = 3, .semNegativo = true}};
    TCurrencyEdit EdtValorUnit{this, "Valor Unit.", "VALOR", {.casas = 3, .semNegativo = true}};
    TCurrencyEdit EdtDescPerc{this, "Desconto(%)", "", {.semNegativo = true}};
    TCurrencyEdit EdtDescVr{this, "Desconto(R$)", "DESCONTO", {.casas = 2, .semNegativo = true}};
    TCurrencyEdit EdtTotalProd{this, "Total", "", {.soLeitura = true, .colunas = 2}};

private:
    Currency estoque() const;
    void achouProduto(const Linha& produto);
    QString recusaDoDesconto() const;
    Linha valores() const;

    DescontoDaLinha desconto_{*this, {EdtQuant, EdtValorUnit, EdtDescPerc, EdtDescVr}};
    Linha venda_, parametros_;
    bool emPromocao_ = false;
};

}  // namespace vendas
