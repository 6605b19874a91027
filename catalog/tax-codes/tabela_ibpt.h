#pragma once

#include <QHash>

#include "platform/base/numeros.h"

// The approximate tax burden of each NCM, in percent, as IBPT publishes it.
class TFiscIBPTax {
public:
    struct Aliquotas {
        Currency federalNacional, federalImportado, estadual, municipal;
    };

    // "tabela.csv" of the program's folder. A missing one is first downloaded from the workstation's setting [IBPT] URL.
    // Fails when there is none to be had.
    static TFiscIBPTax daEstacao();
    static TFiscIBPTax renovada();  // downloaded anew where there is an address; the file stays until a new one has been read

    explicit TFiscIBPTax(const QString& csv);  // fails when no line is one of such a table
    std::optional<Aliquotas> procura(const QString& ncm) const;

private:
    QHash<QString, Aliquotas> porCodigo_;
};
