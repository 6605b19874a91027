#include "pagina_guardada.h"

namespace papel {
namespace {

bool escrevemIgual(const Elemento& a, const Elemento& b) {
    const auto jeito = [](const Texto& t) {
        return std::tie(t.cor, t.fonte.corpo, t.fonte.negrito, t.fonte.italico, t.fonte.sublinhado, t.fonte.familia);
    };
    const auto *um = std::get_if<Texto>(&a.desenho), *outro = std::get_if<Texto>(&b.desenho);
    return um && outro && a.girado == b.girado && jeito(*um) == jeito(*outro);
}

}  // namespace

PaginaGuardada::PaginaGuardada(Pagina pagina) : tamanho(pagina.tamanho) {
    lugares_.reserve(pagina.elementos.size());
    for (Elemento& elemento : pagina.elementos) {
        auto* texto = std::get_if<Texto>(&elemento.desenho);
        const QString palavras = texto ? std::exchange(texto->texto, {}) : QString();
        const QRectF area = elemento.area;
        lugares_.push_back({float(area.x()), float(area.y()), float(area.width()), float(area.height()), moldeDe(std::move(elemento)),
            int(palavras.size())});
        letras_ += palavras;
    }
    moldes_.shrink_to_fit();
    letras_.squeeze();
}

int PaginaGuardada::moldeDe(Elemento elemento) {
    const auto igual = std::ranges::find_if(moldes_, [&](const Elemento& molde) { return escrevemIgual(molde, elemento); });
    if (igual != moldes_.end()) return int(igual - moldes_.begin());
    moldes_.push_back(std::move(elemento));
    return int(moldes_.size()) - 1;
}

Pagina PaginaGuardada::inteira() const {
    Pagina pagina{tamanho, {}};
    qsizetype lidas = 0;
    for (const Lugar& lugar : lugares_) {
        Elemento& elemento = pagina.elementos.emplace_back(moldes_[size_t(lugar.molde)]);
        elemento.area = QRectF(lugar.x, lugar.y, lugar.largura, lugar.altura);
        if (auto* texto = std::get_if<Texto>(&elemento.desenho)) texto->texto = letras_.mid(lidas, lugar.letras);
        lidas += lugar.letras;
    }
    return pagina;
}

}  // namespace papel
