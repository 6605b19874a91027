#include "core/forms/ficha.h"

struct TfrmPXO_ConfigT : TFrmDialogo {
    Janela janela{this, "Configuração da OS", 8};
    TMemo MemoEntrada{this, "Termo de entrada", "TERMO_ENTRADA", {.linhas = 9}};
    TMemo MemoSaida{this, "Termo de saida", "TERMO_SAIDA", {.linhas = 9}};

    TfrmPXO_ConfigT() : TFrmDialogo("PXO_CONFIG") {
        BtnOK.rotula("&Salvar alterações");
        BtnCancelar.rotula("&Cancelar alterações");
    }

    void abre(const Linha&) override { ficha.le({{"COD", leValor("SELECT MIN(COD) FROM PXO_CONFIG")}}); }

    Linha confirma() override {
        ficha.salva({}, {});
        return ficha.lida;
    }
};

static Tela tela = Tela::de<TfrmPXO_ConfigT>();
