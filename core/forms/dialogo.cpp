#include "ficha.h"

TFrmDialogo::TFrmDialogo(const QString& tabela)
    : ficha(tabela), BtnOK(this, "&OK", {}, [this] { aceitaDialogo(); }, {.principal = true}), BtnCancelar(this, "&Cancelar") {}

void TFrmDialogo::abre(const Linha& valores) {
    for (Campo* campo : ficha.campos())
        if (!campo->coluna().isEmpty() && valores.tem(campo->coluna())) campo->poe(valores[campo->coluna()]);
}

void TFrmDialogo::aceitaDialogo() {
    ficha.confere();
    confere();
    const Linha resposta = confirma();
    devolve(resposta.vazia() ? Linha{{"OK", "S"}} : resposta);  // the empty row means cancelled
}
