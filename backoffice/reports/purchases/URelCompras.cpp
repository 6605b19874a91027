#include "core/reports/relatorio.h"

struct TFrmRelEntradas : TFrmRelatorio {
    enum Tipo { Notas, Itens, PorGrupoDeIcms, Duplicatas };

    Janela janela{this, "Relatório de Entradas"};
    TComboBox RDG{this, "Relatório", "",
        {{"Nota Fiscal de Entrada"}, {"Itens da Nota Fiscal de Entrada"}, {"Agrupada por Grupo de Icms"}, {"Duplicatas [Contas a Pagar]"}},
        {.colunas = 4}};
    TEmpresas CheckEmp{this, "E.COD_EMP"};
    TPeriodo Periodo{this, "Período", "E.DATAEMI_ENT", {.novaLinha = true}};
    TComboBox ComboCons{this, "Impressão por", "", {{"DATA EMISSÃO"}, {"DATA ENTRADA"}}, {.colunas = 2}};
    TFiltro RdgTipo{this, "Pagamento", {{"A Vista", "E.TIPO_ENT = 'V'"}, {"A Prazo", "E.TIPO_ENT = 'P'"}, {"Todas"}}, {.inicial = "Todas"}};
    TUmOuTodos EdtCodFor{this, "Fornecedor", "TFrmConsFor", "E.COD_FOR", "Todos os Fornecedores"};

    bool porEmissao() const { return ComboCons.indice() == 0 && RDG.indice() != PorGrupoDeIcms; }
    QString data() const { return porEmissao() ? "DATAEMI_ENT" : "DATAENT_ENT"; }
    QString dataEPeriodo() const {
        return QString("por Data de %1 no período: ").arg(porEmissao() ? "Emissão" : "Entrada") + Periodo.texto();
    }

    void acerta() override { Periodo.sobre("E." + data()); }

    ListaImpressa lista() const override {
        if (RDG.indice() == Itens) return itens();
        return RDG.indice() == PorGrupoDeIcms ? porGrupoDeIcms() : notas();
    }

    ListaImpressa notas() const {
        ListaImpressa lista{.titulo = "Relatório de Entradas " + dataEPeriodo(),
            .sql =
                "SELECT E.COD_ENT, E.COD_EMP, E.DATAEMI_ENT, E.DATAENT_ENT, E.TOTAL_ENT, E.NUMNF_ENT, E.TIPO_ENT, F.RAZAO_FOR "
                "FROM ENTRADAS E JOIN FORNECEDOR F ON F.COD_FOR = E.COD_FOR WHERE {ONDE} ORDER BY " +
                data() + ", E.COD_ENT",
            .colunas = {{"Cód.", "COD_ENT"}, {"Emissão", "DATAEMI_ENT"}, {"Entrada", "DATAENT_ENT"}, {"Fornecedor", "RAZAO_FOR"},
                {"N.Fiscal", "NUMNF_ENT"}, {"Total", "TOTAL_ENT", dinheiro, somada}, {"Emp.", "COD_EMP"},
                {"Tipo", "se(TIPO_ENT = 'V'; 'A VISTA'; 'A PRAZO')"}},
            .total = "Total:"};
        if (RDG.indice() != Duplicatas) return lista;
        lista.detalhes = {{.sql = "SELECT E.COD_ENT, P.TIPO_DOC_CTP, P.NUM_DOC_CTP, P.VALOR_CTP, P.DTVENCTO_CTP, P.DTPAGTO_CTP "
                                  "FROM ENTRADAS E JOIN CONTAS_PAGAR P ON P.COD_ENTRADA = E.COD_ENT WHERE {ONDE} ORDER BY P.DTVENCTO_CTP",
            .chave = "COD_ENT",
            .colunas = {{"tipo", "TIPO_DOC_CTP"}, {"Núm.documento", "NUM_DOC_CTP"}, {"vencimento", "DTVENCTO_CTP"},
                {"valor", "VALOR_CTP", dinheiro}, {"pagto", "DTPAGTO_CTP"}}}};
        return lista;
    }

    ListaImpressa itens() const {
        return {.titulo = "Relatório dos Itens das Entradas " + dataEPeriodo(),
            .sql =
                "SELECT I.CUSTO, I.QTD_PRO, E.DATAENT_ENT, E.DATAEMI_ENT, E.NUMNF_ENT, F.RAZAO_FOR, P.NOME_PRO FROM ENTRADAS E "
                "JOIN ITENS_ENTRADA I ON I.COD_ENT = E.COD_ENT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
                "JOIN FORNECEDOR F ON F.COD_FOR = E.COD_FOR WHERE {ONDE} ORDER BY " +
                data() + ", I.COD_ENT, I.ORDEM",
            .colunas = {{porEmissao() ? "Dt.Emissão" : "Dt.Entrada", data()}, {"Produto", "NOME_PRO"}, {"N.Fiscal", "NUMNF_ENT"},
                {"Fornecedor", "RAZAO_FOR"}, {"Quant.", "QTD_PRO", ",#0.00"}, {"Custo", "CUSTO", ",#0.000"},
                {"Total", "CUSTO * QTD_PRO", dinheiro, somada}},
            .total = "Total:"};
    }

    ListaImpressa porGrupoDeIcms() const {
        return {.titulo = "Relatório do Resumo das Entradas por Grupo de ICMS no Período: " + Periodo.texto(),
            .sql =
                "SELECT G.COD_GRP, G.NOME_GRP, SUM(I.VALOR_TOTAL) TOTAL FROM ENTRADAS E JOIN ITENS_ENTRADA I ON I.COD_ENT = E.COD_ENT "
                "JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST WHERE {ONDE} GROUP BY 1, 2",
            .ignora = {&RdgTipo},
            .colunas = {{"Grupo de ICMS", "NOME_GRP"}, {"Total", "TOTAL", dinheiro, somada},
                {"Percentual", "se(TOTAL > 0; TOTAL * 100 / total(TOTAL); 0)", ",#0.00%"}},
            .total = "Total:"};
    }
};

struct TFrmRelExtratoFor : TFrmRelatorio {
    Janela janela{this, "Relatório de Extrato de Fornecedor"};
    TPeriodo Periodo{this, "Período", ""};
    TEmpresas CheckEmp{this, "COD_EMP"};
    TUmOuTodos EdtCod{this, "Fornecedor", "TFrmConsFor", "COD_FOR", {}, {.falta = "Digite o código do fornecedor", .colunas = 6}};

    ListaImpressa lista() const override {
        return {.titulo = "Relatório de Extrato de Fornecedor no Período: " + Periodo.texto(),
            .filtros = {EdtCod.legenda()},
            .papel = ListaImpressa::A4,
            .sql =
                "SELECT * FROM CONTAS_PAGAR WHERE {ONDE} "
                "AND (DATA_CTP BETWEEN :DATAINI AND :DATAFIN OR DTPAGTO_CTP BETWEEN :DATAINI AND :DATAFIN) ORDER BY COD_CPT",
            .colunas = {{"Cód.", "COD_CPT"}, {"Emissão", "DATA_CTP"}, {"Vencto", "DTVENCTO_CTP"}, {"Pagto.", "DTPAGTO_CTP"},
                {"Valor", "VALOR_CTP", dinheiro, somada}, {"Acréscimo", "ACRESCIMO_CTP", dinheiro, somada},
                {"Desconto", "DESCONTO_CTP", dinheiro, somada}, {"Valor Pago", "VALOR_PAGO_CTP", dinheiro, somada},
                {"Seq", "SEQUENCIA_CTP"}, {"Documento", "NUM_DOC_CTP"}, {"Emp", "COD_EMP"}}};
    }
};

struct TFrmRelPagas : TFrmRelatorio {
    Janela janela{this, "Relatório de Contas Pagas"};
    TPeriodo Periodo{this, "Período", "P.DTPAGTO_CTP"};
    TEmpresas CheckEmp{this, "P.COD_EMP"};
    TFaixa Fornecedores{this, "Fornecedor", "TFrmConsFor", "P.COD_FOR", "Todos os Fornecedores",
        "O fornecedor final não pode ser menor que o fornecedor inicial"};
    TUmOuTodos EdtCodCla{this, "Classificação", "TFrmConsClassifContasPagar", "P.COD_CLASSIFICACAO", "Todos as Classificações"};
    TRadioGroup Rdg{this, "Agrupado por", "", {{"Data Pagamento"}, {"Fornecedor"}}, {.novaLinha = true}};

    TFrmRelPagas() { EdtCodCla.palavraDeTodos = "Todas"; }

    ListaImpressa lista() const override {
        const bool porData = Rdg.indice() == 0;
        const ListaImpressa::Grupo dia{"P.DTPAGTO_CTP", "Pagto: [DTPAGTO_CTP]"}, fornecedor{"P.COD_FOR", "[COD_FOR] - [RAZAO_FOR]"};
        return {.titulo = QString("Relatório de Contas %1 no Período: ").arg(porData ? "Pagas" : "a Pagar") + Periodo.texto(),
            .filtros = {EdtCodCla.legenda()},
            .sql =
                "SELECT P.*, F.RAZAO_FOR FROM CONTAS_PAGAR P JOIN FORNECEDOR F ON F.COD_FOR = P.COD_FOR "
                "WHERE {ONDE} ORDER BY {ORDEM}, P.COD_FOR, P.DTPAGTO_CTP, P.COD_CPT",
            .grupos = {porData ? dia : fornecedor},
            .colunas = {{"Cód.", "COD_CPT"}, {"Emissão", "DATA_CTP"}, {.titulo = "Fornecedor", .campo = "RAZAO_FOR", .mostra = porData},
                {"Num.doc.", "NUM_DOC_CTP"}, {"Valor", "VALOR_CTP", dinheiro, somada}, {"Vencto.", "DTVENCTO_CTP"},
                {"Valor Pago", "VALOR_PAGO_CTP", dinheiro, somada}, {.titulo = "Pagto", .campo = "DTPAGTO_CTP", .mostra = !porData},
                {.titulo = "Observação", .campo = "OBS_CTP", .mostra = !porData}, {"Acresc.", "ACRESCIMO_CTP", dinheiro, somada},
                {"Desc.", "DESCONTO_CTP", dinheiro, somada}},
            .total = "TOTAL GERAL"};
    }
};

static Tela telas[] = {Tela::de<TFrmRelEntradas>(), Tela::de<TFrmRelExtratoFor>(), Tela::de<TFrmRelPagas>()};
