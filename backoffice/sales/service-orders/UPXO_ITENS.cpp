#include "ordem_de_servico.h"
#include "paginas_da_ordem.h"

// The items of the order COD.
struct TfrmPXO_ITENS : TForm {
    Janela janela{this, "Visualização de itens anteriores", 9};
    TDBGrid DBGrid{this, vendas::colunasDosItens()};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        DBGrid.corDoFundo = vendas::fundoDoItem;
        DBGrid.carrega(vendas::itensDaOrdem(valores["COD"].inteiro()));
    }
};

static Tela tela = Tela::de<TfrmPXO_ITENS>().exemplo([] { return Linha{{"COD", 1}}; });
