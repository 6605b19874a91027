#include "core/forms/ficha.h"
#include "pos/counter/sale/venda_em_curso.h"

using namespace pos;

struct TFrmCancelaItem : TFrmDialogo {
    Janela janela{this, "Cancelamento de Item", 3};
    TAlignEdit EdtItem{this, "Número do Item", "ORDEM", {.falta = "Digite a Ordem do Item no Cupom Fiscal", .tamanho = 4}};

    TFrmCancelaItem() {
        EdtItem.tecla("Return", "Cancelar o item", [this] { BtnOK.clica(); });
        BtnCancelar.rotula("&Sair");
    }

    // Nobody calls the supervisor for a number that is wrong.
    void confere() override {
        const auto item = std::ranges::find(DM.venda.itens, EdtItem.codigo(), &ItemVendido::iOrdem);
        exige(item != DM.venda.itens.end(), "Verifique o Número do item", EdtItem);
        exige(!item->bCancelado, "Este item já esta cancelado", EdtItem);
    }

    Linha confirma() override {
        CancelaItem(EdtItem.codigo(), Autenticar("Autenticação de supervisor - Cancelar Item"));
        return ficha.valores();
    }
};

static Tela tela = Tela::de<TFrmCancelaItem>();
