#pragma once

#include "efd_bloco_0.h"
#include "efd_bloco_1.h"
#include "efd_bloco_b.h"
#include "efd_bloco_c.h"
#include "efd_bloco_d.h"
#include "efd_bloco_e.h"
#include "efd_bloco_g.h"
#include "efd_bloco_h.h"
#include "efd_bloco_k.h"

// One EFD ICMS/IPI file, with the blocks 0, B, C, D, E, G, H, K, 1 and 9. Every opening, 0001 included, starts without data.
// A driver says `using namespace sped::fiscal` for the records and their codes.
class TFiscSPEDFiscal : public sped::TFiscSPED {
public:
    TFiscSPEDFiscal();

private:
    void confereInicio() override;
};
