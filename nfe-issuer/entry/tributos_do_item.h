#pragma once

#include "core/forms/ficha.h"
#include "nfe-issuer/invoice/tributacao.h"

// The taxes of the item that is being typed, as fields of its row.
struct TributosDoItem {
    TributosDoItem(Lugar* pagina, const Operacao& operacao);

    Lugar* const lugar;
    const Operacao& operacao;  // as the page has it now
    TEdit EdtUnidade{lugar, "Unidade", "UNIDADE", {.soLeitura = true, .colunas = 1}};
    TCurrencyEdit EdtEstoque{lugar, "Estoque", "", {.casas = 3, .soLeitura = true}};
    TEdit EdtCST{lugar, "CST", "CST", {.letras = Op::SoDigitos, .colunas = 1, .novaLinha = true}};
    TCurrencyEdit EdtAliqICMS{lugar, "ICMS(%)", "ALIQ", {.soLeitura = true}};
    TCurrencyEdit EdtAliqIPI{lugar, "IPI(%)", "ALIQ_IPI"};
    TCurrencyEdit EdtBCR{lugar, "Red.(%)", "REDUCAO_ICMS"};
    TCheckBox CheckST{lugar, "ST", "SUB_TRIBUTARIA", {.colunas = 1}};
    TCurrencyEdit EdtVrAgregado{lugar, "Vr.Agregado(%)", "VR_AGREGADO"};
    TCodigo EdtCodGRP{lugar, "Grupo de ICMS", "COD_GRP", "TFrmConsGRP", {.colunas = 3, .naoCadastrado = "Grupo de ICMS não Cadastrado"}};
    TCurrencyEdit EdtAliqEstDestino{lugar, "Aliq.UF Destino", "ALIQUOTA_FORA_ESTADO"};
    TEdit EdtCF{lugar, "C.F.", "CLASSIFICACAO_FISCAL", {.colunas = 1}};
    TAlignEdit EdtItens{lugar, "Itens", "", {.soLeitura = true}};
    TCurrencyEdit edtPis{lugar, "PIS.(%)", "ALIQ_PIS", {.novaLinha = true}};
    TCurrencyEdit edtCofins{lugar, "COFINS.(%)", "ALIQ_COFINS"};
    TEdit edtCSTPis{lugar, "CST Pis", "CST_PIS", {.letras = Op::SoDigitos, .colunas = 1}};
    TEdit edtCSTCofins{lugar, "CST Cofins", "CST_COFINS", {.letras = Op::SoDigitos, .colunas = 1}};
    TEdit edtCSOSN{lugar, "CSOSN", "CSOSN", {.letras = Op::SoDigitos, .colunas = 1}};
    TEdit edtCstIPI{lugar, "CST IPI", "CST_IPI", {.letras = Op::SoDigitos, .colunas = 1}};

    Linha colunasDoGrupo() const;  // that decide the taxes and are not typed
    void mostra(const Linha& item);
    Currency aliquotaDo(const Linha& grupo) const;
    void segue(const Linha& cfop);  // empties the rates that it does not charge
    void confere();
    void acerta(int ordem);
};
