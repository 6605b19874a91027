#include "core/reports/relatorio.h"
#include "fluxo.h"

namespace {

const QString diasAbertos =
    " FROM FLUXO_ABRE_FECHA A LEFT JOIN SOMA_FLUXOS(A.COD_EMP, A.DATA) S ON TRUE "
    "WHERE A.AF = 'A' AND A.COD_EMP = :CODEMP AND A.DATA BETWEEN :DATAINI AND :DATAFIN";
const QString movimentosDoPeriodo =
    QString(pagar::sqlDoFluxo) + " WHERE F.COD_EMP = :CODEMP AND F.DATA_MOVIMENTO BETWEEN :DATAINI AND :DATAFIN";

// One row for each sale and form of payment.
const QString pagamentos =
    "(SELECT COD_FORMA, DESCRICAO FORMA, DATA_VEN, COD_VEN, COD_CONTA, COD_CAI, COD_CLI, SUM(VALOR) VALOR FROM PAGAMENTOS_DE_VENDA "
    "WHERE COD_EMP = :CODEMP AND DATA_VEN BETWEEN :DATAINI AND :DATAFIN AND VALOR > 0 AND NOT TROCO GROUP BY 1, 2, 3, 4, 5, 6, 7) P";

// The payment of sale P that an advance is part of: that of its name, else of its kind.
const QString formaDoAdiantamento =
    "(SELECT FIRST 1 F.COD_FORMA FROM PAGAMENTOS_DE_VENDA F WHERE F.COD_VEN = P.COD_VEN AND (F.DESCRICAO = A.FORMASPAGTO OR "
    "F.TIPO = TIPO_DO_ADIANTAMENTO(A.FORMASPAGTO)) "
    "ORDER BY IIF(F.DESCRICAO = A.FORMASPAGTO, 0, 1), F.COD_FORMA)";

}  // namespace

struct TfrmRelFluxoSel : TFrmRelatorio {
    Janela janela{this, "Relatório Fluxo de Caixa"};
    TRotulo Pedido{this, "Informe a data que deseja o relatório :"};
    TPeriodo Periodo{this, "Período", ""};
    TBotao btnTeste{this, "&Teste", "", [this] { imprime(conferenciaDoHotel()); }, {.dica = "Relatório de Conferência"}};
    TBotao BtnDia{this, "&Movimentos do Dia", "", [this] { imprime(movimentosDoDia()); }, {.dica = "Os movimentos da primeira data"}};

    TfrmRelFluxoSel() {
        BtnVis.rotula("&Imprimir");
        BtnImp.mostra(false);
    }

    Linha datas() const { return {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}}; }

    ListaImpressa lista() const override {
        return {
            .sql =
                "SELECT D.*, VALOR_INICIAL + SALDO_DIA - COALESCE(VALOR_RETIRADO, 0) SUBTOTAL FROM ("
                "SELECT A.COD, A.DATA, A.AF, A.COD_EMP, A.HORA, 'Aberto' STATUS, CAST(A.VALOR_COLOCADO AS NUMERIC(18,2)) VALOR_COLOCADO, "
                "CAST(A.VALOR_INICIAL AS NUMERIC(18,2)) VALOR_INICIAL, CAST(A.VALOR_FINAL AS NUMERIC(18,2)) VALOR_FINAL, "
                "CAST(A.VALOR_RETIRADO AS NUMERIC(18,2)) VALOR_RETIRADO, CAST(A.VALOR_RESTANTE AS NUMERIC(18,2)) VALOR_RESTANTE, "
                "S.TOTAL_C TOTAL_ENTRADA, S.TOTAL_D TOTAL_SAIDA, S.VALOR_MOVIMENTOS SALDO_DIA" +
                diasAbertos + ") D ORDER BY DATA",
            .variaveis = datas(),
            .modelo = "Report\\FluxoCaixa.fr3",
            .nome = "FLUXOS",
            .detalhes = {{.sql = movimentosDoPeriodo + " ORDER BY F.HORA_MOVIMENTO, F.COD", .chave = "DATA", .nome = "ITENS"},
                {.sql = "SELECT A.DATA, S.*" + diasAbertos, .chave = "DATA", .nome = "SOMA"}},
            .resumos = {{.sql = "SELECT ENTRADAS, SAIDAS, ENTRADAS - SAIDAS SALDO FROM (SELECT COALESCE(SUM(IIF(DC = 'C', VALOR_MOVIMENTO, "
                                "0)), 0) ENTRADAS, "
                                "COALESCE(SUM(IIF(DC = 'D', VALOR_MOVIMENTO, 0)), 0) SAIDAS FROM (" +
                                movimentosDoPeriodo + "))",
                .nome = "SOMAFINAL"}}};
    }

    ListaImpressa conferenciaDoHotel() const {
        return {.sql = "SELECT COD_FORMA, COD_FORMA CODIGO, FORMA DESCRICAO, SUM(VALOR) VALOR FROM " + pagamentos +
                       " GROUP BY 1, 2, 3 ORDER BY 1",
            .variaveis = datas(),
            .modelo = "Report\\Hotel\\FluxoCaixaHotel.fr3",
            .nome = "FormasPagto",
            .detalhes = {{.sql = "SELECT P.*, P.FORMA || ' - REF. ESTADIA - ' || COALESCE(C.NOME_CLI, '') || ' - APTO ' || COALESCE(("
                                 "SELECT TRIM(LEADING '0' FROM MAX(M.DESCRICAO)) FROM CONTA_CLIENTE K "
                                 "JOIN MESAS_ADICIONAIS M ON M.COD = K.CONTA AND M.COD_EMP = K.COD_EMP "
                                 "WHERE K.CODIGO = P.COD_CONTA AND K.COD_CAI = P.COD_CAI), '') DESCRICAO FROM " +
                                 pagamentos + " JOIN CLIENTE C ON C.COD_CLI = P.COD_CLI ORDER BY P.DATA_VEN, P.COD_VEN",
                             .chave = "COD_FORMA",
                             .nome = "VENDAS"},
                {.sql = "SELECT P.COD_FORMA, P.COD_VEN, A.CODIGO, '* Adiantamento em ' || COALESCE(NULLIF(A.FORMASPAGTO, ''), 'DINHEIRO') "
                        "TEXTO, A.VALOR FROM " +
                        pagamentos + " JOIN ADIANTAMENTO_CONTA_CLIENTE A ON A.CODIGO = P.COD_CONTA WHERE P.COD_FORMA = " +
                        formaDoAdiantamento + " ORDER BY A.ORDEM",
                    .chave = "COD_FORMA, COD_VEN",
                    .nome = "ADIANTAMENTO"}}};
    }

    ListaImpressa movimentosDoDia() const {
        return {.titulo = "Relatório Fluxo de Caixa",
            .filtros = {"Movimentos do caixa no dia: " + Periodo.inicio.texto()},
            .sql =
                QString(pagar::sqlDoFluxo) + " WHERE F.COD_EMP = :CODEMP AND F.DATA_MOVIMENTO = :DATAINI ORDER BY F.HORA_MOVIMENTO, F.COD",
            .sqlDasVariaveis = "SELECT * FROM SOMA_FLUXOS(:CODEMP, :DATAINI)",
            .colunas = {{"Data", "DATA_MOVIMENTO"}, {"Hora", "HORA_MOVIMENTO"}, {"Motivo", "MOTIVO"}, {"Espécie", "ESPECIE"}, {"D/C", "DC"},
                {"Valor", "VALOR_MOVIMENTO", emReais}},
            .fecho = {{"Total Débitos :", "TOTAL_D", emReais}, {"Total Créditos :", "TOTAL_C", emReais},
                {"Total C - D :", "VALOR_MOVIMENTOS", emReais}, {"Valor inicial do caixa :", "VALOR_INCIAL", emReais},
                {"Subtotal Caixa :", "VALOR_TOTAL", emReais}, {"Valor Retirado :", "RETIRADO", emReais},
                {"Total Restante :", "TOTAL_RESTANTE", emReais}}};
    }

    void prova() override {
        TFrmRelatorio::prova();
        provaCom([this] { return conferenciaDoHotel(); });
        provaCom([this] { return movimentosDoDia(); });
    }

    void demonstra() override { Periodo.inicio = QDate::currentDate().addDays(-1); }
};

static Tela tela = Tela::de<TfrmRelFluxoSel>();
