#pragma once

#include "platform/database/banco.h"

// Logs and shows a statement that failed in this window or module.
void relataFalhaDoBanco(const QString& modulo, const ErroBanco& erro);

// What a program does with such a failure besides; it must not fail itself. The text it gives is added to the message.
using RegistroDeFalha = std::function<QString(const QString& modulo, const ErroBanco& erro)>;
void defineRegistroDeFalha(RegistroDeFalha registro);
