#include "core/forms/ficha.h"

namespace {

struct TFrmMarcarProd : TForm {
    Janela janela{this, "Marcar produto para sair na Tabela de Preço", 9};
    Filtros filtros{this};
    TFiltro RdgTipo{&filtros, "Tipo",
        {{"Só Marcados", "SAIR_TABELA_PRECO = 'S'"}, {"Não Marcados", "COALESCE(SAIR_TABELA_PRECO, 'N') = 'N'"}, {"Todos", "TRUE"}}};
    TFiltro RdgOrdem{&filtros, "Ordem", {{"Código", "COD_PRO"}, {"Nome", "NOME_PRO"}}, {.inicial = "Nome"}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_PRO"}, {"DESCRIÇÃO", "NOME_PRO"}, {"VALOR", "VALOR_PRO"}, {"ATACADO", "PRECO_REVENDA"}, {"T", "SAIR_TABELA_PRECO"}},
        {.linhas = 12, .busca = "NOME_PRO"}};
    TSair BtnSair{this};
    QString listada;  // the query of the last "OK"

    TFrmMarcarProd() {
        DBGrid.aoEscolher = [this] { alterna(); };
    }

    void abre(const Linha&) override { anuncia("Use um duplo click ou enter para marcar ou desmarcar o produto"); }
    void demonstra() override {
        RdgTipo = "Todos";
        busca();
    }

    void busca() {
        listada = "SELECT COD_PRO, NOME_PRO, SAIR_TABELA_PRECO, VALOR_PRO, PRECO_REVENDA FROM PRODUTO WHERE " + RdgTipo.sql() +
                  " ORDER BY " + RdgOrdem.sql();
        DBGrid.esvazia();
        DBGrid.carrega(leTabela(listada));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void alterna() {
        const Linha produto = DBGrid.atual();
        if (produto.vazia()) return;
        const Valor seguinte = DBGrid.linhas()[std::min(DBGrid.indice() + 1, DBGrid.linhas().tamanho() - 1)]["COD_PRO"];
        const bool marca = produto["SAIR_TABELA_PRECO"].nulo() || produto["SAIR_TABELA_PRECO"] == "N";
        comErro("Erro ao marcar o produto", [&] {
            escreve([&](Transacao& t) {
                t.altera("PRODUTO", {{"SAIR_TABELA_PRECO", marca ? "S" : "N"}}, {{"COD_PRO", produto["COD_PRO"]}});
            });
        });
        DBGrid.carrega(leTabela(listada));
        if (!DBGrid.posiciona({{"COD_PRO", seguinte}}) && !DBGrid.linhas().vazia()) DBGrid.vaiPara(DBGrid.linhas().tamanho() - 1);
    }
};

Tela tela = Tela::de<TFrmMarcarProd>();

}  // namespace
