#include "campos_da_conta.h"

namespace pagar {

void CamposDaConta::confere() {
    const QString erro = QString(erroAoGravarConta) + '\n';
    exige(!EdtValor.vazio(), "Digite o Valor", EdtValor);
    exige(!EdtCodFor.vazio(), erro + "Digite o fornecedor.", EdtCodFor);
    exige(!EdtCodClassif.vazio(), erro + "Digite a classificação.", EdtCodClassif);
    exige(!EdtCentroCusto.vazio(), erro + "Digite o centro de custo.", EdtCentroCusto);
}

Linha CamposDaConta::textos(bool nova) const {
    Linha aparados;
    for (const TEdit* campo : {&EdtTipoDoc, &EdtNumDoc, &EdtObs})
        aparados.poe(campo->coluna(), campo->vazio() ? Valor("") : Valor(campo->texto().trimmed()));
    if (avulsa && !nova && EdtObs.vazio()) aparados.poe("OBS_CTP", {});
    return aparados;
}

}  // namespace pagar
