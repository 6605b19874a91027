#pragma once

#include <QWidget>

#include "comandos_do_menu.h"

class Abas;
class QStackedWidget;

// Pages of shortcuts under the menu. It holds only those that lead to a screen which the user may open.
class BarraDeAtalhos : public QWidget {
public:
    BarraDeAtalhos(const DireitosDoMenu& direitos, std::function<void()> sai);
    void viraPagina(int passo);

private:
    void montaPaginas(const DireitosDoMenu& direitos);

    Abas* abas_;
    QStackedWidget* paginas_;
};
