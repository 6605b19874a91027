#include "composicao_do_kit.h"
#include "platform/report/impresso.h"

// Is given the kit's COD_PRO and NOME_PRO.
struct TFrmProdutosComposicao : TForm {
    Janela janela{this, "Produtos Composição", 9};
    TEdit EdtKit{this, "Produto", "", {.soLeitura = true, .colunas = 9}};
    ComposicaoDoKit Componentes{this};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }};
    TSair BtnSair{this};

    void abre(const Linha& kit) override {
        EdtKit = kit["COD_PRO"].texto() + " - " + kit["NOME_PRO"].texto();
        Componentes.doProduto(kit["COD_PRO"]);
        Componentes.DBGrid.vaiPara(Componentes.DBGrid.linhas().tamanho() - 1);
        Componentes.EdtCodPro.focaliza();
    }

    void imprime() {
        Relatorio relatorio("Report\\ProdutosCompostos.fr3");
        relatorio.dados("DADOS", Componentes.DBGrid.linhas()).variavel("empresa", sessao().sRazaoEmpresa).variavel("kit", EdtKit);
        relatorio.imprime({.visualiza = true});
    }
};

static Tela tela = Tela::de<TFrmProdutosComposicao>().exemplo([] { return leLinha("SELECT * FROM PRODUTO WHERE COMPOSICAO_VENDA = 1"); });
