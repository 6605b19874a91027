#pragma once

#include "componente_dfe.h"
#include "impressor_dfe.h"
#include "notas_fiscais.h"
#include "situacao_fiscal.h"

// All that is done with invoices without asking the authority; TFiscNFe adds that.
class ComponenteNFe : public ComponenteDFe {
public:
    TNotasFiscais NotasFiscais{*this};
    TEventoNFe EventoNFe;
    TInutNFe InutNFe;                 // the last voiding
    ImpressorDeDFe* DANFE = nullptr;  // not owned

    // The loaded events, each with its invoice when that is loaded. The PDF operations give the path of the (last) file.
    void ImprimirEvento();
    QString ImprimirEventoPDF();
    void ImprimirInutilizacao();
    QString ImprimirInutilizacaoPDF();

    ImpressorDeDFe& impressor();

private:
    QString imprimeEventos(SaidaDoDFe saida);
};
