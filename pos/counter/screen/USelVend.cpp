#include "core/forms/ficha.h"
#include "pos/core/menu_fiscal.h"

// It is given COD_VEND, and gives it back.
struct TfrmSelVend : TFrmDialogo {
    Janela janela{this, "Selecionar vendedor", 4};
    TCodigo cod_vend{this, "Vendedor", "COD_VEND", "TFrmConsVend", {.obrigatorio = true, .colunas = 4}};

    TfrmSelVend() {
        cod_vend.tecla("Return", "", [this] { BtnOK.clica(); });
    }
    bool tecla(QKeyEvent& evento) override { return pos::teclaDoMenuFiscal(evento); }
};

static Tela tela = Tela::de<TfrmSelVend>().exemplo([] { return Linha{{"COD_VEND", 2}}; });
