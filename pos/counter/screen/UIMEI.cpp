#include "core/forms/ficha.h"

struct TfrmIMEI : TFrmDialogo {
    Janela janela{this, "Informe o IMEI", 3};
    TEdit EdtIMEI{this, "IMEI", "IMEI", {.tamanho = 30, .colunas = 3}};

    TfrmIMEI() {
        EdtIMEI.tecla("Return", "", [this] { BtnOK.clica(); });
    }
    void confere() override { exige(!EdtIMEI.vazio(), "", EdtIMEI); }
};

static Tela tela = Tela::de<TfrmIMEI>();
