/*
 * Edits a bank account entry and splits its value over cost centres. The fields map to columns of
 * LANCAMENTOS_CONTAS_CORRENTE, while Rateio keeps the shares in LANCAMENTOS_CENTRO_CUSTO. When the
 * entry is saved, confere checks the dates and calculadas adds the reconciled state, for which the
 * form has no field. Meanwhile acerta keeps the total of the shares and its colour up to date.
 */
#include "core/common/cash-register/tipos_de_campo.h"
#include "core/common/lookups/centro_de_custo.h"
#include "core/forms/ficha.h"
#include "lancamentos.h"

struct TFrmLancCC : TFrmCadastroNovo {
    Cadastro cadastro{this, "Lançamento do Contas Corrente", "LANCAMENTOS_CONTAS_CORRENTE", "M016",
        {.erro = "Erro ao Gravar o Lançamento", .erroExcluir = "Erro ao excluir o lançamento", .colunas = 9}};
    TAlignEdit EdtCodigo{this, "Código", "COD_LAN"};
    TDateEdit EdtData{this, "Data", "DATAEMI_LAN", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TComboBox ComboDC{this, "Deb/Cred", "DC_LAN",
        {{"DÉBITO", int(LancamentoNaConta::Debito)}, {"CRÉDITO", int(LancamentoNaConta::Credito)}}, {.inicial = 0, .colunas = 2}};
    TCodigo EdtCodConta{this, "Conta", "COD_CONTA", "TFrmConsConta",
        {.falta = "Erro ao Gravar o Lançamento\nDigite a conta.", .colunas = 5, .naoCadastrado = pagar::contaNaoAchada}};
    TCodigo EdtCodDoc{this, "Tipo de Documento", "COD_DOC", "TFrmConsTipoDoc",
        {.falta = "Erro ao Gravar o Lançamento\nDigite o tipo de documento.", .naoCadastrado = "Erro ao buscar o tipo de documento"}};
    TTextoAparado EdtDoc{this, "Documento", "DOCUMENTO_LAN"};
    TTextoAparado EdtNumCheque{this, "Num.Cheque", "NUM_CHEQUE_LAN"};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_LAN", {.falta = "Digite o Valor", .colunas = 2}};
    TDateEdit EdtVencto{this, "Vencimento", "DATAVENC_LAN", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TTextoAparado EdtHist{this, "Histórico", "HISTORICO_LAN", {.falta = "Digite o Histórico", .colunas = 9}};

    Detalhe Rateio{this, "Centro de Custo", "LANCAMENTOS_CENTRO_CUSTO",
        {.colunas = {{"CODIGO", "CONTA"}, {"DESCRIÇÃO", "DESCRICAO"}, {"VALOR", "VALOR"}},
            .sql = "SELECT R.*, C.CONTA, C.DESCRICAO FROM LANCAMENTOS_CENTRO_CUSTO R JOIN CENTRO_CUSTO C ON C.CODIGO = R.COD_CENTRO_CUSTO",
            .erro = "Erro ao gravar o centro de custo",
            .confirma = "",
            .erroExcluir = "Erro ao excluir o centro de custo",
            .edita = false,
            .linhas = 5,
            .ordem = "CONTA"}};
    TCentroDeCusto EdtCentroCusto{
        &Rateio, "Centro Custo", "COD_CENTRO_CUSTO", TCentroDeCusto::QualquerNivel, {.falta = "Digite o Centro de custo", .colunas = 5}};
    TCurrencyEdit EdtValorCentro{&Rateio, "Valor", "VALOR", {.falta = "Digite o Valor"}};
    TRotulo EdtTotalCentro{this};

    void acerta() override {
        Rateio.libera(modo == G);
        const Decimal total = Rateio.DBGrid.linhas().soma("VALOR");
        // While the entry is being inserted the total keeps the normal colour. After that it is
        // red until the shares add up to the value: for 250,00, one share of 200,00 shows red, and
        // a second of 50,00 brings the normal colour back. The colour is only a cue and blocks
        // nothing here.
        EdtTotalCentro.escreve(
            "Total Centro de Custo: " + total.formata(), ficha.insere || total == Decimal(EdtValor.quantia()) ? tinta : vermelho);
    }

    void confere() override {
        // Equal dates pass, since calculadas gives them a meaning of their own.
        exige(EdtVencto.data() >= EdtData.data(), "A data de vencimento não pode ser menor que a data de emissão", EdtVencto);
    }

    Linha calculadas() override {
        // Derived again from the dates on saving, so editing an entry that was reconciled by hand
        // makes it pending once more if its dates differ. A fee issued and due today is stored as
        // reconciled, a cheque due in ten days as pending.
        return {{"CONCILIADO_LAN", int(EdtVencto.data() == EdtData.data() ? LancamentoNaConta::Conciliado : LancamentoNaConta::Pendente)}};
    }

    bool confirmaExclusao() override { return pergunta("Confirma a Exclusão do Lançamento?", "Atenção", Resposta::Nao); }
};

static Tela tela = Tela::de<TFrmLancCC>();
