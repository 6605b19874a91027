#pragma once

#include <span>

#include "platform/base/valor.h"
#include "platform/pages/imprimivel.h"

struct EstiloDoTexto {
    bool negrito = false, expandido = false;
    int porPolegada = 0;  // another pitch than the job's
};

// A printout by line and column, both from 1. It ends with `imprime` (preview or printer), or as ESC/P bytes on a port.
// Columns are those of the job's pitch; a style changes only the width of its own text. Accents become plain letters.
class TextoImpresso : public Imprimivel {
public:
    explicit TextoImpresso(const QString& nome = {}) { titulo = nome; }

    int linhasPorPagina = 66;  // 1 is continuous paper; what lies beyond the page makes it longer
    int colunas = 80;
    int caracteresPorPolegada = 10;  // 10, 12, 17, 20
    int linhasPorPolegada = 6;       // 6, 8

    // For footers and headers: both run at each `novaPagina`, the second also before the job's first text.
    std::function<void()> antesDeNovaPagina, aoAbrirPagina;

    void poe(int linha, int coluna, const QString& texto, EstiloDoTexto estilo = {});
    void centraliza(int linha, int coluna, const QString& texto, EstiloDoTexto estilo = {});
    // To the right of a field as wide as the mask, which begins at the column.
    void poeValor(int linha, int coluna, const QString& mascara, const Valor& valor, EstiloDoTexto estilo = {});
    void novaPagina();
    int pagina() const { return std::max(1, int(paginas_.size())); }

    void compoe(const RecebePagina& recebe) const override;
    QByteArray emEscP() const;
    void imprimeNaPorta(const QString& porta) const;

private:
    struct Trecho {
        int linha, coluna;
        QString texto;
        EstiloDoTexto estilo;
    };

    void abrePagina();
    int passoDe(const EstiloDoTexto& estilo) const { return estilo.porPolegada ? estilo.porPolegada : caracteresPorPolegada; }
    double larguraEmColunas(const QString& texto, const EstiloDoTexto& estilo) const;
    QByteArray linhaEmEscP(std::span<const Trecho> trechos) const;

    std::vector<std::vector<Trecho>> paginas_;  // each in the order of printing
};
