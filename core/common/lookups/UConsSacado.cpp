#include "core/forms/telas.h"

static Tela tela{
    "TfrmConsSacado", {"Consulta de Cedentes", "BOLETOS_SACADO", "COD", "DESCRICAO",
                          {.naoCadastrado = "Cedente Não Encontrado",
                              .sql = "SELECT * FROM (SELECT B.*, COALESCE(BANCO, 0) || '.' || COALESCE(CODIGO_CEDENTE, '') || ' - ' || "
                                     "COALESCE(SACADO_NOME, '') DESCRICAO FROM BOLETOS_SACADO B)"}}};
