#pragma once

#include "contribuicoes_bloco_0.h"
#include "contribuicoes_bloco_1.h"
#include "contribuicoes_bloco_a.h"
#include "contribuicoes_bloco_c.h"
#include "contribuicoes_bloco_d.h"
#include "contribuicoes_bloco_f.h"
#include "contribuicoes_bloco_i.h"
#include "contribuicoes_bloco_m.h"
#include "contribuicoes_bloco_p.h"

// One EFD-Contribuições file, with the blocks 0, A, C, D, F, I, M, P, 1 and 9. Every opening but 0001 starts without data.
// A driver says `using namespace sped::contribuicoes` for the records and their codes.
class TFiscSPEDPisCofins : public sped::TFiscSPED {
public:
    TFiscSPEDPisCofins();

private:
    void confereInicio() override;
};
