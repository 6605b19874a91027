#pragma once

#include <QMenuBar>

#include "comandos_do_menu.h"

// The main menu. Its actions are named by their codes. What leads nowhere is hidden, and so is a menu with nothing to show.
class BarraDeMenus : public QMenuBar {
public:
    explicit BarraDeMenus(std::function<void()> sai);

    void HabilitaMenu(const DireitosDoMenu& direitos);
    void acompanhaEmpresa();  // reads anew whether it is a hotel

private:
    struct Entrada {
        const ItemDoMenu* item;
        QAction* acao;
        bool permitida = true;
    };
    QMenu* novoMenu(const ItemDoMenu& item, QMenu* acima);
    void acertaVisiveis();
    bool event(QEvent* evento) override;

    std::vector<Entrada> entradas_;
    bool hotel_ = false;
};
