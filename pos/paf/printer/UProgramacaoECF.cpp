#include "janela_fiscal.h"
#include "pos/counter/sale/manutencao_ecf.h"

using namespace pos;

struct TFrmHorarioVerao : TForm {
    Janela janela{this, "Programar Horário de Verão", 5};
    TMemo Status{this, "Status", "", {.soLeitura = true, .linhas = 2}};
    TBotao BtnHabilitar{this, "&Habilitar", "", [this] { programa(true); }};
    TBotao BtnDesabilitar{this, "&Desabilitar", "", [this] { programa(false); }};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnSair{this};

    void abre(const Linha&) override {
        acao([this] { Status = HorarioVeraoECF(); });
    }

    // The printer only knows how to invert it.
    void programa(bool verao) {
        if (temImpressoraFiscal() && DM.ECF->horarioDeVerao() != verao) DM.ECF->mudaHorarioDeVerao();
        Status = HorarioVeraoECF();
    }
};

struct TFrmAliquota : TForm {
    Janela janela{this, "Programar Alíquota", 5};
    TCurrencyEdit EdtAliquota{this, "Aliquota", "", {.casas = 2, .semNegativo = true}};
    TRadioGroup Imposto{this, "Imposto", "", {{"ICMS"}, {"ISS"}}, {.colunas = 3}};
    TMemo Programadas{this, "Programadas", "", {.soLeitura = true, .linhas = 8}};
    TBotao BtnProgramar{this, "&Programar", "", [this] { programa(); }, {.principal = true}};
    TBotao BtnLer{this, "&Ler Aliq.", "", [this] { Programadas = LeAliquotasECF(); }};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnSair{this};

    // A rate can never be taken back: the tax is chosen on purpose.
    void abre(const Linha&) override { Imposto.escolhe(-1); }

    void programa() {
        confereCampos();
        if (Imposto.indice() < 0 || !temImpressoraFiscal()) return;
        if (ProgramaAliquotaECF(Imposto.indice() == 1, EdtAliquota)) Programadas = LeAliquotasECF();
    }
};

struct TFrmProgramaRelGerencial : TForm {
    Janela janela{this, "Programar Relatório Gerencial", 4};
    TAlignEdit EdtIndice{this, "Índice", "", {.tamanho = 2}};
    TEdit EdtDescricao{this, "Descrição do Relatório", "", {.tamanho = 15, .colunas = 3}};
    TRotulo Nota{this, "* ECF Daruma não usa Índice para Relatório Gerencial."};
    TBotao BtnProgramar{this, "&Programar", "", [this] { programa(); }, {.principal = true}};
    TBotao BtnMenuFiscal{this, "&Menu Fiscal", "", "TFrmMenuFiscal"};
    TSair BtnSair{this};

    void programa() {
        confereCampos();
        if (temImpressoraFiscal()) ProgramaRelatorioGerencialECF(EdtIndice.codigo(), EdtDescricao.texto().trimmed());
    }
};

static Tela telas[] = {telaFiscal<TFrmHorarioVerao>(), telaFiscal<TFrmAliquota>(), telaFiscal<TFrmProgramaRelGerencial>()};
