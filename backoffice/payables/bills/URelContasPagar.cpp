#include "core/reports/relatorio.h"

struct TFrmRelContasAPagar : TFrmRelatorio {
    Janela janela{this, "Relatório de Contas a Pagar"};
    TPeriodo Periodo{this, "Período", ""};
    TFiltro RdgData{this, "Emissão/Vencimento",
        {{"Por Vencimento", "C.DTVENCTO_CTP BETWEEN :DATAINI AND :DATAFIN AND C.DTPAGTO_CTP IS NULL"},
            {"Por Emissão", "C.DATA_CTP BETWEEN :DATAINI AND :DATAFIN AND C.DTPAGTO_CTP IS NULL"},
            {"Contabil", "C.DATA_CTP <= :DATAFIN AND (C.DTPAGTO_CTP IS NULL OR C.DTPAGTO_CTP > :DATAFIN)"}}};
    TEmpresas CheckEmp{this, "C.COD_EMP"};
    TFaixa Fornecedores{this, "Fornecedor", "TFrmConsFor", "C.COD_FOR", "Todos os Fornecedores",
        "O fornecedor final não pode ser menor que o fornecedor inicial"};
    TUmOuTodos EdtCodCla{this, "Classificação", "TFrmConsClassifContasPagar", "C.COD_CLASSIFICACAO", "Todos as Classificações"};
    TRadioGroup Rdg{this, "Agrupado por", "", {{"Data"}, {"Fornecedor"}}};

    TFrmRelContasAPagar() { EdtCodCla.palavraDeTodos = "Todas"; }

    ListaImpressa lista() const override {
        const bool porFornecedor = Rdg.indice() == 1, porEmissao = !porFornecedor && RdgData.indice() == 1;
        using Grupo = ListaImpressa::Grupo;
        return {.titulo = "Relatório de Contas a Pagar no Período: " + Periodo.texto(),
            .filtros = {EdtCodCla.legenda(), RdgData.currentText()},
            .sql =
                "SELECT C.*, F.RAZAO_FOR FROM CONTAS_PAGAR C JOIN FORNECEDOR F ON F.COD_FOR = C.COD_FOR WHERE {ONDE} "
                "ORDER BY {ORDEM}, C.COD_FOR, C.DTVENCTO_CTP, C.COD_CPT, C.SEQUENCIA_CTP",
            .grupos = {porFornecedor ? Grupo{"C.COD_FOR", "[COD_FOR] - [RAZAO_FOR]", "F.RAZAO_FOR"}
                       : porEmissao  ? Grupo{"C.DATA_CTP", "Emissão. [DATA_CTP]"}
                                     : Grupo{"C.DTVENCTO_CTP", "Venc. [DTVENCTO_CTP]"}},
            .colunas = {{"Cód.", "COD_CPT"}, {"Seq.", "SEQUENCIA_CTP"}, {.titulo = "Emissão", .campo = "DATA_CTP", .mostra = !porEmissao},
                {.titulo = "Vencto.", .campo = "DTVENCTO_CTP", .mostra = porFornecedor || porEmissao},
                {.titulo = "Fornecedor", .campo = "RAZAO_FOR", .mostra = !porFornecedor},
                {.titulo = "Tipo Documento", .campo = "TIPO_DOC_CTP", .mostra = porFornecedor}, {"Num.doc.", "NUM_DOC_CTP"},
                {"Valor", "VALOR_CTP", dinheiro, somada}, {"Observação", "OBS_CTP"}},
            .total = "TOTAL GERAL"};
    }
};

static Tela tela = Tela::de<TFrmRelContasAPagar>();
