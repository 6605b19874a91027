/*
 * Cancels the payment of a bill by clearing its payment columns, which leaves the bill itself in
 * place. The bill arrives either as a listed row through abre or by code and sequence through
 * busca, and is held in conta. From there cancela asks for confirmation and reabre writes inside a
 * transaction, using the values held in conta as the expected state. The form is then cleared for
 * the next bill.
 */
#include "core/common/money/como_listado.h"
#include "core/forms/ficha.h"
#include "core/forms/tenta_escrever.h"

namespace {

// Serves both as the list of columns to clear and as the list of values that must still match, so
// a column added here is compared as well as set to null.
constexpr const char* colunasDoPagamento[] = {
    "DTPAGTO_CTP", "VALOR_PAGO_CTP", "DESCONTO_CTP", "ACRESCIMO_CTP", "CODIGO_FORMA_PAGAMENTO", "CHEQUE"};
constexpr char naoPaga[] = "Conta não Paga ou não existe";
// A payment date is what makes a bill count as paid. The same query serves the search and the
// check inside the transaction.
constexpr char sqlDaContaPaga[] =
    "SELECT * FROM CONTAS_PAGAR WHERE COD_CPT = :COD_CPT AND SEQUENCIA_CTP = :SEQUENCIA_CTP AND DTPAGTO_CTP IS NOT NULL";

}  // namespace

// It may be opened with a listed row of CONTAS_PAGAR. Only the payment that it shows is cancelled.
struct TFrmCancelaPagto : TForm {
    Ficha conta{"CONTAS_PAGAR"};
    Ficha* fichaDoLugar() override { return &conta; }

    Janela janela{this, "Contas a Pagar - Cancelamento de Pagamento"};
    TAlignEdit EdtCod{this, "Código", "", {.falta = "Digite o Código do Contas a Pagar", .sempreLivre = true}};
    TAlignEdit EdtSeq{this, "Seq.", "", {.falta = "Digite a sequência do Contas a Pagar", .sempreLivre = true}};
    TBotao BtnBuscaDados{this, "&OK", "", [this] { busca(); }, {.naFolha = true}};
    TAlignEdit EdtCodEmp{this, "Empresa", "COD_EMP", {.soLeitura = true, .grupo = "Conta"}};
    TCodigo EdtCodFor{this, "Fornecedor", "COD_FOR", "TFrmConsFor", {.soLeitura = true, .colunas = 5}};
    TEdit EdtTipoDoc{this, "Tipo de Documento", "TIPO_DOC_CTP", {.soLeitura = true}};
    TEdit EdtNumDoc{this, "Número do Documento", "NUM_DOC_CTP", {.soLeitura = true}};
    TDateEdit edtEmissao{this, "Emissão", "DATA_CTP", {.soLeitura = true}};
    TDateEdit EdtVenc{this, "Vencimento", "DTVENCTO_CTP", {.soLeitura = true}};
    TEdit EdtObs{this, "Observação", "OBS_CTP", {.soLeitura = true}};
    TDateEdit edtPagamento{this, "Data", "DTPAGTO_CTP", {.soLeitura = true, .grupo = "Pagamento"}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_CTP", {.soLeitura = true}};
    TCurrencyEdit EdtDesc{this, "Desconto", "DESCONTO_CTP", {.soLeitura = true}};
    TCurrencyEdit EdtAcres{this, "Acréscimo", "ACRESCIMO_CTP", {.soLeitura = true}};
    TCurrencyEdit EdtValorPago{this, "Valor Pago", "VALOR_PAGO_CTP", {.soLeitura = true}};
    TEdit EdtCheque{this, "Cheque", "CHEQUE", {.soLeitura = true}};
    TBotao BtnOk{this, "&Cancela Pagto.", "", [this] { cancela(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmCancelaPagto() {
        // Changing either half of the key drops the bill that was read, so the details of one bill
        // never stand under the key of another.
        for (Campo* chave : {&EdtCod, &EdtSeq}) chave->aoMudar([this] { conta.limpa(); });
    }

    void abre(const Linha& listada) override {
        if (listada.vazia()) return;
        // The key goes in before the row is shown, so that a change handler run by these
        // assignments can't wipe it.
        EdtCod = listada["COD_CPT"];
        EdtSeq = listada["SEQUENCIA_CTP"];
        conta.mostra(listada);
        BtnOk.focaliza();
    }

    void recomeca() {
        conta.limpa();
        EdtCod.limpa();
        EdtSeq.limpa();
        EdtCod.focaliza();
    }

    void busca() {
        confereCampos();
        const Linha paga = leLinha(sqlDaContaPaga, {{"COD_CPT", EdtCod}, {"SEQUENCIA_CTP", EdtSeq}});
        // Clears the form before exige raises the error, since nothing after a failed exige runs.
        if (paga.vazia()) recomeca();
        exige(!paga.vazia(), naoPaga);
        conta.mostra(paga);
        BtnOk.focaliza();
    }

    void cancela() {
        // Covers a key typed without pressing OK. If busca finds no paid bill, its error ends the
        // method before the question is asked.
        if (conta.lida.vazia()) busca();
        if (pergunta("Confirma o Cancelamento?", "Cancelamento de Contas a Pagar"))
            tentaEscrever(*this, "Erro ao Cancelar o Pagamento", [this](Transacao& t) { reabre(t); });
        // Also reached when the user answers no, so the form is emptied in that case too.
        recomeca();
    }

    void reabre(Transacao& t) const {
        // Reads again inside the transaction, because the payment may have been cancelled
        // elsewhere since it was shown; that case then gets its own message.
        exige(!t.linha(sqlDaContaPaga, conta.chave()).vazia(), naoPaga);
        Linha mostradas, nulas;
        for (const char* coluna : colunasDoPagamento) {
            // The expected values come from the row as it was shown, not from the one just read,
            // so a payment altered in the meantime isn't cleared unseen.
            mostradas.poe(coluna, conta.lida[coluna]);
            nulas.poe(coluna, {});
        }
        alteraSeComoListado(t, conta.tabela, conta.chave(), mostradas, nulas);
    }
};

// The sample row must be a paid bill, as abre shows whatever row it gets without checking the
// payment date.
static Tela tela = Tela::de<TFrmCancelaPagto>().exemplo([] { return leLinha("SELECT * FROM CONTAS_PAGAR WHERE DTPAGTO_CTP IS NOT NULL"); });
