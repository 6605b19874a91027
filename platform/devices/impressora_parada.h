#pragma once

#include "platform/base/erro.h"

// A fiscal printer cannot print at all, as without paper. Any other failure of a command is the refusal of that command.
struct ImpressoraParada : Erro {
    using Erro::Erro;
};
