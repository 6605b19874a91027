/*
 * Measures a tree of objects into Caixas and turns those into a Peca, reading the values from an
 * evaluator that it refers to but does not own. The figures read are cached in the instance, so
 * drawing many bands with the same one spares reading them again.
 */
#pragma once

#include "banda.h"
#include "paragrafo.h"
#include "peca.h"

namespace bandas {

// Measures the objects of a band with the current values and draws them.
class Desenhista {
public:
    explicit Desenhista(Avaliador& avaliador, Medidas* medidas = nullptr) : avaliador_(avaliador), medidas_(medidas) {}

    Peca desenha(const Objeto& corpo, double largura, double alturaMinima = 0);
    Peca desenhaVazio(const Objeto& corpo, double largura, double altura);  // its frames alone

private:
    // Result of measuring one object; objeto points into the caller's tree, which must stay put
    // until the drawing is done.
    struct Caixa {
        const Objeto* objeto;
        QRectF area;  // within its container
        QString rotulo{};
        std::vector<Paragrafo> linhas{};
        std::vector<Caixa> filhas{};
    };

    bool visivel(const Objeto& objeto) { return !objeto.se || avaliador_.verdade(objeto.se); }
    std::optional<QRgb> cor(const Expressao& expressao);

    void anota(const Objeto& objeto);
    Caixa mede(const Objeto& objeto, double largura);
    double medeTexto(Caixa& caixa, double largura);
    double medeFila(Caixa& caixa, double largura);
    double medeSoltos(Caixa& caixa, double largura);

    void desenha(Caixa& caixa, const QRectF& area, QRgb tinta, Peca& peca);
    void desenhaTexto(Caixa& caixa, const QRectF& area, QRgb tinta, Peca& peca);
    void desenhaFigura(const Objeto& objeto, const QRectF& area, Peca& peca);
    void desenhaCodigo(const Objeto& objeto, QRectF area, Peca& peca);

    Avaliador& avaliador_;
    // Null when drawing; otherwise the table where anota collects widths.
    Medidas* medidas_;
    QHash<QByteArray, QImage> figuras_;
};

}  // namespace bandas
