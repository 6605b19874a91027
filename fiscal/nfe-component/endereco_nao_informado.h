#pragma once

#include "fiscal/nfe-model/document/nfe_header.h"

// The authority looks a firm up by its state and CNPJ, never by its street. One that the shop hasn't registered is mostly a neighbour, and
// refused if it is not. No paper shows such an address.

inline constexpr char naoInformado[] = "NAO INFORMADO";

inline TEnderDest enderecoNaoInformado(const TenderEmit& daLoja) {
    TEnderDest endereco;
    endereco.xLgr = endereco.xBairro = naoInformado;
    endereco.nro = "SN";
    endereco.cMun = daLoja.cMun;
    endereco.xMun = daLoja.xMun;
    endereco.UF = daLoja.UF;
    return endereco;
}

inline bool foiInformado(const TEnderDest& endereco) { return !endereco.xLgr.isEmpty() && endereco.xLgr != naoInformado; }
