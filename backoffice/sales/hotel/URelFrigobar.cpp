#include "core/common/minibar/frigobar.h"
#include "core/reports/relatorio.h"

struct TFrmRelFrigobar : TFrmRelatorio {
    Janela janela{this, "Relatório de Reabastecimento do Frigobar"};
    TQuarto EdtQuarto{this};
    TCheckBox CheckConsumidos{this, "Apenas produtos consumidos", "", {.novaLinha = true}};
    TBotao BtnAbastecer{this, "&Abastecer", "", "TfrmReabastecimento"};

    ListaImpressa lista() const override {
        return {
            .sql =
                "SELECT M.IDFRIGOBAR, M.COD, M.DESCRICAO, M.DESCRICAO || COALESCE(' - ' || P.NOME_PRO, '') QUARTO, F.DESCRICAO FRIGOBAR "
                "FROM MESAS_ADICIONAIS M JOIN FRIGOBAR F ON F.COD_EMP = M.COD_EMP AND F.IDFRIGOBAR = M.IDFRIGOBAR "
                "JOIN CONTA_CLIENTE C ON C.COD_EMP = M.COD_EMP AND C.CONTA = M.COD AND C.STATUS IN (0, 4) "
                "LEFT JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO WHERE M.COD_EMP = :CODEMP AND {ONDE} ORDER BY M.DESCRICAO",
            .modelo = "Report\\Hotel\\Frigobar.fr3",
            .nome = "FRIGOBAR",
            .detalhes = {
                {.sql = estoqueDoFrigobar(ContasDoQuarto::Abertas, "{ONDE}", bool(CheckConsumidos)), .chave = "COD", .nome = "ITENS"}}};
    }
};

static Tela tela = Tela::de<TFrmRelFrigobar>();
