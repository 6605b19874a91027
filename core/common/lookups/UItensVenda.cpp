/*
 * Lists what was sold in one sale, in the order of the items, with each total worked out by the
 * query. Cancelled items stay in the list and are told apart by their colour.
 */
#include "core/forms/telas.h"

// Shows the items of the sale COD_VEN.
struct TFrmItensVenda : TForm {
    Janela janela{this, "Itens da Venda", 9};
    TDBGrid DBGrid{this,
        {{"ORD", "ORDEM"}, {"COD.", "COD_PRO"}, {"COD.BARRA", "CODIGO_BARRA_PRO"}, {"PRODUTO", "NOME_PRO"}, {"QUANT.", "QUANT"},
            {.titulo = "VALOR", .campo = "VALOR", .mascara = ",0.00##"}, {.titulo = "DESC.", .campo = "DESCONTO", .mascara = ",0.00"},
            {.titulo = "TOTAL", .campo = "TOTAL", .mascara = ",0.00"}},
        {.linhas = 12, .busca = "NOME_PRO"}};
    TLegenda legenda{this, {{.texto = "Cancelado", .letra = vermelho}}};
    TSair BtnSair{this};

    TFrmItensVenda() {
        // Goes with the legend below the grid: red must mean the same in both.
        DBGrid.corDoTexto = [](const Linha& item) { return item["CANCELADO"].sim() ? vermelho : tinta; };
    }

    void abre(const Linha& venda) override {
        // A null discount would make the total null, so it counts as 0: 6.95 * 0.4 gives 2.78, and
        // 27.9 * 3 - 1.2 gives 82.5.
        DBGrid.carrega(
            leTabela("SELECT I.*, P.NOME_PRO, P.CODIGO_BARRA_PRO, I.VALOR * I.QUANT - COALESCE(I.DESCONTO, 0) TOTAL "
                     "FROM ITENS_VENDA I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_VEN = :VENDA ORDER BY I.ORDEM",
                {{"VENDA", venda.ou("COD_VEN")}}));
    }
};

static Tela tela = Tela::de<TFrmItensVenda>().exemplo([] { return Linha{{"COD_VEN", 1}}; });
