#pragma once

#include "core/forms/telas.h"

// The last sale of a product in the current company, and its purchases one at a time. Its members stand in the given place.
class HistoricoDoProduto {
public:
    explicit HistoricoDoProduto(Lugar* lugar) : lugar_(lugar) {}

    void mostra(int produto);  // 0 empties it

private:
    struct Texto : TEdit {
        Texto(Lugar* lugar, const QString& rotulo, int colunas, const QString& grupo = {})
            : TEdit(lugar, rotulo, {}, {.soLeitura = true, .colunas = colunas, .grupo = grupo, .sempreLivre = true}) {}
    };
    struct Numero : Texto {
        Numero(Lugar* lugar, const QString& rotulo) : Texto(lugar, rotulo, 1) { edicao().setAlignment(Qt::AlignRight | Qt::AlignVCenter); }
    };

    void mostraVenda(int produto);
    void vaiPara(int compra);

    Lugar* lugar_;
    Tabela compras_;
    int compra_ = 0;

public:
    Texto dataDaVenda{lugar_, "Data:", 1, "Última Venda"};
    Texto cliente{lugar_, "Cliente:", 4};
    Numero quantidadeVendida{lugar_, "Quant.:"};
    Numero valorDaVenda{lugar_, "Valor Unitário:"};
    Numero cupom{lugar_, "Cupom Fiscal:"};
    Numero notaDaVenda{lugar_, "Nota Fiscal:"};

    Texto empresa{lugar_, "Empresa:", 3, "Compras"};
    Texto emissao{lugar_, "Data Emissão:", 1};
    Texto entrada{lugar_, "Data Entrada:", 1};
    Texto fornecedor{lugar_, "Fornecedor:", 4};
    TEdit notaDaCompra{lugar_, "Nota Fiscal:", {}, {.soLeitura = true, .colunas = 1, .novaLinha = true, .sempreLivre = true}};
    Numero quantidadeComprada{lugar_, "Quant.:"};
    Numero valorDaCompra{lugar_, "Valor Unitário:"};
    Numero frete{lugar_, "Frete:"};
    Numero desconto{lugar_, "Vl.Desconto:"};
    Numero acrescimo{lugar_, "Vl.Acréscimo:"};
    Numero substituicao{lugar_, "Vl.Sub.Trib.:"};
    Numero icms{lugar_, "ICMS:"};
    Numero ipi{lugar_, "IPI:"};

    TBotao BtnPrimeira{lugar_, "Primeira Compra", "", [this] { vaiPara(0); }, {.novoGrupo = true, .colunas = 2}};
    TBotao BtnAnterior{lugar_, "Compra Anterior", "", [this] { vaiPara(compra_ - 1); }, {.repete = true, .colunas = 2}};
    TBotao BtnProxima{lugar_, "Próxima Compra", "", [this] { vaiPara(compra_ + 1); }, {.repete = true, .colunas = 2}};
    TBotao BtnUltima{lugar_, "Última Compra", "", [this] { vaiPara(compras_.tamanho() - 1); }, {.colunas = 2}};
};
