/*
 * Seeds a new file with its ten openings' records and layout version, and refuses to start without
 * a mask.
 */
#include "sped_fiscal.h"

using namespace sped::fiscal;

TFiscSPEDFiscal::TFiscSPEDFiscal() {
    cria(sped::Com<TRegistro0000, TRegistro0001, TRegistroB001, TRegistroC001, TRegistroD001, TRegistroE001, TRegistroG001, TRegistroH001,
        TRegistroK001, TRegistro1001>{});
    ultimo<TRegistro0000>().COD_VER = vlVersao100;
}

void TFiscSPEDFiscal::confereInicio() {
    // Only an empty mask is refused here; # passes.
    if (CurMascara.isEmpty()) throw sped::EFiscSPEDException("Campo não pode ser vazio! Para deixar sem mascara digite #");
}
