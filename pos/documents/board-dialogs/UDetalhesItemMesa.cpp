#include "core/forms/ficha.h"
#include "lista_de_itens.h"
#include "pos/documents/accounts/conta.h"

using namespace pos;

// The line ORDEM of the account CODIGO, with who added and who cancelled it.
struct TfrmDetalhesItemMesa : TForm {
    Janela janela{this, "Detalhes do Item"};
    Ficha ficha;
    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return false; }

    TEdit EdtOrdem{this, "Ordem", "ORDEM", {.colunas = 1}};
    TEdit EdtBarras{this, "Código Barras", "CODIGO_BARRA_PRO", {.colunas = 2}};
    TEdit EdtGarcom{this, "Garçom/Vendedor", "NOME_VEND", {.colunas = 3}};
    TEdit EdtProduto{this, "Descrição do Produto", "NOME_PRO", {.colunas = 6}};
    TCurrencyEdit EdtValor{this, "Valor Unidade", "VALOR", {.colunas = 2}};
    TCurrencyEdit EdtQuant{this, "Quantidade", "QUANT", {.casas = 3, .colunas = 2}};
    TCurrencyEdit EdtTotal{this, "Total", "TOTAL", {.colunas = 2}};
    TEdit EdtInseridoEm{this, "Data Hora", "INSERT_DH", {.colunas = 2, .grupo = "Dados da Inserção"}};
    TEdit EdtInseridoNo{this, "Terminal", "INSERT_PC", {.colunas = 2}};
    TEdit EdtInseridoPor{this, "Usuário", "INSERT_USER", {.colunas = 2}};
    TEdit EdtCanceladoEm{this, "Data Hora", "CANCEL_DH", {.colunas = 2, .grupo = "Dados do Cancelamento"}};
    TEdit EdtCanceladoNo{this, "Terminal", "CANCEL_PC", {.colunas = 2}};
    TEdit EdtCanceladoPor{this, "Usuário", "CANCEL_USER", {.colunas = 2}};
    TSair BtnFechar{this, "Fechar"};

    void abre(const Linha& valores) override {
        const Tabela itens = leConta(valores.ou("CODIGO").inteiro()).itens;
        const int posicao = itens.vazia() ? -1 : itens.procura({{"ORDEM", valores.ou("ORDEM")}});
        exige(posicao >= 0, "O item não está mais nesta conta");
        for (Campo* campo : ficha.campos()) campo->poe(itens[posicao][campo->coluna()]);
        BtnFechar.focaliza();
    }
};

static Tela tela = Tela::de<TfrmDetalhesItemMesa>().exemplo(contaDeExemplo);
