#include "comissoes.h"
#include "core/forms/telas.h"
#include "core/reports/leitura_da_lista.h"

namespace {

const QString vendasDaGeracao =
    "SELECT S.*, C.NOME_CLI FROM COMISSOES_VENDAS S LEFT JOIN VENDAS V ON V.COD_VEN = S.VENDA "
    "LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE S.COD_COMISSOES = :GERACAO ORDER BY S.VENDA";

QString itensDaGeracao(const QString& condicao) {
    return "SELECT I.*, I.COD_VENDA VENDA, P.DESC_CUPOM FROM COMISSOES_VENDAS_ITENS I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
           "WHERE I.COD_COMISSAO = :GERACAO AND " +
           condicao + " ORDER BY I.COD_VENDA, I.ORDEM";
}

ColunaDaGrade quantia(const QString& titulo, const QByteArray& campo) { return {.titulo = titulo, .campo = campo, .mascara = dinheiro}; }

}  // namespace

// Asks for the seller, unless it is given his row.
struct TfrmRelComissoes : TForm {
    Janela janela{this, "Relatório de Comissões", 9};
    TEdit EdtVendedor{this, "Vendedor", "", {.soLeitura = true, .colunas = 7}};
    TBotao BtnLocalizar{this, "&Localizar Vendedor", "F2", [this] { mostra(Tela::executa("TFrmConsVend")); }, {.naFolha = true}};
    TDBGrid DBGrid{this,
        {{"Gerado", "DATA"}, quantia("Total vendas", "TOTAL_VENDAS"), quantia("Total Comissões", "TOTAL_COMISSOES"), {"Pago", "PAGO"},
            {"Início", "DATAINI"}, {"Fim", "DATAFIN"}},
        {.linhas = 4}};
    TDBGrid DBGridVendas{this,
        {{"Cód Venda", "VENDA"}, {"Cliente", "NOME_CLI"}, quantia("Total Venda", "TOTAL_VENDA"), quantia("Total Com.", "TOTAL_COMISSAO"),
            quantia("Total D.", "TOTAL_DESCONTOS")},
        {.linhas = 5}};
    TDBGrid DBGridItens{this,
        {{"Cód.", "COD_PRO"}, {"Produto", "DESC_CUPOM"}, quantia("Total", "TOTAL"), quantia("Total Desc.", "TOTAL_DESCONTOS"),
            quantia("Subtotal", "SUB_TOTAL"), quantia("% Desc.", "PERC_DESCONTO"), quantia("% Aplic.", "COMISSAO_APLICADA"),
            quantia("Total Com.", "TOTAL_COMISSAO")},
        {.linhas = 4}};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};
    Valor cod_vendedor;

    TfrmRelComissoes() {
        DBGrid.aoMudarLinha = [this] { DBGridVendas.carrega(leTabela(vendasDaGeracao, escolhidos())); };
        DBGridVendas.aoMudarLinha = [this] { DBGridItens.carrega(leTabela(itensDaGeracao("I.COD_VENDA = :VENDA"), escolhidos())); };
    }

    Linha escolhidos() const {
        return {{"COD_VEND", cod_vendedor}, {"GERACAO", DBGrid.atual()["COD"]}, {"VENDA", DBGridVendas.atual()["VENDA"]}};
    }

    void abre(const Linha& vendedor) override {
        mostra(vendedor.vazia() ? Tela::executa("TFrmConsVend") : vendedor);
        if (cod_vendedor.nulo()) conclui();
    }

    void acerta() override { BtnImprimir.libera(DBGrid.indice() >= 0); }

    void mostra(const Linha& vendedor) {
        if (vendedor.vazia()) return;
        const Tabela geracoes = leTabela("SELECT * FROM COMISSOES WHERE COD_EMP = :CODEMP AND VENDEDOR = :COD_VEND ORDER BY COD", vendedor);
        cod_vendedor = vendedor["COD_VEND"];
        EdtVendedor = QString(cod_vendedor.texto() + " - " + vendedor["NOME_VEND"].texto());
        DBGrid.carrega(geracoes);
        DBGrid.focaliza();
    }

    ListaImpressa lista() const {
        return {.titulo = "Relatório de Comissões por Vendedor",
            .sql = vendasDaGeracao,
            .parametros = escolhidos(),
            .sqlDasVariaveis = "SELECT COALESCE(COMISSAO_VEND, 0) COMISSAO_VEND FROM VENDEDOR WHERE COD_VEND = :COD_VEND",
            .variaveis = {{"VENDEDOR", EdtVendedor}},
            .modelo = "Report\\comissoes_vendedor.fr3",
            .nome = "VENDAS_COMISSOES",
            .detalhes = {{.sql = itensDaGeracao("TRUE"), .chave = "VENDA", .nome = "ITENSC"}},
            .resumos = {{.sql = "SELECT * FROM COMISSOES WHERE COD = :GERACAO", .nome = "COMISSOES"},
                {.sql = vendas::faixasDoVendedor, .nome = "TABCOMISSOES"}}};
    }

    void imprime() const { imprimeRelatorio(relatorioDe(lista(), leLista(lista())), ListaImpressa::NaTela); }

    void prova() override {
        TForm::prova();
        provaLista(classe(), lista(), leLista(lista()));
    }
};

static Tela tela = Tela::de<TfrmRelComissoes>().exemplo([] { return leLinha("SELECT * FROM VENDEDOR WHERE COD_VEND = 2"); });
