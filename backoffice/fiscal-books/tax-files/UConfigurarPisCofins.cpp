/*
 * Keeps one company's EFD PIS COFINS settings in EFD_PISCOFINS, keyed by COD_EMP. abre fixes the
 * company in daEmpresa and loads its saved row; confirma writes the choices back under that same
 * key, so it needs abre to have run first.
 */
#include "core/forms/ficha.h"

struct TfrmConfigurarPisCofins : TFrmDialogo {
    Janela janela{this, "Parametros EFD PIS COFINS", 7};
    TRadioGroup Versao{this, "Versão do Layout", "VERSAO", {{"1.0.0", 0}, {"1.0.1", 1}, {"2.0.0", 2}, {"2.0.1", 3}},
        {.inicial = 0, .dica = "Vale para períodos anteriores a junho de 2018"}};
    TRadioGroup Regime{this, "Regime de Apuração de Contribuição Social", "REGIME_APURACAO",
        {{"1 - Regime Não-Cumulativo", 0}, {"2 - Regime Cumulativo", 1}, {"3 - Regime Cumulativo e Não Cumulativo", 2}}, {.inicial = 0}};
    TRadioGroup Metodo{this, "Método de Apropriação de Créditos", "METODO",
        {{"1 - Método de Apropriação Direta", 0}, {"2 - Método de Rateio Proporcional( Receita Bruta )", 1}}, {.inicial = 0}};
    TRadioGroup Tipo{this, "Tipo de Contribuição Apurada", "TIPO_CONT",
        {{"1 - Exclusivamente Alícota Básica", 0}, {"2 - Alícotas Especificas", 1}}, {.inicial = 0}};
    Linha daEmpresa;

    TfrmConfigurarPisCofins() : TFrmDialogo("EFD_PISCOFINS") {}

    void abre(const Linha& valores) override {
        daEmpresa = {{"COD_EMP", valores.ou("CODEMP", sessao().iEmp)}};
        constexpr int presumido = 2, cumulativo = 1;
        const Linha empresa = leLinha("SELECT TIPO_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", daEmpresa);
        exige(!empresa.vazia(), "Grave a empresa antes de configurar a EFD");
        const Linha gravada = leLinha("SELECT * FROM EFD_PISCOFINS WHERE COD_EMP = :COD_EMP", daEmpresa);
        TFrmDialogo::abre(gravada);
        // Only for a company without a saved row: TIPO_EMP 2 then starts at regime 1 instead of
        // the initial 0. A saved regime stays as the user left it.
        if (gravada.vazia() && empresa["TIPO_EMP"] == presumido) Regime = cumulativo;
    }

    Linha confirma() override {
        const Linha escolhas = ficha.valores();
        escreve([&](Transacao& t) {
            // Update first: 0 altered rows means the company has no row yet, and one is inserted.
            // COD_EMP has to be joined in, since no field of the form holds it.
            if (t.altera("EFD_PISCOFINS", escolhas, daEmpresa) == 0) t.insere("EFD_PISCOFINS", Linha(escolhas).junta(daEmpresa));
        });
        return escolhas;
    }
};

static Tela telas[] = {Tela::de<TfrmConfigurarPisCofins>()};
