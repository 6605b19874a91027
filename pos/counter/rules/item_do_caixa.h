#pragma once

#include "platform/base/numeros.h"

struct PrecosDoProduto {
    Currency aVista, promocional, aPrazo;
};

// The item on its way from the code field to the coupon.
struct ItemDoCaixa {
    int iCodProduto = 0;
    QString sCodigoBarra = {}, sDescricao = {}, sUnidade = {}, sIndice = {}, sIMEI = {};
    Currency cQuantidade = 1, cUnitario = {};
    bool bPromocao = false;
    Currency cDescontoPromocao = {};  // a unit; the unit price stays the list price
    Currency cDesconto = {};          // as typed
    bool bDescontoEmValor = false;    // otherwise it is a percentage

    void precifica(const PrecosDoProduto& precos, int iTabelaPreco);
    Currency desconto(bool bTruncar) const;  // typed and promotional together, as an amount
};

// Each gives the message for the cashier, or nothing when all is well.
QString recusaDoProduto(const QString& descricao, const PrecosDoProduto& precos);
QString recusaDaQuantidade(Currency quantidade, Currency cQuantMaxima);
QString recusaDoItem(const ItemDoCaixa& item, bool bTruncar);
