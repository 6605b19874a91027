/*
 * Looks up the boleto issuers of the current company, searching the list by name, issuer code or
 * record code.
 */
#include "core/forms/telas.h"

// A code field names an issuer by bank, code and name; the list has those apart.
struct TfrmConsSacado : TFrmConsNovo {
    TfrmConsSacado() { DBGrid.colunaDeBusca = "SACADO_NOME"; }
};

// DESCRICAO is built in an inner select so that it can be used like a column: 237, 8770 and LOJA
// give "237.8770 - LOJA". Without COALESCE one null part would make the whole text null.
static Tela tela = Tela::de<TfrmConsSacado>({"Consulta de Cedentes", "BOLETOS_SACADO", "COD", "DESCRICAO",
    {.naoCadastrado = "Cedente Não Encontrado",
        .cadastro = "TfrmCadSacadoBoleto",
        .colunas = {{"Código", "COD"}, {"Banco", "BANCO"}, {"Cód. Cedente", "CODIGO_CEDENTE"}, {"Nome", "SACADO_NOME"}},
        .sql = "SELECT * FROM (SELECT B.*, COALESCE(BANCO, 0) || '.' || COALESCE(CODIGO_CEDENTE, '') || ' - ' || "
               "COALESCE(SACADO_NOME, '') DESCRICAO FROM BOLETOS_SACADO B)",
        .modos = {{"Palavra Chave", "SACADO_NOME LIKE '%' || :T || '%'", "SACADO_NOME"},
            {"Código Cedente", "CODIGO_CEDENTE LIKE :T || '%'", "SACADO_NOME"}, {"Código", "COD = :T", "COD"}},
        .onde = "COD_EMP = :CODEMP",
        .ini = "configlocal.ini",
        .largura = 6}});
