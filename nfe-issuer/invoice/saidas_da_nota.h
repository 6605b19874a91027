#pragma once

#include <functional>

#include "nota_fiscal.h"

// Where a saved note goes, by its COD_NF; each program sets its own at start. The entry form offers only what is set.
//
// That form is "TFrmNotaFiscal": without values it begins a note, with COD_NF it alters that one. It gives back the NOTA_FISCAL
// row as it stands after saving and sending, or the empty row when nothing was saved.
struct SaidasDaNota {
    std::function<void(int)> envia;    // builds, signs, sends and stores the NF-e, with its own messages
    std::function<void(int)> imprime;  // the paper note of another model
    std::function<void(int)> enviaEmail;
};

inline SaidasDaNota saidasDaNota;

// In what the two programs that issue notes differ. As it stands it is the issuer's; the back office sets its own at start.
struct EscolhasDaNota {
    RegraDosImpostos impostos = RegraDosImpostos::DoEmissor;
    bool gravaPorPartes = false;  // the form stores the head, then each item, and stays open
    // Otherwise: folders of the parameters, a typed reason for contingency, the receivables as instalments, and no FCP, approximate
    // taxes, IBS/CBS or accountant.
    bool nfeDoEmissor = true;
};

inline constexpr EscolhasDaNota escolhasDaRetaguarda{RegraDosImpostos::DaRetaguarda, true, false};
inline EscolhasDaNota escolhasDaNota;
