#pragma once

#include <QWidget>

namespace pos {

// The coupon on the screen. It paints only the lines in sight, so a long sale costs no more than a short one.
class FitaDoCupom : public QWidget {
public:
    explicit FitaDoCupom(QWidget* pai);

    void comeca(const QStringList& cabecalho);
    void poeItem(const QStringList& linhas);  // the last one stands out: its price is what gets disputed
    void poeCancelamento(const QString& linha);
    void rola(int paginas);  // negative goes back; the next item returns to the end
    QStringList linhas() const;

private:
    enum Tipo { Comum, Legenda, Cancelamento };
    struct Escrita {
        QString texto;
        Tipo tipo;
    };

    void paintEvent(QPaintEvent* evento) override;
    void resizeEvent(QResizeEvent*) override;
    void wheelEvent(QWheelEvent* evento) override;
    void pintaLinha(QPainter& p, int indice) const;
    void acrescenta(const QStringList& linhas, Tipo tipo);
    void vaiPara(int primeira);
    int ultimaPrimeira() const;
    QRect lugarDe(int indice, int quantas = 1) const;
    int px(int medida) const;
    int linhasAVista() const;

    std::vector<Escrita> escritas_;
    QFont letra_, letraDoDestaque_;
    int primeira_ = 0, inicioDoDestaque_ = 0, fimDoDestaque_ = 0;
};

}  // namespace pos
