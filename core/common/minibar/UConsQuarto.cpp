#include "core/forms/telas.h"

struct TFrmConsQuarto : TFrmConsNovo {
    void abre(const Linha& valores) override {
        TFrmConsNovo::abre(valores);
        busca();
        EdtCons.focaliza();
    }
};

static Tela tela = Tela::de<TFrmConsQuarto>({"Consulta de Quartos", "MESAS_ADICIONAIS", "M.DESCRICAO", "P.NOME_PRO",
    {.naoCadastrado = "Quarto não existente",
        .colunas = {{"Quarto", "DESCRICAO"}, {"Descrição", "NOME_PRO"}},
        .sql = "SELECT M.DESCRICAO, P.NOME_PRO FROM MESAS_ADICIONAIS M JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO",
        .modos = {{"Descrição", "P.NOME_PRO CONTAINING :T", "P.NOME_PRO, M.DESCRICAO"}},
        .condicao = [](const QString&) { return "TRIM(LEADING '0' FROM M.DESCRICAO) = TRIM(LEADING '0' FROM CAST(:T AS VARCHAR(50)))"; },
        .onde = "M.COD_EMP = :CODEMP",
        .caixa = 6}});
