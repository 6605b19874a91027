#pragma once

#include "platform/base/valor.h"

// NOTA_FISCAL.TIPO_NOTA_FISCAL
enum class TipoDeNota { Vendas, VendasComCupom, Transferencia, DevolucaoSaida, OutrasSaidas, Entradas, Estorno, DevolucaoEntrada };

inline TipoDeNota tipoDaNota(const Linha& cabecalho) { return TipoDeNota(cabecalho["TIPO_NOTA_FISCAL"].inteiro()); }
inline bool ehDeEntrada(TipoDeNota tipo) { return tipo >= TipoDeNota::Entradas; }
inline bool ehDeDevolucao(TipoDeNota tipo) { return tipo == TipoDeNota::DevolucaoSaida || tipo == TipoDeNota::DevolucaoEntrada; }
inline bool levaReferencias(TipoDeNota tipo) {
    return ehDeDevolucao(tipo) || tipo == TipoDeNota::VendasComCupom || tipo == TipoDeNota::Estorno;
}
