#pragma once

#include "core/forms/campos.h"

namespace receber {

// What is read off the paper.
struct CamposDoCheque {
    static constexpr char erro[] = "Erro ao Gravar o Cheque";
    static QString semO(const QString& dado) { return QString(erro) + "\nDigite " + dado; }

    Lugar* lugar;
    TCodigo EdtCodBanco{lugar, "Cod.Banco", "COD_BANCO", "TFrmConsBanco", {.falta = semO("o Banco"), .novaLinha = true}};
    TEdit EdtAgencia{lugar, "Agência", "AGENCIA_CHE", {.colunas = 1}};
    TEdit EdtConta{lugar, "Conta", "CONTA_CHE", {.colunas = 1}};
    TEdit EdtNumero{lugar, "Número Cheque", "NUMERO_CHE", {.colunas = 1}};
    TDateEdit EdtDataEmi{lugar, "Emissão", "EMISSAO_CHE", {.falta = semO("a Emissão")}};
    TDateEdit EdtDataVenc{lugar, "Vencimento", "VENCTO_CHE", {.falta = semO("o Vencimento")}};
    TCurrencyEdit EdtValor{lugar, "Valor", "VALOR_CHE", {.falta = semO("o Valor"), .semNegativo = true}};
};

}  // namespace receber
