#pragma once

#include "fisc_nfe.h"
#include "valor.h"

// What the company's parameters say about its DANFE. Paths are as stored.
struct ParametrosDoDanfe {
    bool retrato = false;
    QString logomarca, pastaPdf, modelo;
};

// The program's component for the NF-e, with the status window.
TFiscNFe& FiscNFe1();

// Certificate, emission form, environment, state and folders of the current company. Nothing of another company stays, not even
// when it fails ("Erro ao buscar os parâmetros"): whoever sends must stop then. The issuer sets its own folders afterwards.
ParametrosDoDanfe ConfiguraNFe(TFiscNFe& nfe = FiscNFe1());
