#pragma once

#include "platform/base/numeros.h"

// The commands that print one shelf label, in the printer language PPLA.
QByteArray etiquetaDeGondola(int produto, const QString& descricao, const QString& unidade, Currency preco);
