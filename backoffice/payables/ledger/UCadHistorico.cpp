/*
 * Keeps the standard histories, the texts that postings start from, with a required name of up to
 * 50 characters. Its lookup searches by the beginning of the name or by the exact code.
 */
#include "core/forms/ficha.h"

struct TFrmCadHistorico : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Historico", "HISTORICO_PADRAO", "", {.erro = "Erro ao Gravar Histórico:"}};
    TAlignEdit cod_his{this, "Código", "COD_HIS"};
    TEdit EdtNome{this, "Descrição", "NOME_HIS", {.falta = "Digite o Nome do Histórico", .tamanho = 50}};
};

static Tela telas[] = {Tela::de<TFrmCadHistorico>(),
    {"TFrmConsHistorico", {"Consulta de Historico", "HISTORICO_PADRAO", "COD_HIS", "NOME_HIS",
                              {.cadastro = "TFrmCadHistorico",
                                  .colunas = {{"COD.", "COD_HIS"}, {"DESCRIÇÃO", "NOME_HIS"}},
                                  .modos = {{"Nome", "NOME_HIS LIKE :T || '%'", "NOME_HIS"}, {"Código", "COD_HIS = :T", "COD_HIS"}}}}}};
