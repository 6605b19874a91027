#pragma once

#include <QAbstractScrollArea>
#include <functional>

#include "pagina_guardada.h"

// Pages one under the other, each in its own size. Only those in sight are painted.
class Folheador : public QAbstractScrollArea {
public:
    Folheador(const std::vector<papel::PaginaGuardada>& paginas, QWidget* pai);

    std::function<void()> aoMudar;

    int pagina() const { return pagina_; }  // from 0
    void vaiPara(int pagina);
    int zoom() const { return zoom_; }  // percent
    void amplia(int zoom);
    int zoomDaLargura() const;
    int zoomDaPagina() const;

protected:
    void paintEvent(QPaintEvent* evento) override;
    void resizeEvent(QResizeEvent* evento) override;
    void scrollContentsBy(int dx, int dy) override;
    void wheelEvent(QWheelEvent* evento) override;

private:
    double escala() const;
    void dispoe();

    const std::vector<papel::PaginaGuardada>& paginas_;
    std::vector<int> topos_;
    int largura_ = 0, pagina_ = 0, zoom_ = 100;
};
