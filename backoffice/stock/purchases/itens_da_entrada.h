#pragma once

#include "core/forms/ficha.h"
#include "valores_da_entrada.h"

namespace estoque {

// A share of the item's total; the amount beside it follows.
struct TPercentual : TCurrencyEdit {
    using TCurrencyEdit::TCurrencyEdit;
    CAMPO_ATRIBUIVEL(TPercentual)
    bool zerado() const { return vazio() && antes().moeda() > 0; }  // for `aoSair`
};

// The item fields and the list of the purchase form. An item is shown and saved by the convention of its entry.
class ItensDaEntrada : public Detalhe {
public:
    explicit ItensDaEntrada(TForm* form);

    void daEntrada(const Linha& entrada, const Linha& classificacao, bool noEstado);  // the stored head; empty rows for none
    void acerta();
    void recalcula();
    QString cfopsDoOutroLado() const;  // a refusal of the items that were typed before the supplier changed to another state
    void aoMudar(Acao acao) { aoMudar_ = std::move(acao); }  // an item was saved, calculated anew or deleted

    TAlignEdit EdtItem{this, "Item", "", {.soLeitura = true}};
    TCodigo EdtCodPro{this, "Produto", "COD_PRO", "TFrmConsProd", {.falta = "Digite o código do produto", .colunas = 4}};
    TCodigo EdtCFOP{this, "CFOP", "COD_CFOP", "TFrmConsCFOP"};
    TCodigo EdtCodGRP{this, "Grupo ICMS", "COD_GRP", "TFrmConsGRP", {.falta = "Digite o Grupo de ICMS"}};
    TEdit EdtCST{this, "CST", "CST",
        {.falta = "CST Inválido",
            .letras = Op::SoDigitos,
            .dica = "Origem (0, 1 ou 2) e tributação: 00, 10, 20, 30, 40, 41, 50, 51, 60, 70 ou 90"}};

    TCurrencyEdit EdtUnid{this, "Unidade", "", {.casas = 3, .novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtQuantUnid{this, "Quantidade", "", {.casas = 3, .semNegativo = true}};
    TCurrencyEdit EdtQuant{this, "= Quantidade", "QTD_PRO", {.soLeitura = true}};
    TCurrencyEdit EdtValorUnid{this, "Valor Unidade", "", {.casas = 4, .semNegativo = true}};
    TCurrencyEdit EdtQuantUnid2{this, "Quantidade", "", {.casas = 3, .soLeitura = true}};
    TCurrencyEdit EdtValorUnit{this, "= Valor", "VALOR_UNIT_PRO", {.soLeitura = true}};
    TCurrencyEdit EdtTotal{this, "Total", "", {.soLeitura = true}};
    TEdit LTribSaida{this, "Tributação na Saída", "", {.soLeitura = true, .colunas = 3}};
    TCurrencyEdit EdtPrecoVenda{this, "P.Venda", "", {.soLeitura = true}};
    TCurrencyEdit EdtMargem{this, "Margem", "", {.soLeitura = true}};

    TPercentual EdtPerAcrescimoItem{this, "Acrésc.(%)", "PERC_ACRES", {.novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtVlAcrescimoItem{this, "Acrésc.(R$)", "VALOR_ACRESCIMO", {.semNegativo = true}};
    TPercentual EdtPerDescontoItem{this, "Desc.(%)", "PERC_DESC", {.semNegativo = true}};
    TCurrencyEdit EdtVlDescontoItem{this, "Desc.(R$)", "VALOR_DESCONTO", {.semNegativo = true}};
    TCurrencyEdit EdtPerICMS{this, "ICMS(%)", "PERC_ICMS", {.soLeitura = true}};
    TCurrencyEdit EdtPercBCR{this, "BCR(%)", "PERC_BCR", {.semNegativo = true}};
    TCurrencyEdit EdtPercST{this, "Sub.Trib(%)", "PERC_ST", {.casas = 2, .semNegativo = true}};
    TCurrencyEdit EdtSubValor{this, "Sub.Trib(R$)", "VALOR_SUB_TRIBUTARIA", {.semNegativo = true}};
    TCurrencyEdit EdtPerIPI{this, "IPI(%)", "PERC_IPI", {.semNegativo = true}};
    TCurrencyEdit EdtIPIValor{this, "IPI(R$)", "VALOR_IPI", {.semNegativo = true}};
    TCurrencyEdit EdtCusto{this, "Custo", "CUSTO", {.soLeitura = true, .colunas = 2}};

private:
    // An amount is that of one item only.
    std::vector<Campo*> herdados() { return {&EdtCFOP, &EdtCodGRP, &EdtCST, &EdtPercBCR, &EdtPerIPI}; }
    bool importados() const { return importada(entrada_); }
    QString recusaDoCfop(const QString& cfop) const;
    void confereItem();
    void confereReducao();
    void confereCusto();
    void propoe();
    void achouProduto(const Linha& produto);
    Currency fatorGuardado() const;
    void mostraUnidades();
    void converte();
    void totaliza();
    Currency aliquota() const;
    Linha valores() const;
    void somaImpostos(Transacao& t) const;
    void formaPreco();

    Linha entrada_, classificacao_;
    bool noEstado_ = false;
    TaxasDaEntrada taxas_;
    Acao aoMudar_;
};

}  // namespace estoque
