#pragma once

#include <QLayout>
#include <vector>

class QLabel;

struct Celula {
    QWidget* widget = nullptr;
    QLabel* rotulo = nullptr;
    int colunas = 1;     // 0 is all of them
    int minimo = 0;      // it gives way down to these to stay in its row
    int altura = 0;      // 0 is the widget's own
    QString grupo = {};  // a heading begins here
    bool novaLinha = false;
    bool elastica = false;   // takes the height that is left
    bool aDireita = false;   // its row stands at the right
    bool semMargem = false;  // reaches the sheet's edges
};

// Places captioned controls on columns, row by row, in the order they were given. Hidden ones leave no hole.
class Folha : public QLayout {
public:
    explicit Folha(QWidget* dono);
    ~Folha() override;

    int colunas = 6;
    void poe(Celula celula);

    void addItem(QLayoutItem* item) override { itens_.push_back(item); }
    int count() const override { return int(itens_.size()); }
    QLayoutItem* itemAt(int i) const override { return itens_.value(i); }
    QLayoutItem* takeAt(int i) override;
    QSize sizeHint() const override;
    QSize minimumSize() const override;
    Qt::Orientations expandingDirections() const override;
    void setGeometry(const QRect& lugar) override;

private:
    struct Item : Celula {
        QWidget* titulo = nullptr;
    };
    struct Posto {
        const Item* item;
        int coluna, colunas;
        QWidget* titulo;
    };
    struct Fila;

    int colunasDe(const Item& item) const;
    int colunasDoGrupo(size_t inicio) const;
    std::vector<Fila> filas() const;
    int altura(bool minima) const;
    void coloca(const Fila& fila, const QRect& lugar, int topo, int sobra) const;

    std::vector<Item> celulas_;
    QList<QLayoutItem*> itens_;
};
