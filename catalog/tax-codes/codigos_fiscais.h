#pragma once

#include "core/forms/campos.h"

// The published code lists. Each item shows "code - description" and stands for its code, as a text.
TComboBox::Itens origensDaMercadoria();  // "0" to "8"
TComboBox::Itens cstsDoIcms();           // two digits, without the origin
TComboBox::Itens csosns();
TComboBox::Itens cstsDoIpi();
TComboBox::Itens cstsDoPisCofins();
