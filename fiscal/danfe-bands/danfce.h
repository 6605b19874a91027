#pragma once

#include "danfe_base.h"

// The consumer's receipt of an NFC-e, and that of its cancellation, on a roll.
//     danfce.ligaA(nfce);  danfce.MostraPreview = false;  danfce.ImprimirDANFE(&nota.NFe);
class TFiscNFeDANFCeFortes : public TFiscDFeDANFeReport {
public:
    TFiscNFeDANFCeFortes();

    int LarguraBobina = 80;  // millimetres: 80 or 58

    Relatorio desenhaNota(const TNFe& nota) override;
    Relatorio desenhaEvento(const TInfEventoCollectionItem& evento, const TNFe* nota) override;

private:
    Relatorio naBobina(const QString& modelo, const TNFe& nota) const;
};
