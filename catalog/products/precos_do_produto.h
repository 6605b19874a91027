#pragma once

// The counter does not sell a product whose promotion costs more than its price, so no window stores one.
inline constexpr char promocaoAcimaDoPreco[] = "O preço de promocional está maior que o preco de venda";
