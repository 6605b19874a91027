#include "core/reports/relatorio.h"
#include "platform/base/ini.h"

namespace {

constexpr char secaoDaEscolha[] = "PosicaoCombobox", chaveDaEscolha[] = "FrmRelConferencia.chkAdiantamento";
constexpr char todos[] = "00 - TODOS";

const QString daSelecao = " WHERE V.COD_EMP = :CODEMP AND V.CANCELADA_VEN = 0 AND {ONDE} ";
const QString pagos = " FROM PAGAMENTOS_DE_VENDA V WHERE V.COD_EMP = :CODEMP AND IIF(V.TROCO, -V.VALOR, V.VALOR) > 0 AND {ONDE} ";
const QString formaDoAdiantamento = "COALESCE(NULLIF(TRIM(A.FORMASPAGTO), ''), 'DINHEIRO')";

QString escolhido(const TListaDeCodigos& lista) { return lista.todos() ? "Todos" : lista.currentText(); }

void completaConferencia(DadosDaLista& dados) {
    dados.variaveis.poe("SUBTOTAL", QString("R$ " + dados.resumos[0].soma("TOTAL").formata(u"0.00")));
    dados.detalhes[1].calcula("TEXTO", [](const Linha& adiantamento) {
        return QString("* Adiantamento no valor de R$ %1 em %2")
            .arg(adiantamento["VALOR"].moeda().formata(), adiantamento["FORMA"].texto());
    });
}

}  // namespace

struct TFrmRelConferencia : TFrmRelatorio {
    Janela janela{this, "Relatório de Conferência"};
    TPeriodo Periodo{this, "Período", "V.DATA_VEN"};
    TUmOuTodos EdtCodCli{this, "Cliente", "TFrmConsCli", "V.COD_CLI", {}, {.colunas = 4}};
    TListaDeCodigos ComboCaixa{
        this, "Caixa", "V.COD_CAI", codigosENomes("COD_CAI", "DESC_CAI", "CAIXA WHERE COD_EMP = :CODEMP"), todos, {.colunas = 3}};
    TListaDeCodigos ComboOperador{this, "Operador", "V.COD_USU", codigosENomes("COD_USU", "NOME_USU", "USUARIO"), todos, {.colunas = 3}};
    TListaDeCodigos ComboTipo{
        this, "Tipo de Venda", "V.COD_TPV", codigosENomes("COD_TPV", "NOME_TPV", "TIPO_VENDA"), todos, {.colunas = 3}};
    TListaDeCodigos ComboVendedor{
        this, "Vendedor", "V.COD_VEND", codigosENomes("COD_VEND", "NOME_VEND", "VENDEDOR", 3), todos, {.colunas = 3}};
    TCheckBox chkAdiantamento{this, "Mostrar Adiantamento"};

    TFrmRelConferencia() {
        chkAdiantamento.aoMudar([this] { GravaIni(iniDaEstacao, secaoDaEscolha, chaveDaEscolha, chkAdiantamento ? "-1" : "0"); });
    }

    void abre(const Linha&) override { chkAdiantamento = LeIni(iniDaEstacao, secaoDaEscolha, chaveDaEscolha).toInt() != 0 ? "S" : "N"; }

    ListaImpressa lista() const override {
        const QString adiantamentos =
            " FROM VENDAS V JOIN ADIANTAMENTO_CONTA_CLIENTE A ON A.CODIGO = V.COD_CONTA + 0" + daSelecao + "AND :MOSTRAR = 'S' ";
        return {.sql =
                    "SELECT V.COD_VEN, V.DATA_VEN, V.COD_EMP, V.CANCELADA_VEN, V.TOTAL_VEN, L.NOME_CLI, T.NOME_TPV, V.NFCE_NUM, "
                    "V.NFCE_SERIE, M.DESCRICAO QUARTO, V.COD_CONTA FROM VENDAS V LEFT JOIN CLIENTE L ON L.COD_CLI = V.COD_CLI "
                    "LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV LEFT JOIN CONTA_CLIENTE C ON C.CODIGO = V.COD_CONTA "
                    "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA" +
                    daSelecao + "ORDER BY V.DATA_VEN, V.COD_VEN",
            .parametros = {{"MOSTRAR", chkAdiantamento}},
            .variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()}, {"CAIXA", escolhido(ComboCaixa)},
                {"OPERADOR", escolhido(ComboOperador)}, {"TIPO_VENDA", escolhido(ComboTipo)}, {"VENDEDOR", escolhido(ComboVendedor)},
                {"CLIENTE", EdtCodCli.todos() ? "Todos" : QString(EdtCodCli.texto() + " - " + EdtCodCli.nome())},
                {"COM_ADIANTAMENTO", chkAdiantamento}},
            .completa = completaConferencia,
            .modelo = "Report\\Hotel\\Conferencia.fr3",
            .nome = "VENDAS",
            .detalhes = {{.sql = "SELECT V.COD_VEN, V.COD_FORMA, V.DESCRICAO, IIF(V.TROCO, -V.VALOR, V.VALOR) VALOR" + pagos +
                                 "ORDER BY V.TROCO, V.COD_FORMA",
                             .chave = "COD_VEN",
                             .nome = "Pagamentos"},
                {.sql = "SELECT V.COD_VEN, A.*, " + formaDoAdiantamento + " FORMA" + adiantamentos + "ORDER BY A.ORDEM",
                    .chave = "COD_VEN",
                    .nome = "Adiantamento"}},
            .resumos = {
                {.sql = "SELECT T.NOME_TPV FORMA, SUM(V.TOTAL_VEN) TOTAL FROM VENDAS V LEFT JOIN TIPO_VENDA T ON T.COD_TPV = V.COD_TPV" +
                        daSelecao + "GROUP BY V.COD_TPV, 1 ORDER BY V.COD_TPV",
                    .nome = "FORMAS"},
                {.sql = "SELECT V.DESCRICAO || ':' FORMA, SUM(V.VALOR) TOTAL" + pagos + "GROUP BY 1 ORDER BY 1", .nome = "FormasPagto"},
                {.sql = "SELECT " + formaDoAdiantamento + " FORMA, SUM(A.VALOR) TOTAL" + adiantamentos + "GROUP BY 1 ORDER BY 1",
                    .nome = "TotAdiantamento"}}};
    }
};

static Tela tela = Tela::de<TFrmRelConferencia>();
