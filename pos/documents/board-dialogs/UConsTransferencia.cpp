#include "core/forms/leitura_filtrada.h"
#include "lista_de_itens.h"
#include "pos/core/modo.h"
#include "pos/documents/accounts/conta.h"

using namespace pos;

// The log of the moves between accounts.
struct TFrmConsTransferencia : TForm {
    const QString ponto = palavrasDoModo().ponto.toUpper();

    Janela janela{this, "Consulta de Transferências", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "T.DATA"};
    TBotao BtnConsultar{&filtros, "&Consultar", "", [this] { consulta(); }, {.principal = true}};
    TDBGrid DBGrid{this,
        {{"DATA", "DATA"}, {ponto + " ORI", "CONTA_ORIGEM"}, {"CLIENTE ORIGEM", "CLIENTE_ORIGEM", 30}, {ponto + " DEST", "CONTA_DESTINO"},
            {"CLIENTE DESTINO", "CLIENTE_DESTINO", 30}, {"TIPO", "TIPO_TRANSF", 12}, {"CAIXA", "DESC_CAI", 16}, {"USUÁRIO", "NOME_USU"}},
        {.linhas = 7}};
    TDBGrid DBGridItens{this,
        {{"ITEM", "ORDEM"}, {"CÓD", "COD_PRO"}, {"DESCRIÇÃO", "DESC_CUPOM"}, {"VALOR UN.", "VALOR", 0, mascaraDeDinheiro},
            {"QUANT.", "QUANT", 0, mascaraDeQuantidade}, colunaDeStatusDoItem(), {"TOTAL", "TOTAL", 0, mascaraDeDinheiro}},
        {.linhas = 5, .grupo = "Itens da transferência"}};
    TFigura TotalDosItens{this, "Total dos Itens", TFigura::Escura};
    TSair BtnSair{this};

    TFrmConsTransferencia() {
        DBGrid.aoMudarLinha = [this] { listaItens(); };
        DBGridItens.corDoTexto = corDoItem;
    }

    void acerta() override { TotalDosItens = DBGridItens.linhas().vazia() ? Decimal() : DBGridItens.linhas().soma("TOTAL"); }
    void demonstra() override { BtnConsultar.clica(); }
    void prova() override { consulta(); }

    void consulta() {
        DBGrid.carrega(leFiltrada(*this,
            "SELECT DISTINCT T.DATA, T.CONTA_ORIGEM, T.CONTA_DESTINO, T.TIPO_TRANSF, T.CODIGO_DESTINO, X.DESC_CAI, U.NOME_USU, "
            "LO.NOME_CLI CLIENTE_ORIGEM, LD.NOME_CLI CLIENTE_DESTINO FROM TRANSFERENCIA_ITENS T "
            "LEFT JOIN CONTA_CLIENTE O ON O.CODIGO = T.CODIGO_ORIGEM LEFT JOIN CLIENTE LO ON LO.COD_CLI = O.COD_CLI "
            "LEFT JOIN CONTA_CLIENTE D ON D.CODIGO = T.CODIGO_DESTINO LEFT JOIN CLIENTE LD ON LD.COD_CLI = D.COD_CLI "
            "LEFT JOIN CAIXA X ON X.COD_CAI = T.COD_CAI AND X.COD_EMP = T.COD_EMP LEFT JOIN USUARIO U ON U.COD_USU = T.USU_TRANSF "
            "WHERE T.COD_EMP = :CODEMP AND {ONDE} ORDER BY T.DATA, T.CONTA_ORIGEM, T.CONTA_DESTINO"));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void listaItens() {
        DBGridItens.esvazia();
        if (DBGrid.indice() < 0) return;
        Tabela itens = leTabela(
            "SELECT T.ORDEM, T.COD_PRO, P.DESC_CUPOM, T.VALOR, T.QUANTIDADE QUANT, T.CANCELADO FROM TRANSFERENCIA_ITENS T "
            "LEFT JOIN PRODUTO P ON P.COD_PRO = T.COD_PRO WHERE T.CODIGO_DESTINO = :DESTINO ORDER BY T.ORDEM, T.DATA, T.HORA",
            {{"DESTINO", DBGrid.atual()["CODIGO_DESTINO"]}});
        itens.calcula("TOTAL", [](const Linha& item) { return totalDoItem(item); });
        DBGridItens.carrega(std::move(itens));
    }
};

static Tela tela = Tela::de<TFrmConsTransferencia>();
