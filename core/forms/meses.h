#pragma once

#include "campos.h"
#include "platform/base/datas.h"

// "JANEIRO" to "DEZEMBRO", worth 1 to 12.
inline TComboBox::Itens mesesDoAno() {
    TComboBox::Itens itens;
    for (int mes = 1; mes <= 12; ++mes) itens.push_back({formataData(QDate(2000, mes, 1), u"mmmm").toUpper(), mes});
    return itens;
}
