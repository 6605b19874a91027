#pragma once

#include "core/forms/campos.h"

// "[01] MERCADORIA PARA REVENDA", each standing for its code.
TComboBox::Itens tiposDeProduto();
