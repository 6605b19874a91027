#include "composicao_do_kit.h"
#include "core/forms/nao_gravado.h"
#include "core/reports/lista_impressa.h"

// Is given the kit's COD_PRO and NOME_PRO.
struct TFrmProdutosComposicao : TForm, ComNaoGravado {
    Janela janela{this, "Produtos Composição", 9};
    TEdit EdtKit{this, "Produto", "", {.soLeitura = true, .colunas = 9}};
    ComposicaoDoKit Componentes{this};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { emLista(lista(), Componentes.DBGrid.linhas()); }};
    TSair BtnSair{this};

    void abre(const Linha& kit) override {
        EdtKit = kit["COD_PRO"].texto() + " - " + kit["NOME_PRO"].texto();
        Componentes.doProduto(kit["COD_PRO"]);
        Componentes.DBGrid.vaiPara(Componentes.DBGrid.linhas().tamanho() - 1);
        Componentes.EdtCodPro.focaliza();
    }

    void acerta() override { anuncia(Componentes.aviso()); }

    bool naoGravado() const override { return Componentes.ficha.mexida(); }
    void fecha() override {
        if (naoGravado()) exigeDesistencia();
    }

    ListaImpressa lista() const {
        return {.titulo = "Relatório de Produtos Compostos",
            .filtros = {EdtKit.texto()},
            .papel = ListaImpressa::A4,
            .colunas = {
                {"Cód.", "COD_PRO_COMPOSICAO"}, {"Descrição", "NOME_PRO"}, {"Unidade", "UNIDADE"}, {"Quant.", "QUANT", quantidade}}};
    }

    void prova() override {
        TForm::prova();
        provaLista(classe(), lista(), {Componentes.DBGrid.linhas()});
    }
};

static Tela tela = Tela::de<TFrmProdutosComposicao>().exemplo([] { return leLinha("SELECT * FROM PRODUTO WHERE COMPOSICAO_VENDA = 1"); });
