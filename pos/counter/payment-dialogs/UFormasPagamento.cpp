#include "dialogo_da_venda.h"

namespace pos {

namespace {

QString nomeDaTabela(const Linha& forma) {
    return QStringList{"TABELA - A VISTA", "TABELA - A PRAZO"}.value(forma["TABELA_PRECO"].inteiro());
}

}  // namespace

struct TFrmFormasPagamento : TFrmDaVenda {
    Janela janela{this, "Tabela de Preço", 4};
    TDBGrid DBGrid{
        this, {{"FORMA DE PAGAMENTO", "DESCRICAO"}, {.titulo = "TABELA", .texto = nomeDaTabela}}, {.linhas = 10, .busca = "DESCRICAO"}};

    TFrmFormasPagamento() {
        DBGrid.aoEscolher = [this] { escolhe(DBGrid.atual()); };
    }
    void abre(const Linha&) override {
        comErro("Erro ao buscar as formas de pagamento", [this] {
            DBGrid.carrega(
                leTabela("SELECT CODIGO, DESCRICAO, TABELA_PRECO FROM FORMAS_PAGAMENTO WHERE TIPO NOT IN ('TR', 'TV') ORDER BY CODIGO"));
        });
        anuncia("Tecle ENTER para selecionar");
    }

    void escolhe(const Linha& forma) {
        venda.iTabelaPreco = forma["TABELA_PRECO"].inteiro();
        venda.preselecionaForma(forma["CODIGO"].inteiro());
        if (venda.iTabelaPreco == 1) responde(Tela::executa("TFrmDadosCliente"));
        conclui();
    }
};

static Tela tela = Tela::de<TFrmFormasPagamento>();

}  // namespace pos
