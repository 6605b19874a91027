#pragma once

#include "core/forms/testing/usuario.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

// A clerk of the demonstration shop, at a station that talks to the authority's stand-in.
struct EmissorDeTeste : Usuario {
    EmissorDeTeste();
    ~EmissorDeTeste() override;

    SefazDeTeste sefaz;

    static Linha nota(int codNF);
    static QString colunas(int codNF, const QString& nomes);  // their values, apart by "|"
    static QString arquivoXml(int codNF);
    static TNFe documento(int codNF);  // as it is stored
    static QString danfe(int codNF);   // the PDF's path
};

// The totals that differ from the sum of the items, or from the rule for vNF, as the authority works them out.
QStringList somasErradas(const TNFe& nfe);
