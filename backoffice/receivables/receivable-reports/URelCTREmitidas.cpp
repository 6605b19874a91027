#include "core/reports/relatorio.h"

struct TFrmRelCTREmitidas : TFrmRelatorio {
    Janela janela{this, "Relatório das Contas a Receber por Emissão"};
    TPeriodo Periodo{this, "Período", "R.DATA_CTR"};
    TEmpresas CheckEmp{this, "R.COD_EMP + 0"};
    TOrdem RdgOrdem{this, "Ordem para Impressão", {{"Alfabética", "C.NOME_CLI, R.COD_CTR"}, {"Código", "R.COD_CTR"}}, {.colunas = 2}};

    // The rest of a part payment is not issued again, but goods may have come back against it.
    ListaImpressa lista() const override {
        return {.titulo = "Relatório das contas emitidas no período: " + Periodo.texto().replace(" a ", " à "),
            .sql =
                "SELECT R.COD_CTR, R.SEQUENCIA_CTR, R.COD_EMP, R.CAIXA_EMISSAO_CTR, R.DATA_CTR, R.VALOR_CTR, C.NOME_CLI, "
                "(SELECT COALESCE(SUM(P.DEVOLUCAO_CTR), 0) FROM CONTAS_RECEBER P WHERE P.COD_CTR = R.COD_CTR) DEVOLUCAO_CTR "
                "FROM PARCELAS_A_RECEBER R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
                "WHERE R.SEQUENCIA_CTR = 1 AND {ONDE} ORDER BY {ORDEM}",
            .colunas = {{"Cod.", "COD_CTR"}, {"Seq", "SEQUENCIA_CTR"}, {"Emp", "COD_EMP"}, {"Caixa", "CAIXA_EMISSAO_CTR"},
                {"Emissão", "DATA_CTR"}, {"Descrição do Cliente", "NOME_CLI"}, {"Valor Bruto", "VALOR_CTR", dinheiro, somada},
                {"Devol.", "DEVOLUCAO_CTR", dinheiro, somada}, {"Valor Liq.", "VALOR_CTR - DEVOLUCAO_CTR", dinheiro, somada}},
            .total = "TOTAL"};
    }
};

static Tela tela = Tela::de<TFrmRelCTREmitidas>();
