#include "historico_do_produto.h"

// Is given COD_PRO and NOME_PRO.
struct TFrmUltimaCompra : TForm {
    Janela janela{this, "Última Compra / Venda", 9};
    TAlignEdit EdtCodPro{this, "Código", "", {.soLeitura = true}};
    TEdit EdtNomePro{this, "Produto", "", {.soLeitura = true, .colunas = 8}};
    HistoricoDoProduto historico{this};
    TSair BtnSair{this};

    void abre(const Linha& produto) override {
        EdtCodPro = produto["COD_PRO"];
        EdtNomePro = produto["NOME_PRO"];
        historico.mostra(EdtCodPro.codigo());
    }
};

static Tela tela = Tela::de<TFrmUltimaCompra>().exemplo([] { return leLinha("SELECT * FROM PRODUTO WHERE COD_PRO = 1"); });
