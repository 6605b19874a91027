#pragma once

#include "campo_de_cor.h"
#include "pagina_de_parametros.h"

struct PaginaRestaurante : PaginaDeParametros {
    TComboBox ComboTipo{this, "Tipo Modulo Bar", "REST_TIPO", {{"MESA"}, {"COMANDA"}, {"HOTEL"}}, {.colunas = 3}};
    TRadioGroup RadioDelivery{this, "Utilizar Delivery?", "DELIVERY", simOuNao(), {.inicial = "N", .colunas = 3}};
    TCurrencyEdit EdtTaxaEntrega{this, "Taxa de Entrega R$", "DELIVERY_TAXA_ENTREGA", {.colunas = 3}};
    TCheckBox CheckSemConsumo{this, "Imprimir Sem Consumo", "IMPRIMIR_SEMCONSUMO", {.colunas = 3}};
    TRadioGroup RadioLimite{this, "Controle de Limite", "REST_LIMITECONSUMO", simOuNao(), {.inicial = "N", .colunas = 3}};
    TCurrencyEdit EdtLimite{this, "Valor Limite Padrão", "REST_CONSUMOPADRAO", {.colunas = 3}};
    TEdit EdtCodigoFicha{this, "Código Verificador da Ficha", "CODIGO_FICHA", {.soLeitura = true, .colunas = 3}};
    TBotao BtnFichas{this, "Consultar Código", "", "TFrmConsFicha", {}, {.colunas = 3}};
    TCheckBox CheckComissao{this, "Restaurante Utiliza Comissão?", "REST_USA_COMISSAO", {.colunas = 3}};
    TCodigo edtRest_codpro{this, "Serviço Utilizado para Comissão", "REST_SERVICO", "TFrmConsProd",
        {.colunas = 6, .naoCadastrado = "Serviço não encontrado não Cadastrado"}};
    TCurrencyEdit EdtComissao{this, "Comissão %", "REST_COMISSAO", {.colunas = 3}};

    TRadioGroup RadioAbrirNoTablet{
        this, "Abrir Mesa/Comanda no Tablet?", "REST_ABRIR_ANDROID", simOuNao(), {.inicial = "N", .colunas = 3, .grupo = "Tablet"}};
    TRadioGroup RadioImagem{this, "Utiliza Imagem Mobile ?", "USAIMGPROD", simOuNao(), {.inicial = "N", .colunas = 2}};
    TCheckBox CheckSenhaApp{this, "Usar Senha de confirmação ao voltar para tela de Mesas/Comandas", "USASENHACONFAPP", {.colunas = 5}};
    // The tablet reads it as it is stored.
    TEdit EdtSenhaApp{
        this, "Senha Confirmação App", "SENHACONFAPP", {.letras = Op::ComoDigitado, .vazioNulo = false, .colunas = 2, .senha = true}};

    TCheckBox CheckPiscar{this, "Piscar Quadros pedidos após segundo tempo", "REST_PISCAR", {.colunas = 6, .grupo = "Quadro de pedidos"}};
    TTimeEdit EdtAtraso{this, "Tempo Restante Para Atraso", "REST_ATRAZO", {.colunas = 3}};
    TTimeEdit EdtPisca{this, "Tempo Restante Para Piscar", "REST_ATRAZO_PISCA", {.colunas = 3}};
    TCor cores[6]{{this, "Cor Item", "REST_COR_IT"}, {this, "Item Atrasado", "REST_COR_IA"}, {this, "Item Pronto", "REST_COR_IP"},
        {this, "Cor Pedido", "REST_COR_PT"}, {this, "Pedido Atrasado", "REST_COR_PA"}, {this, "Pedido Pronto", "REST_COR_PP"}};

    // Without it a check-in asks neither for the reservation nor for the departure nor for the guest.
    explicit PaginaRestaurante(Lugar* lugar) : PaginaDeParametros(lugar, "Restaurante") {
        ComboTipo.aoSair([this] { ComboTipo.texto() == "HOTEL" ? RadioLimite.poe("S") : void(); });
    }

    void acerta() override {
        edtRest_codpro.libera(bool(CheckComissao));
        EdtComissao.libera(bool(CheckComissao));
        EdtSenhaApp.libera(bool(CheckSenhaApp));
        if (!CheckSenhaApp) EdtSenhaApp.limpa();
        EdtAtraso.libera(bool(CheckPiscar));
        EdtPisca.libera(bool(CheckPiscar));
        for (TCor& cor : cores) cor.libera(bool(CheckPiscar));
    }

    // An account finds its service charge by the product: after a change it would be charged once more.
    void confereServico(Transacao& t, const Valor& anterior) {
        if (anterior == edtRest_codpro.valor()) return;
        const Valor conta = t.valor(
            "SELECT FIRST 1 C.CONTA FROM CONTA_CLIENTE C JOIN ITENS_CONTA_CLIENTE I ON I.CODIGO = C.CODIGO "
            "WHERE C.COD_EMP = :CODEMP AND C.STATUS IN (0, 5) AND I.COD_PRO = :SERVICO AND I.CANCELADO = 0 ORDER BY C.CONTA",
            {{"CODEMP", sessao().iEmp}, {"SERVICO", anterior}});
        const QString ponto = ComboTipo.texto() == "HOTEL" ? "O quarto" : ComboTipo.texto() == "COMANDA" ? "A comanda" : "A mesa";
        const QString recusa = ponto + " " + conta.texto() + " tem o serviço anterior na conta. Encerre-a antes de trocar o serviço.";
        exige(conta.nulo(), recusa, edtRest_codpro);
    }
};
