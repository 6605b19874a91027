#include <set>

#include "core/common/money/confirmacao.h"
#include "core/forms/andamento.h"
#include "core/forms/conferencias.h"
#include "core/forms/filtros.h"
#include "listas.h"
#include "platform/base/extenso.h"
#include "recibos.h"

using namespace receber;

namespace {

constexpr char modelo[] = "Recibo_Convenio.fr3";

// A null company or customer stands for all.
constexpr char doConvenio[] =
    "C.COD_CON = :CODCON AND R.DATA_CTR BETWEEN :DATAINI AND :DATAFIN AND R.COD_EMP + 0 = COALESCE(:EMPRESA, R.COD_EMP) "
    "AND R.COD_CLI + 0 = COALESCE(:CLIENTE, R.COD_CLI)";

Tabela devidoPorCliente(const Linha& busca) {
    return leTabela(
        QString("SELECT C.NOME_CLI, R.COD_CLI, R.COD_EMP, C.DOC_CLI, O.NOME_CON NOME_CONVENIO, O.RESPONSAVEL_CON RESPONSAVEL, "
                "O.CNPJ_CON CNPJ, E.RAZAO_EMP, E.CID_EMP || ' - ' || E.EST_EMP || ',' LOCAL_EMP, SUM(R.LIQUIDO) TOTAL "
                "FROM PARCELAS_A_RECEBER R JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI LEFT JOIN CONVENIO O ON O.COD_CON = C.COD_CON "
                "LEFT JOIN EMPRESA E ON E.COD_EMP = R.COD_EMP WHERE %1 AND R.DTPAGTO_CTR + 0 IS NULL "
                "GROUP BY 1, 2, 3, 4, 5, 6, 7, 8, 9")
            .arg(doConvenio),
        busca);
}

// The sum is taken afterwards, of the rows that this transaction wrote: no sale can slip in between a look and the settlement.
void baixaComoListado(Transacao& t, const Linha& busca, Currency listado, const Valor& tipo, QDate data) {
    t.procedimento("BAIXA_PARCELAS_CONVENIO",
        {busca["DATAINI"], busca["DATAFIN"], busca["CODCON"], tipo, sessao().iCaixa, busca["EMPRESA"], data, busca["CLIENTE"]});
    const Valor baixado = t.valor(QString("SELECT SUM(R.VLRPAGO_CTR) FROM CONTAS_RECEBER R JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
                                          "WHERE %1 AND R.RDB$RECORD_VERSION = CURRENT_TRANSACTION")
                                      .arg(doConvenio),
        busca);
    exige(baixado == listado,
        "As parcelas do convênio mudaram desde a consulta. Nada foi recebido.\nConfira o novo total e repita a operação.");
}

void imprimeRecibos(Tabela clientes, QDate data) {
    clientes.calcula("VALOR_EXTENSO", [](const Linha& cliente) { return extenso(cliente["TOTAL"].moeda()).toUpper(); });
    Relatorio recibos(QString("Report\\") + modelo);
    recibos.dados("CONVENIO", std::move(clientes)).variavel("data_extenso", dataPorExtenso(data));
    imprimeRelatorio(recibos, ListaImpressa::NaTela);
}

}  // namespace

struct TFrmRecConvenio : TForm {
    Janela janela{this, "Recebimento de Convênio", 9};
    Filtros filtros{this};
    TUmOuTodos cod_con{&filtros, "Convênio", "TFrmConsConvenio", ":CODCON", {}, {.falta = "Digite o Código do Convênio", .colunas = 5}};
    TPeriodo Periodo{&filtros, "Período", ""};
    TEmpresas CheckEmp{&filtros, ":EMPRESA", {.inicial = "S", .colunas = 2}};
    TUmOuTodos EdtCodCli{&filtros, "Cliente", "TFrmConsCli", ":CLIENTE", {}, {.colunas = 5}};
    TBotao BtnOK{&filtros, "&OK", "", [this] {
                     buscados = filtrosDe(*this).valores;
                     lista();
                 }};
    TDBGrid DBGrid1{this, {{"CLIENTE", "COD_CLI"}, {"DESCRIÇÃO DO CLIENTE", "NOME_CLI"}, {"TOTAL", "TOTAL"}}};
    TDateEdit EdtData{this, "Data do Recebimento", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TComboBox ComboTipo{this, "Tipo do Recebimento", "", {{"DINHEIRO", "D"}, {"CHEQUE", "C"}, {"DEPÓSITO", "B"}}, {.colunas = 2}};
    TCurrencyEdit EdtTotal{this, "Total", "TOTAL", soLido(2)};
    TBotao BtnRec{this, "&Receber", "", [this] { recebe(); }, {.principal = true}};
    TSair BtnSair{this};

    Linha buscados;  // by the last "OK"

    TFrmRecConvenio() {
        CheckEmp.todosComoNulo();
        EdtCodCli.todosComoNulo();
        EdtCodCli.aoMudar([this] {
            if (EdtCodCli.valor() == 0) EdtCodCli.limpa();
        });
        for (TUmOuTodos* devedor : {&cod_con, &EdtCodCli})
            devedor->aoMudar([this] { DBGrid1.esvazia(); });  // nobody settles one's debts under another's name
        EdtData.confirma([this] { return duvidaDoDiaPorVir(EdtData); });
    }

    void acerta() override {
        BtnRec.libera(!DBGrid1.linhas().vazia());
        EdtTotal = DBGrid1.linhas().soma("TOTAL");
    }

    void demonstra() override {
        cod_con = 2;
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }

    void lista() {
        DBGrid1.esvazia();
        DBGrid1.carrega(devidoPorCliente(buscados));
    }

    void recebe() {
        exigeModelo(modelo);
        exige(EdtData.data().isValid(), "Data Inválida", EdtData);
        const Tabela listados = DBGrid1.linhas();
        std::set<int> clientes;
        for (const Linha& listado : listados) clientes.insert(listado["COD_CLI"].inteiro());
        const QString ato = QString("o Recebimento de %1 cliente(s),").arg(clientes.size());
        if (!pergunta(confirmacaoDoValor(ato, EdtTotal, ComboTipo.currentText(), {}, EdtData.data()), "Atenção")) return;
        const auto baixa = [busca = buscados, total = EdtTotal.quantia(), tipo = ComboTipo.valor(), data = EdtData.data()](
                               Transacao& t) { baixaComoListado(t, busca, total, tipo, data); };
        const bool baixou = tentaEscreverAoFundo(*this, "Erro ao Baixar as Parcelas =", baixa);
        lista();
        if (baixou && pergunta("Confirma a Impressão do Recibo?", "Atenção")) imprimeRecibos(listados, EdtData.data());
    }
};

static Tela tela = Tela::de<TFrmRecConvenio>();
