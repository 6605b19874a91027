/*
 * Looks up sale types together with their receivable class and price table.
 */
#include "core/forms/telas.h"

// A type whose class is not found drops out through the join. Any TABELA_PRECO_TPV other than 'N',
// null too, reads as "A PRAZO".
static Tela tela{
    "TFrmConsTipoVenda", {"Consulta Tipo de Venda", "TIPO_VENDA", "T.COD_TPV", "T.NOME_TPV",
                             {.naoCadastrado = "Tipo de Venda não Cadastrada",
                                 .cadastro = "TFrmCadTipoVenda",
                                 .colunas = {{"CÓD.", "COD_TPV"}, {"DESCRIÇÃO", "NOME_TPV"}, {"TABELA PREÇO", "CALC_TABELA"},
                                     {"CLASSIFICAÇÃO", "DESCRICAO"}, {"PARCELAS", "QTDPARCELAS_TPV"}, {"ENTRADA %", "PERC_ENTRADA"}},
                                 .sql = "SELECT T.*, C.DESCRICAO, TRIM(IIF(T.TABELA_PRECO_TPV = 'N', 'NORMAL', 'A PRAZO')) CALC_TABELA "
                                        "FROM TIPO_VENDA T JOIN CLASSIFICACAO_CONTAS_RECEBER C ON C.CODIGO = T.CODIGO_CLASSIFICACAO"}}};
