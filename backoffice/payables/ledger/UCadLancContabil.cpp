/*
 * Keeps posting patterns: a name, a history and the two accounts that a posting window fills in
 * from one code. The lookup declared below also serves that window, which depends on the history
 * name brought by its query.
 */
#include "core/forms/ficha.h"

// History and accounts are stored unchecked: the window that posts finds out.
struct TFrmCadLancContabil : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Lançamento Contábil", "LANCAMENTO_PADRAO", "", {.erro = "Erro ao Gravar o Lançamento"}};
    TAlignEdit cod_lan{this, "Código", "COD_LAN"};
    TEdit EdtNome{this, "Descrição", "NOME_LAN", {.falta = "Digite o Nome do Lançamento"}};
    // The texts below read op_.erro while the members are being built, in the order declared, so
    // cadastro has to stay ahead of them.
    TCodigo EdtCodHis{
        this, "Histórico", "COD_HIS", "TFrmConsHistorico", {.falta = op_.erro + "\nDigite o histórico.", .livre = true, .colunas = 4}};
    // None is a typed 0, so that a one-sided pattern is a choice and not a forgotten field.
    TAlignEdit EdtDebito{this, "Débito", "CONTA_DEBITO", {.falta = op_.erro + "\nDigite a conta de débito, ou 0 para nenhuma."}};
    TAlignEdit EdtCredito{this, "Crédito", "CONTA_CREDITO", {.falta = op_.erro + "\nDigite a conta de crédito, ou 0 para nenhuma."}};

    Linha calculadas() override { return {{"NOME_LAN", EdtNome.texto().trimmed()}}; }
};

// The left join keeps patterns whose history does not exist, with NOME_HIS null; the posting
// window refuses them by that null.
static Tela telas[] = {Tela::de<TFrmCadLancContabil>(),
    {"TFrmConsLancPadrao",
        {"Consulta de Lançamento Padrão", "LANCAMENTO_PADRAO", "L.COD_LAN", "L.NOME_LAN",
            {.naoCadastrado = "Lançamento Padrão não Cadastrado",
                .cadastro = "TFrmCadLancContabil",
                .colunas = {{"COD.", "COD_LAN"}, {"DESCRICAO", "NOME_LAN"}, {"CONTA DEBITO", "CONTA_DEBITO"},
                    {"CONTA CREDITO", "CONTA_CREDITO"}},
                .sql = "SELECT L.*, H.NOME_HIS FROM LANCAMENTO_PADRAO L LEFT JOIN HISTORICO_PADRAO H ON H.COD_HIS = L.COD_HIS"}}}};
