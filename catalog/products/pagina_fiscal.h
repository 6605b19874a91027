#pragma once

#include "catalog/tax-codes/codigos_fiscais.h"
#include "core/forms/telas.h"

// How the product is taxed when it is sold.
class PaginaFiscal : public Pagina {
public:
    PaginaFiscal(TForm* form, const Campo& tipoDeProducao);

    // One of the four kinds of buyer; its columns end alike.
    struct Destino {
        Destino(Lugar* lugar, const QString& sufixo, const QString& titulo = {});
        bool noEstado;
        TCodigo grupo, cfop;
        TEdit cst;
        TCurrencyEdit ipi, reducao;
    };

    TRadioGroup rgRegime{this, "", "REGIME", {{"0 - Substituição", "0 - Substituicao"}, {"1 - Isento"}, {"2 - Outros"}, {"3 - Tributado"}},
        {.colunas = 5, .grupo = "Regime"}};
    TComboBox edtOrig{
        this, "Origem da mercadoria :", "ORIG", origensDaMercadoria(), {.colunas = 3, .grupo = "Tributação Simples Nacional"}};
    TComboBox edtCSOSN{this, "CSOSN Código de Situação da Operação no Simples Nacional", "CSOSN", csosns(), {.colunas = 4}};

    Destino ContEst{this, "CONT_EST", "Vendas no Estado"};
    TCheckBox CheckSTContEst{this, "ST", "ST_CONT_EST"};
    TCurrencyEdit EdtVrAgregContEst{this, "MVA(%)", "VR_AGREG_CONT_EST"};
    TCurrencyEdit edtFCP{this, "FCP Interno :", "FCP"};
    Destino CFEst{this, "CF_EST"};
    TComboBox edtcst_ipi{this, "CST IPI:", "CST_IPI", cstsDoIpi(), {.colunas = 3}};

    Destino ContFora{this, "CONT_FORA", "Vendas Fora do Estado"};
    Destino CFFora{this, "CF_FORA"};

    TComboBox CST_PIS{this, "CST PIS :", "CST_PIS", cstsDoPisCofins(), {.colunas = 6, .grupo = "PIS COFINS"}};
    TComboBox CST_COFINS{this, "CST COFINS :", "CST_COFINS", cstsDoPisCofins(), {.colunas = 6}};

    TCheckBox CheckPisCofins{this, "Isento Pis/Cofins", "ISENTO_PIS_COFINS_PRO", {.grupo = "Lucro Real"}};
    TCurrencyEdit EdtAliqPis{this, "Pis (%)", "ALIQUOTA_PIS"};
    TCurrencyEdit EdtAliqCofins{this, "Cofins (%)", "ALIQUOTA_COFINS"};
    TCurrencyEdit EdtAliqIR{this, "IR (%)", "ALIQUOTA_IR"};
    TCurrencyEdit EdtAliqCSLL{this, "C.Social (%)", "ALIQUOTA_CSLL"};
    TCurrencyEdit EdtAliqOutras{this, "Outras Desp.(%)", "ALIQUOTA_OUTRAS"};

    void preenche(const Linha& colunas);
    void mostrado();
    void acerta();
    void confere();
    Linha calculadas();

private:
    std::array<Destino*, 4> destinos() { return {&ContEst, &CFEst, &ContFora, &CFFora}; }
    void exigeMva();
    void aplicaRegime(bool producaoPropria);
};
