#pragma once

#include "evento_nfe.h"
#include "fiscal/nfe-model/document/nfe_document.h"
#include "inutilizacao_nfe.h"

enum class SaidaDoDFe { Impressora, Pdf };  // the printer or its preview; a file in the PDF folder

// What draws invoices, events and voidings for the component. Each operation gives the path of the PDF that it wrote, else nothing.
// PDFs are named key + "-nfe.pdf", type + key + sequence + "-procEventoNFe.pdf" and ID + "-procInutNFe.pdf".
class ImpressorDeDFe {
public:
    virtual ~ImpressorDeDFe() = default;
    virtual QString imprimeNota(const TNFe& nota, SaidaDoDFe saida) = 0;
    virtual QString imprimeEvento(
        const TInfEventoCollectionItem& evento, const TNFe* nota, SaidaDoDFe saida) = 0;  // the invoice may be null
    virtual QString imprimeInutilizacao(const TInutNFe& inutilizacao, SaidaDoDFe saida) = 0;

    QString QuebradeLinha = "|";  // stands for a line break in the document's texts; the component sets it before each call
};

// The 36 digits that a DANFE on security paper shows as its second barcode.
QString GerarChaveContingencia(const TNFe& nota);
