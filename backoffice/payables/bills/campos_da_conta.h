#pragma once

#include "core/common/lookups/centro_de_custo.h"

namespace pagar {

inline constexpr char erroAoGravarConta[] = "Erro ao Gravar o Lançamento";
inline QString semCodigo(const char* qual) { return QString(erroAoGravarConta) + "\nDigite " + qual; }

// The fields of a bill, typed by hand or for a purchase.
struct CamposDaConta {
    enum Origem { Avulsa, DeEntrada };
    CamposDaConta(Lugar* lugar, Origem origem) : em(lugar), avulsa(origem == Avulsa) {}

    Linha textos(bool nova) const;  // as they are stored

    Lugar* const em;
    const bool avulsa;
    TAlignEdit cod_cpt{em, "Código", "COD_CPT"};
    TAlignEdit EdtSeq{em, "Seq.", "SEQUENCIA_CTP", {.inicial = 1}};
    TDateEdit EdtData{em, "Data Emissão", "DATA_CTP", {.falta = "Data Inválida", .inicial = QDate::currentDate()}};
    TCodigo EdtCodFor{em, "Fornecedor", "COD_FOR", "TFrmConsFor",
        {.falta = semCodigo("o fornecedor."), .soLeitura = !avulsa, .colunas = 6, .naoCadastrado = "Fornecedor não Cadastrado"}};
    TCodigo EdtCodClassif{
        em, "Classificação", "COD_CLASSIFICACAO", "TFrmConsClassifContasPagar", {.falta = semCodigo("a classificação."), .colunas = 4}};
    TCentroDeCusto EdtCentroCusto{em, "Centro de Custo", "CODIGO_CENTRO_CUSTO",
        avulsa ? TCentroDeCusto::TerceiroNivel : TCentroDeCusto::QualquerNivel, {.falta = semCodigo("o centro de custo."), .colunas = 5}};
    TEdit EdtTipoDoc{em, "Tipo de Documento", "TIPO_DOC_CTP"};
    TEdit EdtNumDoc{em, "Número do Documento", "NUM_DOC_CTP"};
    TCurrencyEdit EdtValor{em, "Valor", "VALOR_CTP", {.falta = "Digite o Valor", .colunas = 2}};
    TDateEdit EdtVenc{em, "Vencimento", "DTVENCTO_CTP", {.falta = "Digite a data de vencimento"}};
    TEdit EdtObs{em, "Observação", "OBS_CTP", {.colunas = 7, .novaLinha = true}};
    TCheckBox CheckPendente{em, "Duplicata Pendente", "DUPLICATA_PENDENTE", {.inicial = "S"}};
};

}  // namespace pagar
