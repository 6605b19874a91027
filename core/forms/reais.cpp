#include "reais.h"

TReais::TReais(Lugar* lugar, const QString& rotulo, int colunas, const QString& mascara)
    : TEdit(lugar, rotulo, {}, {.soLeitura = true, .colunas = colunas}), mascara_(mascara) {
    edicao_->setAlignment(Qt::AlignRight | Qt::AlignVCenter);
}

void TReais::operator=(const Valor& quantia) { poe(quantia.decimal().formata(mascara_)); }
