#pragma once

#include "fisc_nfe.h"

// The authority said no to an event. The text is its number, ": " and its reason.
struct EFiscNFeEventoRecusado : EFiscNFeException {
    EFiscNFeEventoRecusado(int cStat, const QString& motivo) : EFiscNFeException(QString::number(cStat) + ": " + motivo), cStat(cStat) {}
    int cStat;  // of the event, or of the batch when that was refused
};

// Cancels the first loaded invoice, and consults it. Fails unless the event is registered; a duplicate counts, being an earlier
// request whose answer was lost. False while the consultation does not confirm it: leave the invoice unmarked then, and say so.
// An empty protocol is that of the loaded file.
bool cancelaNaSefaz(TFiscNFe& nfe, const QString& justificativa, const QString& protocolo = {});

struct NumeroAInutilizar {
    QString cnpj;
    int ano, modelo, serie, numero;
};

struct NumeroInutilizado {
    QString id, arquivo;  // the 41 digits, and the stored answer; both empty when there is no answer to keep
    bool anteriormente = false;
    QString falhaAoGuardar;  // voided now, but the answer could not be stored: for the user
};

// Fails, with the reason, unless the number is void afterwards.
NumeroInutilizado inutilizaNaSefaz(TFiscNFe& nfe, const NumeroAInutilizar& qual, const QString& justificativa);
