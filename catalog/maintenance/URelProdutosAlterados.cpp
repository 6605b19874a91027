#include "core/reports/relatorio.h"

namespace {

struct TFrmRelProdutosAlterados : TFrmRelatorio {
    Janela janela{this, "Relatório de Produtos Alterados"};
    TPeriodoComHoras Periodo{this, "Período", "A.DATA_HORA", "A.DATA_HORA"};
    TCheckBox PorSecao{this, "Agrupar por Seção", "", {.colunas = 6}};

    ListaImpressa lista() const override {
        return {.titulo = "Relatório de Produtos Alterados no Período: " + Periodo.TPeriodo::texto(),
            .sql =
                "SELECT DISTINCT P.COD_PRO, P.NOME_PRO, P.VALOR_PRO, P.PROMOCAO_PRO, P.COD_SEC, S.NOME_SEC FROM PRODUTOS_ALTERADOS A "
                "JOIN PRODUTO P ON P.COD_PRO = A.COD_PRO JOIN SECAO S ON S.COD_SEC = P.COD_SEC WHERE {ONDE} ORDER BY " +
                QString(PorSecao ? "P.COD_SEC, P.NOME_PRO" : "P.NOME_PRO"),
            .grupos = {{PorSecao ? "P.COD_SEC" : "", "[COD_SEC] - [NOME_SEC]"}},
            .colunas = {{"Cód.", "COD_PRO"}, {"Descrição", "NOME_PRO"}, {"Preço Venda", "VALOR_PRO", dinheiro},
                {"Promoção", "PROMOCAO_PRO", dinheiro}}};
    }
};

Tela tela = Tela::de<TFrmRelProdutosAlterados>();

}  // namespace
