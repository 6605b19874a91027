/*
 * Joins, turns and cuts pieces, whose elements are placed relative to the top of their piece.
 * Cutting gives up the upper part and keeps the rest, shifted back to 0, so that it can be cut
 * again on the next page. Strokes and grounds may be cut at any height, while other elements move
 * whole.
 */
#include "peca.h"

namespace bandas {
namespace {

constexpr double minimo = 0.001;

bool divisivel(const papel::Elemento& e) {
    return std::holds_alternative<papel::Traco>(e.desenho) || std::holds_alternative<papel::Fundo>(e.desenho);
}
bool atravessa(const papel::Elemento& e, double y) { return e.area.top() < y - minimo && e.area.bottom() > y + minimo; }

}  // namespace

void Peca::poe(Peca outra, QPointF onde) {
    for (papel::Elemento& elemento : outra.elementos) elemento.area.translate(onde);
    if (elementos.capacity() == 0)
        elementos = std::move(outra.elementos);
    else
        elementos.insert(elementos.end(), std::move_iterator(outra.elementos.begin()), std::move_iterator(outra.elementos.end()));
    altura = std::max(altura, onde.y() + outra.altura);
}

void Peca::gira(double comprimento) {
    for (papel::Elemento& elemento : elementos) {
        const QRectF antes = elemento.area;
        // A quarter turn to the left: with a length of 200, an area at x 10 to 60 and y 2 to 6
        // goes to x 2 to 6 and y 140 to 190.
        elemento.area = {antes.top(), comprimento - antes.right(), antes.height(), antes.width()};
        elemento.girado = true;
    }
    altura = comprimento;
}

void Peca::deixaSoOsTracos() {
    std::erase_if(elementos, [](const papel::Elemento& e) { return !std::holds_alternative<papel::Traco>(e.desenho); });
}

Peca Peca::tiraAte(double limite) {
    // Rising to the top of one element may cut another, hence the repetition: from 100, a text at
    // 95 to 103 leads to 95, and one at 90 to 96 then to 90.
    for (bool subiu = true; std::exchange(subiu, false);)
        for (const papel::Elemento& elemento : elementos)
            if (!divisivel(elemento) && atravessa(elemento, limite)) {
                limite = elemento.area.top();
                subiu = true;
            }
    const auto temConteudoAcima = [&](const papel::Elemento& e) { return !divisivel(e) && e.area.top() < limite - minimo; };
    // Frames alone are not worth cutting off: the piece stays as it was, and the height of 0 tells
    // the caller so.
    if (std::ranges::none_of(elementos, temConteudoAcima)) return {};

    Peca acima{{}, limite};
    for (papel::Elemento& elemento : std::exchange(elementos, {})) {
        // Only strokes and grounds can still cross here. One from 0 to 250 cut at 90 leaves 0 to
        // 90 above and 0 to 160 in the rest.
        if (atravessa(elemento, limite)) {
            acima.elementos.emplace_back(elemento).area.setBottom(limite);
            elemento.area.setTop(limite);
        }
        if (elemento.area.top() < limite - minimo)
            acima.elementos.push_back(std::move(elemento));
        else
            elementos.emplace_back(std::move(elemento)).area.translate(0, -limite);
    }
    altura -= limite;
    return acima;
}

}  // namespace bandas
