#pragma once

#include "core/forms/campos.h"
#include "platform/controls/grade.h"

namespace receber {

inline Op soLido(int colunas = 0, const QString& grupo = {}) { return {.soLeitura = true, .colunas = colunas, .grupo = grupo}; }

// For an amount that is computed, or stored with more than cents.
inline ColunaDaGrade emDinheiro(const QString& titulo, const QByteArray& campo) {
    return {.titulo = titulo, .campo = campo, .mascara = ",#0.00"};
}

// Of a surcharge that was raised: money or a discount may have been typed there. `antes` is what was owed with the former one.
inline QString duvidaDoAcrescimo(Currency acrescimo, Currency semAcrescimo, Currency antes) {
    const bool alto = semAcrescimo + acrescimo > antes && acrescimo >= antes / 10;
    return alto ? "Acréscimo de R$ " + acrescimo.formata() + ". Confirma?" : QString();
}

}  // namespace receber
