#pragma once

#include <functional>

// Where a saved note goes, by its COD_NF; each program sets its own at start. The entry form offers only what is set.
//
// That form is "TFrmNotaFiscal": without values it begins a note, with COD_NF it alters that one. It gives back the NOTA_FISCAL
// row as it stands after saving and sending, or the empty row when nothing was saved.
struct SaidasDaNota {
    std::function<void(int)> envia;    // builds, signs, sends and stores the NF-e, with its own messages
    std::function<void(int)> imprime;  // the paper note of another model
};

inline SaidasDaNota saidasDaNota;
