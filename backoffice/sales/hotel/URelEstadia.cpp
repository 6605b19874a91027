#include "core/reports/relatorio.h"
#include "platform/devices/total_item.h"

namespace {

// An account that was cancelled on the board has no sale, and is no stay.
const QString estadias =
    "CONTA_CLIENTE C LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA "
    "JOIN VENDAS V ON V.COD_VEN = (SELECT MAX(COD_VEN + 0) FROM VENDAS WHERE COD_CONTA = C.CODIGO) ";
const QString doPeriodo = "WHERE C.STATUS IN (1, 4) AND C.DATA_FECHAMENTO BETWEEN :DATAINI AND :DATAFIN AND {ONDE} ";  // of departure

// Each line in cents, as its register charged it.
void somaEstadias(DadosDaLista& dados) {
    QHash<int, Currency> totais;
    for (const Linha& item : dados.resumos[0])
        totais[item["CODIGO"].inteiro()] += totalItem(item["QUANT"].decimal(), item["VALOR"].decimal(), item["TRUNCAR_CAI"].sim());
    dados.linhas.calcula("TOTAL", [&](const Linha& estadia) { return totais.value(estadia["CODIGO"].inteiro()); });
}

// One of the rooms, by its name.
struct TListaDeQuartos : TComboBox, RestricaoDeColuna {
    explicit TListaDeQuartos(Lugar* lugar) : TComboBox(lugar, "Quarto", "", {}, {.colunas = 3}), RestricaoDeColuna("M.DESCRICAO") {}
    void restringe(QStringList& onde, Linha& valores) override { iguala(onde, valores, indice() < 0 ? Valor() : valor()); }
};

}  // namespace

struct TFrmRelEstadia : TFrmRelatorio {
    Janela janela{this, "Relatório de Estadia"};
    TPeriodo Periodo{this, "Período", ""};
    TEmpresas CheckEmp{this, "C.COD_EMP"};
    TCheckBox CheckClientes{this, "Todos os Clientes", "", {.inicial = "S", .colunas = 3, .novaLinha = true}};
    TUmOuTodos EdtCodCli{this, "Cliente", "TFrmConsCli", "C.COD_CLI"};
    TCheckBox CheckQuartos{this, "Todos os Quartos", "", {.inicial = "S", .colunas = 3, .novaLinha = true}};
    TListaDeQuartos ComboQuarto{this};
    TOrdem Ordem{this, "Ordenação ",
        {{"Data Abertura", "C.DATA_ABERTURA, C.HORA_ABERTURA"}, {"Data Fechamento", "C.DATA_FECHAMENTO, C.HORA_FECHAMENTO"}}};

    TFrmRelEstadia() {
        CheckClientes.aoMudar([this] { CheckClientes ? EdtCodCli.limpa() : EdtCodCli.focaliza(); });
        CheckQuartos.aoMudar([this] {
            listaQuartos();
            if (!CheckQuartos) ComboQuarto.focaliza();
        });
        CheckEmp.aoMudar([this] { listaQuartos(); });
    }

    void listaQuartos() {
        const QString sql =
            "SELECT DISTINCT DESCRICAO, DESCRICAO NOME FROM MESAS_ADICIONAIS WHERE COD_EMP = :CODEMP OR :TODAS = 'S' ORDER BY 1";
        ComboQuarto.itens(CheckQuartos ? TComboBox::Itens() : TComboBox::de(leTabela(sql, {{"TODAS", CheckEmp}})));
        if (CheckQuartos || ComboQuarto.indice() < 0) ComboQuarto.escolhe(0);
    }

    void acerta() override {
        EdtCodCli.libera(!CheckClientes);
        ComboQuarto.libera(!CheckQuartos);
    }

    void confere() override {
        if (EdtCodCli.vazio()) CheckClientes = "S";
    }

    ListaImpressa lista() const override {
        return {.sql =
                    "SELECT C.CODIGO, M.DESCRICAO QUARTO, L.NOME_CLI, C.DATA_ABERTURA, C.HORA_ABERTURA, C.DATA_FECHAMENTO, "
                    "C.HORA_FECHAMENTO, MAXVALUE(C.DATA_FECHAMENTO - C.DATA_ABERTURA, 1) QTD_DIAS, C.TOTAL, V.CANCELADA_VEN FROM " +
                    estadias + "LEFT JOIN CLIENTE L ON L.COD_CLI = C.COD_CLI " + doPeriodo + "ORDER BY {ORDEM}",
            .variaveis = {{"DATAINI", Periodo.inicio.texto()}, {"DATAFIM", Periodo.fim.texto()},
                {"QUARTO", ComboQuarto.indice() < 0 ? "Todos" : ComboQuarto.texto()},
                {"CLIENTE", EdtCodCli.todos() ? "Todos" : QString(EdtCodCli.texto() + " - " + EdtCodCli.nome())}},
            .completa = somaEstadias,
            .modelo = "Report\\Hotel\\EstadiaHotel.fr3",
            .nome = "ESTADIA",
            .resumos = {{.sql = "SELECT I.CODIGO, I.QUANT, I.VALOR, X.TRUNCAR_CAI FROM " + estadias +
                                "LEFT JOIN CAIXA X ON X.COD_EMP = V.COD_EMP AND X.COD_CAI = V.COD_CAI "
                                "JOIN ITENS_CONTA_CLIENTE I ON I.CODIGO = C.CODIGO AND I.CANCELADO = 0 " +
                                doPeriodo,
                .nome = "ITENS"}}};
    }
};

static Tela tela = Tela::de<TFrmRelEstadia>();
