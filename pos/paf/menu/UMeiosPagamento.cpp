#include "pos/paf/printer/janela_fiscal.h"
#include "relatorios_fiscais.h"

using namespace pos;

struct TFrmMeiosPagamento : TForm {
    Janela janela{this, "Meios de Pagamento", 4};
    PeriodoFiscal Periodo{this, "Data Incial"};
    TBotao BtnOk{this, "&OK", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    void abre(const Linha&) override { anuncia("ESC p/Sair"); }

    void imprime() {
        Periodo.confere();
        if (temImpressoraFiscal()) ImprimeMeiosDePagamento(Periodo.inicio.data(), Periodo.fim.data());
    }
};

static Tela tela = telaFiscal<TFrmMeiosPagamento>();
