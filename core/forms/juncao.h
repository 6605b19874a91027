#pragma once

#include "lugar.h"
#include "platform/controls/icones.h"

class QAbstractButton;

// Controls that stand as one box.
QWidget* juncao(std::initializer_list<QWidget*> partes);
QAbstractButton* botaoDeJuncao(Icone icone, TForm& form, Acao acao);
