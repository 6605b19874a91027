#pragma once

#include "desenhista.h"

namespace bandas {

// Puts bands on pages, one after the other, and hands over each page when it is full.
class Paginador {
public:
    using Desenho = std::function<Peca()>;

    Paginador(Modelo& modelo, Avaliador& avaliador, const Relatorio::Dados& dados, const Imprimivel::RecebePagina& recebe);

    // The band and its children with the current values, one column wide.
    Peca desenha(const Banda& banda, double alturaMinima = 0);
    double inicioDaColuna(const Banda& banda, int coluna) const;

    void imprime(const Banda& banda);
    void imprime(const Banda& banda, const Desenho& desenho);  // drawn again when it moves to a new page
    void imprimeCabecalho(const Banda& banda);                 // stays with what follows it, until it is closed
    void encerraCabecalho(const Banda& banda);
    void novaPagina();
    void termina();

private:
    struct Cabecalho {
        const Banda* banda;
        std::vector<Cursor> cursores;
        double y;
        bool recente = true;  // nothing has been printed under it yet
    };

    bool saiNestaPagina(const Banda& banda) const;
    Peca desenhaSo(const Banda& banda, double largura, double alturaMinima);
    Peca desenhaEmColunas(const Banda& banda);
    Peca desenhaCom(std::vector<Cursor> cursores, const Desenho& desenho);
    Peca desenhaRodapes();
    std::vector<Cursor> cursoresDe(const Cabecalho& cabecalho) const;

    double livre() const { return base_ - y_; }
    void coloca(Peca peca);
    void colocaConteudo(Peca peca);
    void colocaCabecalho(const Banda& banda, Peca peca);
    void quebraPagina();
    void abrePagina();
    void poeLaterais();
    void fechaPagina();

    Modelo& modelo_;
    Avaliador& avaliador_;
    Desenhista desenhista_;
    const Relatorio::Dados& dados_;
    const Imprimivel::RecebePagina& recebe_;
    std::vector<Cabecalho> cabecalhos_;

    Peca pagina_;
    QRectF mancha_;  // between the margins and the side bands
    double y_ = 0, base_ = 0, topoDaLista_ = 0;
    bool aberta_ = false, temConteudo_ = false, ultima_ = false;
    Peca restoDaLista_;  // empty frames down to the footers, should nothing else follow on this page
    struct Marca {
        size_t elementos;
        double y;
    };
    std::optional<Marca> antesDosCabecalhos_;
};

}  // namespace bandas
