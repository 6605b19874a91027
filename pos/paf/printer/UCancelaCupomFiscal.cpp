/*
 * Cancels the last fiscal coupon once the operator confirms its number. The form opens with the
 * printer's current COO filled in, and cancela() reads the counter again before asking, because
 * CancelaUltimoCupom() takes no number and this comparison is what ties it to the coupon typed.
 */
#include "cancela_cupom.h"
#include "janela_fiscal.h"

using namespace pos;

struct TFrmCancelaCupomFiscal : TForm {
    Janela janela{this, "Cancelamento de Cupom Fiscal", 4};
    TAlignEdit EdtCOO{this, "COO", "", {.falta = "Digite o COO do Cupom Fiscal", .tamanho = 9}};
    TBotao BtnConfirma{this, "&Confirma", "", [this] { cancela(); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        EdtCOO = DM.ECF->contadores().COO;
        anuncia("ESC p/Sair    F10 Menu Fiscal");
    }

    void cancela() {
        confereCampos();
        const int COO = EdtCOO.codigo();
        if (COO == 0 || COO != DM.ECF->contadores().COO) {
            informa("Cupom Fiscal não pode ser cancelado");
            return conclui();
        }
        // Answering no leaves the form open with the number still in place.
        if (!pergunta(QString("Confirma o Cancelamento do Cupom: %1 ?").arg(COO), "Cancelamento de Cupom Fiscal")) return;
        CancelaUltimoCupom();
        conclui();
    }
};

static Tela tela = telaFiscal<TFrmCancelaCupomFiscal>();
