#include "core/reports/relatorio.h"

namespace {

struct Agrupamento {
    const char *nome, *todos, *consulta, *coluna, *titulo;
};
constexpr Agrupamento agrupamentos[] = {{"Código", "Todos", "TFrmConsSecao", "", ""},
    {"Seção", "Todas as Seções", "TFrmConsSecao", "P.COD_SEC", "[COD_SEC] - [NOME_SEC]"},
    {"Fabricante", "Todos as Fabricantes", "TFrmConsLab", "P.COD_LAB", "[COD_LAB] - [NOME_LAB]"}};

struct TFrmRelPrecoPromocao : TFrmRelatorio {
    Janela janela{this, "Relatório de Preços Promocionais"};
    TOrdem Ordem{this, "Ordem para Impressão", {{"Código", "PRO.COD_PRO"}, {"Nome", "P.NOME_PRO"}}, {.inicial = "Nome", .colunas = 2}};
    TFiltro RdgTipo{this, "Tipo", {{"Geral"}, {"Seção"}, {"Fabricante"}}, {.colunas = 2}};
    TCheckBox Todos{this, "Todos", "", {.colunas = 6}};
    TCodigo Inicial{this, "Código Inicial", "", "TFrmConsSecao"};
    TCodigo Final{this, "Código Final", "", "TFrmConsSecao"};
    TFiltro RdgData{this, "Tipo",
        {{"Promoção", "PRO.DATA_TERMINO >= :DATAFIN AND PRO.DATA_INICIO <= :DATAINI"},
            {"Iniciando", "PRO.DATA_INICIO BETWEEN :DATAINI AND :DATAFIN"},
            {"Terminando", "PRO.DATA_TERMINO BETWEEN :DATAINI AND :DATAFIN"}},
        {.colunas = 2, .novaLinha = true}};
    TPeriodo Intervalo{this, "Intervalo", ""};

    TFrmRelPrecoPromocao() {
        for (Campo* escolha : std::initializer_list<Campo*>{&RdgTipo, &Todos})
            escolha->aoMudar([this] {
                for (TCodigo* ponta : {&Inicial, &Final}) {
                    ponta->limpa();
                    ponta->de(grupo().consulta);
                }
            });
    }

    bool geral() const { return RdgTipo.indice() <= 0; }
    const Agrupamento& grupo() const { return agrupamentos[std::max(RdgTipo.indice(), 0)]; }

    void acerta() override {
        Todos.rotula(grupo().todos);
        Todos.libera(!geral());
        Inicial.rotula(grupo().nome + QString(" Inicial"));
        Final.rotula(grupo().nome + QString(" Final"));
        for (TCodigo* ponta : {&Inicial, &Final}) ponta->libera(!geral() && !Todos);
    }

    ListaImpressa lista() const override {
        const bool comFaixa = !geral() && !Inicial.vazio() && !Final.vazio();
        return {.titulo = "Relatório de Produto Promocionais" + (geral() ? "" : " agrupado por " + RdgTipo.currentText()) +
                          (RdgData.indice() > 0 ? " [" + RdgData.currentText() + ']' : ""),
            .filtros = {Intervalo.legenda()},
            .sql =
                "SELECT PRO.COD_PRO, PRO.VALOR_PROMOCAO, PRO.COD_EMP, PRO.DATA_INICIO, PRO.DATA_TERMINO, P.NOME_PRO, P.VALOR_PRO, "
                "TRIM(DECODE(PRO.TIPO_PROMOCAO, 0, 'PANFLETO', 1, 'DA CASA', 2, 'VENCIMENTO')) TIPO, P.COD_SEC, P.COD_LAB, S.NOME_SEC, "
                "L.NOME_LAB FROM PROMOCOES PRO JOIN PRODUTO P ON P.COD_PRO = PRO.COD_PRO JOIN SECAO S ON S.COD_SEC = P.COD_SEC "
                "JOIN LABORATORIO L ON L.COD_LAB = P.COD_LAB WHERE {ONDE}" +
                (comFaixa ? QString(" AND %1 BETWEEN :DE AND :ATE").arg(grupo().coluna) : "") + " ORDER BY {ORDEM}",
            .parametros = {{"DE", Inicial.valor()}, {"ATE", Final.valor()}},
            .grupos = {{grupo().coluna, grupo().titulo}},
            .colunas = {{"Cód.", "COD_PRO"}, {"Descrição", "NOME_PRO"}, {"Valor", "VALOR_PRO", dinheiro},
                {"Promoção", "VALOR_PROMOCAO", dinheiro}, {"Inicio", "DATA_INICIO"}, {"Término", "DATA_TERMINO"}, {"Emp", "COD_EMP"},
                {"Tipo", "TIPO"}}};
    }

    void demonstra() override { Intervalo.inicio = QDate::currentDate(); }
};

Tela tela = Tela::de<TFrmRelPrecoPromocao>();

}  // namespace
