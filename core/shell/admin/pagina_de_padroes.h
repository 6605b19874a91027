#pragma once

#include "core/routines/codigos_do_produto.h"
#include "pagina_de_parametros.h"

struct PaginaPadroes : PaginaDeParametros {
    Pagina Gerais{this, "Gerais"};
    TCodigo cod_cli{&Gerais, "Cliente padrão para Vendas Caixa", "CLIENTE_PADRAO_VENDA", "TFrmConsCli", exigido("Cliente não Cadastrado")};
    TCodigo EdtCodTPV{&Gerais, "Tipo de Venda padrão para Vendas Caixa", "TIPO_VENDA_PADRAO_VENDA", "TFrmConsTipoVenda",
        exigido("Tipo de Venda não Cadastrado")};
    TCodigo EdtCodTVPrazo{&Gerais, "Tipo de Venda Padrão Para Vendas a Prazo", "TIPO_VENDA_PADRAO_PRAZO", "TFrmConsTipoVenda",
        {.colunas = 6, .naoCadastrado = "Tipo de Venda não Cadastrado"}};
    TCodigo EdtcodCob{&Gerais, "Tipo de Cobrança para as Parcelas Geradas", "CODIGO_COBRANCA", "TFrmConsTipoCobranca",
        exigido("Tipo de Cobrança não Cadastrada")};
    TComboBox ComboImpressora{&Gerais, "Impressora padrão para relatorio 80 Colunas", "", {}, {.colunas = 6, .sempreLivre = true}};

    Pagina Produto{this, "Cadastro de Produto"};
    TCodigo edtIcmsD{
        &Produto, "Grupo de ICMS", "PADROES_ICMS_D", "TFrmConsGRP", {.livre = true, .colunas = 4, .grupo = "DENTRO DO ESTADO"}};
    TCodigo edtCfopD{&Produto, "CFOP", "PADROES_CFOP_D", "TFrmConsCFOP", {.livre = true, .colunas = 7}};
    TEdit edtCstD{&Produto, "CST", "PADROES_CST_D", {.letras = Op::SoDigitos}};
    TCodigo edtIcmsF{&Produto, "Grupo de ICMS", "PADROES_ICMS_F", "TFrmConsGRP", {.livre = true, .colunas = 4, .grupo = "FORA DO ESTADO"}};
    TCodigo edtCfopF{&Produto, "CFOP", "PADROES_CFOP_F", "TFrmConsCFOP", {.livre = true, .colunas = 7}};
    TEdit edtCstF{&Produto, "CST", "PADROES_CST_F", {.letras = Op::SoDigitos}};

    Pagina Contabil{this, "Contábil / Imposto"};
    TRadioGroup RadioLivros{&Contabil, "Dif.entre Valor Contábil e Base de Cálculo nos Livros Fiscais", "ISENTAS_OUTRAS_LIVROS_FISCAIS",
        {{"Isentas", "I"}, {"Outras", "O"}}, {.inicial = "O", .colunas = 6}};
    TCheckBox CheckLancContabil{&Contabil, "Lançamentos Contábeis", "LANC_CONTABIL", {.colunas = 3}};
    TCheckBox CheckSintegra{&Contabil, "Gerar Sintegra", "GERAR_SINTEGRA", {.colunas = 3}};
    TCurrencyEdit EdtPisSaida{&Contabil, "PIS %", "ALIQUOTA_PIS", {.colunas = 2, .grupo = "Lucro Real/Presumido Saidas"}};
    TCurrencyEdit EdtCofinsSaida{&Contabil, "COFINS %", "ALIQUOTA_COFINS", {.colunas = 2}};
    TCurrencyEdit EdtIrSaida{&Contabil, "IR %", "ALIQUOTA_IR", {.colunas = 2}};
    TCurrencyEdit EdtCsllSaida{&Contabil, "Contribuição Social %", "ALIQUOTA_CSLL", {.colunas = 2}};
    TCurrencyEdit EdtOutrasSaida{&Contabil, "Outras %", "ALIQUOTA_OUTRAS", {.colunas = 2}};
    TCurrencyEdit EdtPisEntrada{&Contabil, "PIS %", "PIS_ENTRADAS", {.colunas = 2, .grupo = "Lucro Real/Presumido Entradas"}};
    TCurrencyEdit EdtCofinsEntrada{&Contabil, "COFINS %", "COFINS_ENTRADAS", {.colunas = 2}};
    TCurrencyEdit EdtIrEntrada{&Contabil, "IR %", "IR_ENTRADAS", {.colunas = 2}};
    TCurrencyEdit EdtCsllEntrada{&Contabil, "Contribuição Social %", "CONT_SOCIAL_ENTRADA", {.colunas = 2}};
    TCurrencyEdit EdtOutrasEntrada{&Contabil, "Outras %", "OUTRAS_ENTRADAS", {.colunas = 2}};

    explicit PaginaPadroes(Lugar* lugar) : PaginaDeParametros(lugar, "Configurações Padrões") {
        confereCodigosDaVenda(edtCfopD, edtCstD, true);
        confereCodigosDaVenda(edtCfopF, edtCstF, false);
    }
};
