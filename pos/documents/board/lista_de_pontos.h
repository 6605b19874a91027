#pragma once

#include <QListView>

namespace pos {

struct Ladrilho {
    enum Figura { Livre, Aberto, EmLimpeza, EmEntrega, Junto };

    int codigo = 0;
    QString numero;  // as it is typed
    bool quarto = false;
    QString nome;  // of a room
    Figura figura = Livre;
    bool operator==(const Ladrilho&) const = default;
};

QColor corDoLadrilho(Ladrilho::Figura figura);

// Service points as tiles. Cursor and selection stay on their points, whatever comes and goes around them.
class ListaDePontos : public QListView {
public:
    ListaDePontos();

    int colunas = 6;

    void mostra(std::vector<Ladrilho> ladrilhos);
    const std::vector<Ladrilho>& ladrilhos() const { return ladrilhos_; }
    std::optional<Ladrilho> atual() const;
    std::vector<Ladrilho> selecionados() const;
    void destaca(int codigo);  // the point whose account is on the screen; 0 for none
    void marcaODestacado();    // again, whatever was clicked since

private:
    class Modelo;
    class Pintor;

    QModelIndex lugarDe(int codigo) const;
    void focusInEvent(QFocusEvent* evento) override;
    void focusOutEvent(QFocusEvent* evento) override;
    void resizeEvent(QResizeEvent* evento) override;

    std::vector<Ladrilho> ladrilhos_;
    Modelo* modelo_;
    int destacado_ = 0;
};

}  // namespace pos
