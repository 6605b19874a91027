#pragma once

#include "platform/base/valor.h"

// What falls on one unit of a purchased item.
struct RateioDaCompra {
    Currency frete, desconto, acrescimo, substituicao;
};

// Of a row of ITENS_ENTRADA joined to its ENTRADAS.
RateioDaCompra rateioDaCompra(const Linha& item);
