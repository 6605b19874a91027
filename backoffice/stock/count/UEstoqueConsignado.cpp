#include "core/forms/telas.h"

namespace {

const QColor corDeAtrasado(255, 187, 187);

std::vector<ColunaDaGrade> colunasDaLista() {
    return {{"Cód. Cliente", "COD_CLI"}, {"Nome do Cliente", "NOME_CLI"}, {"Quantidade", "QUANT"}, {"Data da venda", "DATA"},
        {"Telefone Residencial", "TELRES_CLI"}, {"Telefone celular", "CELULAR_CLI"}};
}

Tabela consignados(const Linha& chave) {
    return leTabela(
        "SELECT E.COD_CLI, E.DATA, CAST(E.QUANT AS NUMERIC(18,3)) QUANT, C.NOME_CLI, C.TELRES_CLI, C.CELULAR_CLI FROM ESTOQUE_CONSIGNADO E "
        "JOIN CLIENTE C ON C.COD_CLI = E.COD_CLI WHERE " +
            igualdades(chave, "E.") + " ORDER BY E.DATA, E.COD",
        chave);
}

// Of "COD_PRODUTO" in the company "COD_EMP".
struct TfrmEstoqueConsignado : TForm {
    Janela janela{this, "Estoque Consignado", 9};
    TRotulo LProduto{this};
    TDBGrid DBGrid{this, colunasDaLista()};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        const Valor nome = leValor("SELECT NOME_PRO FROM PRODUTO WHERE COD_PRO = :COD_PRODUTO", valores);
        LProduto.escreve("Estoque consignado do produto : " + valores["COD_PRODUTO"].texto() + " - " + nome.texto(), tinta);
        DBGrid.carrega(consignados({{"COD_PRO", valores["COD_PRODUTO"]}, {"COD_EMP", valores["COD_EMP"]}}));
    }
};

struct TfrmResumoConsignado : TForm {
    Janela janela{this, "Resumo estoque consignado", 9};
    TDBGrid DBGrid{this, colunasDaLista(), {.linhas = 14}};
    TLegenda legenda{this, {{.texto = "Consignados a mais de 2 dias.", .fundo = corDeAtrasado}}};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        DBGrid.corDoFundo = [](const Linha& linha) {
            return linha["DATA"].data().daysTo(QDate::currentDate()) > 2 ? corDeAtrasado : QColor();
        };
        DBGrid.carrega(consignados({{"COD_EMP", sessao().iEmp}}));
    }
};

Tela telas[] = {Tela::de<TfrmResumoConsignado>(),
    Tela::de<TfrmEstoqueConsignado>().exemplo([] { return leLinha("SELECT COD_PRO COD_PRODUTO, COD_EMP FROM ESTOQUE_CONSIGNADO"); })};

}  // namespace
