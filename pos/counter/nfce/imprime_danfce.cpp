#include "imprime_danfce.h"

#include "fiscal/danfe-bands/danfce.h"
#include "fiscal/nfe-services/fisc_nfe.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/espera.h"

namespace pos {

namespace {

TFiscNFeDANFCeFortes& impressor(bool visualiza) {
    static TFiscNFeDANFCeFortes danfce;  // the component goes on pointing to it
    danfce.ligaA(DM.NFCe());
    danfce.Impressora = DM.terminal.impressao.impressora;
    danfce.MostraPreview = visualiza;
    return danfce;
}

}  // namespace

void ImprimeEventoDaNFCe(bool visualiza) {
    impressor(visualiza);
    DM.NFCe().ImprimirEvento();
}

void ImprimeDANFCe(std::optional<bool> visualiza) {
    TFiscNFe& nfce = DM.NFCe();
    if (nfce.NotasFiscais.Count() == 0) return;
    TFiscNFeDANFCeFortes& danfce = impressor(visualiza.value_or(DM.terminal.impressao.visualiza));
    std::optional<Espera> espera;
    if (!danfce.MostraPreview) espera.emplace("Imprimindo DANFCe...");
    danfce.ImprimirDANFE(&nfce.NotasFiscais[0].NFe);
}

}  // namespace pos
