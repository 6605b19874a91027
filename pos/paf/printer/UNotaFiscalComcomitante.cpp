#include "janela_fiscal.h"
#include "pos/counter/sale/venda_em_curso.h"

using namespace pos;

// The number of a handwritten invoice, for the footer of the next coupon.
struct TfrmNotaFiscalComcomitante : TForm {
    Janela janela{this, "Notas Fiscal Manual", 3};
    TEdit edtNumNota{this, "Informe o Número da Nota :", "", {.tamanho = 9, .letras = Op::SoDigitos, .colunas = 3}};
    TBotao BtnOk{this, "OK", "", [this] { guarda(edtNumNota.vazio() ? DM.venda.NumeroNF : edtNumNota.codigo()); }, {.principal = true}};
    TBotao BtnCancelar{this, "Cancelar", "Esc", [this] { guarda(0); }, {.desiste = true}};

    bool tecla(QKeyEvent& evento) override { return evento.key() == Qt::Key_Backspace; }

    void guarda(int numero) {
        InformaNotaManual(numero);
        conclui();
    }
};

static Tela tela = telaFiscal<TfrmNotaFiscalComcomitante>();
