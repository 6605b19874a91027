#pragma once

#include <QSet>

#include "itens_do_menu.h"

// What the logged user's group may not see: every function that is registered and not granted to it, and all that stands under one.
class DireitosDoMenu {
public:
    DireitosDoMenu();

    bool permite(const QString& codigo) const { return !negados_.contains(codigo.toUpper()); }
    bool libera(const OpDoItem& op) const { return super_ || !op.soSuperGrupo; }

private:
    bool super_;
    QSet<QString> negados_;
};

struct Comando {
    QString tela;
    OpDoItem op;

    static Comando de(const Atalho& atalho);
    bool existe() const;  // in this program
    void executa() const;
};

// A refusal or failure inside becomes its message.
void noMenu(const std::function<void()>& trabalho);
