/*
 * Undoes the settlement of one voucher, making it open again. Leaving the code field reads the
 * voucher, which is found only if it is paid; OK then clears its payment date, after a question.
 * The row kept in vale links the two steps: it is emptied whenever the code changes, so OK cannot
 * act on a voucher other than the one shown.
 */
#include "core/common/money/como_listado.h"
#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"

struct TFrmCancelaBaixaVale : TForm {
    Ficha vale{"VALES_FUNCIONARIO"};
    Ficha* fichaDoLugar() override { return &vale; }

    Janela janela{this, "Cancelamento de Baixa [Vale]"};
    TAlignEdit EdtCodVale{this, "Código", "", {.sempreLivre = true}};
    TDateEdit EdtData{this, "Data", "DATA_VALE", {.soLeitura = true}};
    TDateEdit EdtPagto{this, "Dt.Pagto.", "DATA_PAGTO", {.soLeitura = true}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR_VALE", {.soLeitura = true, .colunas = 2}};
    TCodigo EdtCodFun{this, "Funcionário", "COD_FUN", "TFrmConsFunc", {.soLeitura = true, .colunas = 6}};
    TEdit EdtAutorizado{this, "Autorizado por", "AUTORIZADO_VALE", {.soLeitura = true}};
    TBotao BtnOK{this, "&OK", "", [this] { cancelaBaixa(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmCancelaBaixaVale() {
        EdtCodVale.aoMudar([this] { vale.limpa(); });
        EdtCodVale.aoSair([this] { busca(); });
        enterNaoPassaVazio(EdtCodVale);
    }

    void busca() {
        // Leaving an empty field is not an error, so the user can go to another control without a
        // message.
        if (EdtCodVale.vazio()) return;
        Linha pago;
        comErro("Erro ao buscar o lançamento", [&] {
            pago = leLinha("SELECT * FROM VALES_FUNCIONARIO WHERE COD_VALE = :V AND DATA_PAGTO IS NOT NULL", {{"V", EdtCodVale}});
        });
        // Must come before exige, which does not return when its condition fails; otherwise the
        // wrong code would stay in the field.
        if (pago.vazia()) EdtCodVale.limpa();
        exige(!pago.vazia(), "Lançamento não encontrado", EdtCodVale);
        vale.mostra(pago);
    }

    void cancelaBaixa() {
        // With no voucher read there is nothing to explain: the text is empty and the focus just
        // goes back to the code.
        exige(!vale.lida.vazia(), "", EdtCodVale);
        if (!pergunta("Confirma a Baixa do(s) Vale(s)?", "Baixa de Vale(s)")) return;
        comErro("Erro ao cancelar a baixa do vale", [this] {
            escreve([this](Transacao& t) {
                // The payment date that was read goes along as a condition, so a voucher changed
                // by another station since then is not overwritten.
                alteraSeComoListado(t, vale.tabela, vale.chave(), {{"DATA_PAGTO", vale.lida["DATA_PAGTO"]}}, {{"DATA_PAGTO", Valor()}});
            });
        });
        vale.limpa();
        EdtCodVale.limpa();
        EdtCodVale.focaliza();
    }
};

static Tela tela = Tela::de<TFrmCancelaBaixaVale>();
