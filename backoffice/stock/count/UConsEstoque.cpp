#include "core/forms/filtros.h"
#include "core/forms/telas.h"

namespace {

const QString saldosDoProduto = "FROM ESTOQUE E WHERE E.COD_PRO = P.COD_PRO AND CAST(:CODEMP AS INTEGER) IN (0, E.COD_EMP)";

struct TFrmConsEstoque : TFrmConsNovo {
    TEmpresas CheckEmp{this, ":CODEMP"};

    TFrmConsEstoque() { BtnLocalizar.mostra(false); }
};

Tela tela = Tela::de<TFrmConsEstoque>({"Consulta de Estoque", "PRODUTO", "P.COD_PRO", "P.NOME_PRO",
    {.colunas = {{"COD.", "COD_PRO"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"}, {"ESTOQUE", "ESTOQUE", 0, ",#0.000"},
         {"VALOR", "VALOR_PRO", 0, ",#0.00"}, {"PROMOÇÃO", "PROMOCAO_PRO", 0, ",#0.00"}},
        .sql = "SELECT P.COD_PRO, P.NOME_PRO, P.VALOR_PRO, P.PROMOCAO_PRO, (SELECT SUM(E.ESTOQUE) " + saldosDoProduto +
               ") ESTOQUE FROM PRODUTO P",
        .modos = {{.nome = "CÓDIGO", .condicao = "P.COD_PRO = :T", .ordem = "P.COD_PRO", .rotulo = "Código"},
            {.nome = "NOME", .condicao = "P.NOME_PRO LIKE :T || '%'", .ordem = "P.NOME_PRO", .rotulo = "Nome"},
            {.nome = "PALAVRA CHAVE", .condicao = "P.NOME_PRO LIKE '%' || :T || '%'", .ordem = "P.NOME_PRO", .rotulo = "Palavra Chave"},
            {.nome = "REFERÊNCIA",
                .condicao = "P.REFERENCIA_PRO = :T",
                .ordem = "P.REFERENCIA_PRO",
                .rotulo = "Referência",
                .exato = true}},
        .onde = "EXISTS (SELECT 1 " + saldosDoProduto + ')'}});

}  // namespace
