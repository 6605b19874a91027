#pragma once

#include "catalog/tax-codes/codigos_fiscais.h"
#include "core/forms/ficha.h"

// How the product is taxed when the current company buys it. Nothing is written before its window's save.
class PaginaDeEntrada : public Pagina {
    Ficha ficha_{"PRODUTO_TRIBUTACOES_ENT"};
    int produto_ = 0;
    bool aberta_ = false;

public:
    explicit PaginaDeEntrada(TForm* form);

    TComboBox Origem{this, "Origem :", "ORIGEM", origensDaMercadoria(), {.colunas = 6}};
    TComboBox CstIpi{this, "CST IPI :", "CST_IPI", cstsDoIpi(), {.colunas = 6}};

    TComboBox CfopDentro{this, "CFOP Dentro do estado :", "COD_CFOP_DENTRO", {}, {.colunas = 4, .grupo = "Dentro do Estado"}};
    TCodigo IcmsDentro{this, "Cód. Grupo ICMS :", "ICMS_DENTRO", "TFrmConsGRP", {.naoCadastrado = "Grupo não Encontrado"}};
    TComboBox CstDentro{this, "CST ICMS :", "CST_DENTRO", cstsDoIcms(), {.colunas = 5}};
    TCurrencyEdit ReducaoDentro{this, "Redução ICMS :", "REDU_ICMS_DENTRO", {.casas = 2}};
    TCurrencyEdit IpiDentro{this, "IPI :", "IPI_DENTRO", {.casas = 2}};
    TCheckBox Substituicao{this, "ST", "TEM_SUBSTITUICAO"};
    TCurrencyEdit Agregado{this, "Agreg.:", "AGREG_DENTRO", {.casas = 2}};

    TComboBox CfopFora{this, "CFOP Fora do estado :", "COD_CFOP_FORA", {}, {.colunas = 4, .grupo = "Fora do Estado"}};
    TCodigo IcmsFora{this, "Cód. Grupo ICMS :", "ICMS_FORA", "TFrmConsGRP", {.naoCadastrado = "Grupo não Encontrado"}};
    TComboBox CstFora{this, "CST ICMS :", "CST_FORA", cstsDoIcms(), {.colunas = 5}};
    TCurrencyEdit ReducaoFora{this, "Redução ICMS :", "REDU_ICMS_FORA", {.casas = 2}};
    TCurrencyEdit IpiFora{this, "IPI :", "IPI_FORA", {.casas = 2}};

    TComboBox CstPis{this, "CST PIS :", "CST_PIS", cstsDoPisCofins(), {.colunas = 6, .grupo = "Pis/Cofins"}};
    TComboBox CstCofins{this, "CST COFINS :", "CST_COFINS", cstsDoPisCofins(), {.colunas = 6}};
    TCheckBox Isento{this, "Isento Pis/Cofins", "ISENTO_PIS_COFINS"};
    TCurrencyEdit Pis{this, "PIS :", "PIS", {.casas = 2}};
    TCurrencyEdit Cofins{this, "COFINS :", "COFINS", {.casas = 2}};
    TCurrencyEdit Ir{this, "IR :", "IR", {.casas = 2}};
    TCurrencyEdit ContribuicaoSocial{this, "Cont. Social :", "CONT_SOCIAL", {.casas = 2}};
    TCurrencyEdit Outras{this, "Outras", "OUTRAS", {.casas = 2}};

    void doProduto(int produto);  // drops what was typed; 0 closes the page
    void leCfops();
    void acerta();
    void confere();
    void grava(Transacao& t) const;

private:
    Linha chave() const { return {{"COD_PROD", produto_}, {"COD_EMP", sessao().iEmp}}; }
    void abre();
    void copiaDoCfop(const Valor& cfop, const QByteArray& lado);
};
