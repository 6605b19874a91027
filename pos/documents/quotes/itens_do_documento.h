#pragma once

#include "core/forms/desconto_da_linha.h"
#include "documento.h"

namespace pos {

// The item fields and the list of a document.
class ItensDoDocumento : public Detalhe {
public:
    ItensDoDocumento(TForm* form, const Documento& documento);

    void doDocumento(const Linha& cabecalho);  // the stored head; the empty row for none
    void acerta();

    const Documento& documento;
    TCodigo EdtCodPro{this, "Produto", "COD_PRO", "TFrmConsProdPDV",
        {.falta = semProduto,
            .tamanho = 20,
            .colunas = documento.ehVenda ? 6 : 5,
            .naoCadastrado = "Produto nao Cadastrado ou Desativado"}};
    TCurrencyEdit EdtQuant{this, "Quantidade", "QUANT", {.falta = "Digite a Quantidade", .inicial = 1, .casas = 3, .semNegativo = true}};
    TCurrencyEdit EdtValorUnit{this, "Vl.Unitário", "VALOR", {.casas = 3, .soLeitura = true}};
    TCurrencyEdit EdtBruto{this, "Total", "", {.soLeitura = true}};
    TCurrencyEdit EdtDescPerc{this, "Desc.(%)", "", {.semNegativo = true}};
    TCurrencyEdit EdtDescVr{this, "Desc.(R$)", "DESCONTO", {.casas = 2, .semNegativo = true}};
    TCurrencyEdit EdtTotal{this, "Total", "", {.soLeitura = true, .colunas = 2}};
    TCodigo EdtCodVend{
        this, "Vendedor", documento.deOficina ? "COD_VEND" : "", "TFrmConsVend", {.falta = "Digite o Código do Vendedor", .colunas = 5}};

private:
    static constexpr char semProduto[] = "Produto não Cadastrado";

    int codigo() const { return cabecalho_[documento.chave].inteiro(); }
    Currency bruto() const;
    Currency descontoDaPromocao() const;
    void achouProduto(const Linha& produto);
    void retomaItem();
    QString recusaDoDesconto() const;
    void confereItem();
    Valor estoqueAConferir(int produto) const;  // null where it sets no limit
    Linha valores() const;

    DescontoDaLinha desconto_{*this, {EdtQuant, EdtValorUnit, EdtDescPerc, EdtDescVr}, !documento.deOficina};
    Linha cabecalho_;
    bool emPromocao_ = false;
    Currency promocaoPorUnidade_;  // where the promotion is a discount
};

QString recusaDoVendedor(const Linha& vendedor);

}  // namespace pos
