#pragma once

#include <span>

#include "platform/controls/icones.h"

struct OpDoItem {
    enum Quando { Sempre, SoHotel, Nunca };

    bool modal = false;
    const char* direito = "";  // asked at the click, of kind 'I'
    const char* depois = "";   // the screen is a lookup, and this one opens with the chosen row
    bool cancela = false;      // the lookup gets the value CANCELAR: its rows are chosen to be cancelled
    Quando quando = Sempre;
    bool soSuperGrupo = false;
};

// An item belongs to the last one above it of a lower level. Its code is the function that groups are granted (FUNCOES.ITEM_MENU).
struct ItemDoMenu {
    int nivel;
    const char* codigo;
    const char* rotulo;
    const char* tela = "";
    OpDoItem op = {};
};

// Level 0 is a page, 1 a button, 2 an item of its popup. It follows the right of its code and, without a screen of its own,
// does what the menu's item of that code does.
struct Atalho {
    int nivel;
    const char* rotulo;
    Icone icone = Icone::Nenhum;
    const char* codigo = "";
    const char* tela = "";
    OpDoItem op = {};
};

inline constexpr char itemSair[] = "S002";

std::span<const ItemDoMenu> itensDoMenu();
std::span<const Atalho> atalhosDoMenu();
