#include "campos_do_hotel.h"
#include "core/forms/ficha.h"
#include "pos/documents/accounts/contas.h"

using namespace pos;

// Takes the account's CODIGO.
struct TfrmDadosHospedesAcompanhates : TFrmDialogo {
    Janela janela{this, "Dados Hospedes/Acompanhantes"};
    THospedes EdtAdultos{this, "Adultos", "HOTEL_ADULTOS"};
    THospedes EdtCriancas{this, "Crianças", "HOTAL_CRIANCAS"};
    THospedes EdtBebes{this, "Bebês", "HOTAL_BEBES"};
    TMemo MemoAcompanhantes{this, "Nomes Acompanhates", "HOTEL_ACOMPANHANTES", {.linhas = 6, .dica = "Tab sai do texto"}};

    TfrmDadosHospedesAcompanhates() : TFrmDialogo("CONTA_CLIENTE") { BtnOK.rotula("C&onfirmar"); }

    void abre(const Linha& valores) override { exige(ficha.le({{"CODIGO", valores["CODIGO"]}}), "Conta não encontrada"); }

    Linha confirma() override {
        if (const Linha editadas = ficha.alterados(); !editadas.vazia()) pos::gravaHospedes(ficha.lida["CODIGO"].inteiro(), editadas);
        return ficha.valores();
    }
};

static Tela tela =
    Tela::de<TfrmDadosHospedesAcompanhates>().exemplo([] { return leLinha("SELECT CODIGO FROM CONTA_CLIENTE WHERE STATUS = 0"); });
