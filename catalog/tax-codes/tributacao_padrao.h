#pragma once

#include "platform/base/valor.h"

// How a product is taxed until the user says otherwise, as columns of PRODUTO.

enum class Regime { Substituicao, Isento, Outros, Tributado };

Linha tributacaoDaEmpresa(const Linha& parametros);  // of a new product
Linha aliquotasDaEmpresa(const Linha& parametros);   // of a new product and of a copy

// The company's kind is EMPRESA.TIPO_EMP: 0 Simples Nacional, 1 Lucro Real, 2 Lucro Presumido.
bool regimePermitido(Regime regime, int tipoDaEmpresa);

// The ICMS groups of what is taxed, inside the state and outside.
struct GruposTributados {
    int noEstado = 23, fora = 23;
};
Linha tributacaoDoRegime(Regime regime, int tipoDaEmpresa, bool producaoPropria, GruposTributados tributados = {});
