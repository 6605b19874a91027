#pragma once

#include "pagina.h"

namespace papel {

// A page in a quarter of its room: the preview of a month's sales holds thousands.
class PaginaGuardada {
public:
    explicit PaginaGuardada(Pagina pagina);
    Pagina inteira() const;

    QSizeF tamanho;

private:
    struct Lugar {
        float x, y, largura, altura;
        int molde, letras;
    };
    int moldeDe(Elemento elemento);

    std::vector<Lugar> lugares_;
    std::vector<Elemento> moldes_;  // without area and words; texts of one type and colour share theirs
    QString letras_;
};

}  // namespace papel
