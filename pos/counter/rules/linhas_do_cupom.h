#pragma once

#include <QStringList>

#include "item_do_caixa.h"

namespace pos {

// The coupon as the screen lists it, in 54 columns.
QStringList cabecalhoDoCupom();
QStringList linhasDoItem(int ordem, const ItemDoCaixa& item, bool bTruncar);
QString linhaDoCancelamento(int ordem);

}  // namespace pos
