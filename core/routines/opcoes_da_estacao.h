#pragma once

#include <QString>

// Switches of the back office in the workstation's settings file.
struct OpcoesDaEstacao {
    bool ExcluirVendas = false;
    bool AtivaLavanderia = false, AtivaConserto = false;
    bool ControlaEstoqueOS = false;  // service orders move stock
    QString VersaoNFe;
};

OpcoesDaEstacao opcoesDaEstacao();  // the switches of service orders are written with their defaults when missing
