#include "core/forms/ficha.h"

// Gives back COD_COB.
struct TFrmTrocaCobranca : TFrmDialogo {
    Janela janela{this, "Troca Tipo de Cobrança", 5};
    TCodigo EdtCodCob{this, "Cod.Cobrança", "COD_COB", "TFrmConsTipoCobranca",
        {.obrigatorio = true, .colunas = 5, .naoCadastrado = "Tipo de Cobrança não Cadastrado"}};

    TFrmTrocaCobranca() { BtnCancelar.rotula("&Cancela"); }
};

static Tela tela = Tela::de<TFrmTrocaCobranca>();
