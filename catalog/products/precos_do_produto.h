#pragma once

#include "platform/base/valor.h"

// The counter does not sell a product whose promotion costs more than its price, so no window stores one.
inline constexpr char promocaoAcimaDoPreco[] = "O preço de promocional está maior que o preco de venda";

// One that was stored before does not hold.
inline bool emPromocao(const Linha& produto) {
    const Currency promocao = produto["PROMOCAO_PRO"].moeda();
    return promocao > 0 && promocao <= produto["VALOR_PRO"].moeda();
}
