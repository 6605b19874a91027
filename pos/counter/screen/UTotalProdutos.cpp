#include "core/forms/telas.h"
#include "pos/core/menu_fiscal.h"

// It is given PROMOCAO and FORA_PROMOCAO.
struct TFrmTotalProdutos : TForm {
    Janela janela{this, "Total dos Produtos", 4};
    TCurrencyEdit EdtPromocao{this, "Produtos em Promoção", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtForaPromocao{this, "Produtos fora Promoção", "", {.soLeitura = true, .colunas = 2}};
    TSair BtnSair{this};

    void abre(const Linha& valores) override {
        EdtPromocao = valores.ou("PROMOCAO");
        EdtForaPromocao = valores.ou("FORA_PROMOCAO");
        anuncia("[ESC] para sair   [ALT+M] Menu Fiscal");
    }
    bool tecla(QKeyEvent& evento) override { return pos::teclaDoMenuFiscal(evento); }
};

static Tela tela = Tela::de<TFrmTotalProdutos>().exemplo([] { return Linha{{"PROMOCAO", 15.98_c}, {"FORA_PROMOCAO", 126.95_c}}; });
