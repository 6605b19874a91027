#include "campos_da_conta.h"

namespace pagar {

Linha CamposDaConta::textos(bool nova) const {
    Linha aparados;
    for (const TEdit* campo : {&EdtTipoDoc, &EdtNumDoc, &EdtObs})
        aparados.poe(campo->coluna(), campo->vazio() ? Valor("") : Valor(campo->texto().trimmed()));
    if (avulsa && !nova && EdtObs.vazio()) aparados.poe("OBS_CTP", {});
    return aparados;
}

}  // namespace pagar
