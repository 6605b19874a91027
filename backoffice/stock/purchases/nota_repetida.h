#pragma once

#include "platform/database/banco.h"

namespace estoque {

// The question whether an invoice was entered already. While one typed it, or was led through its taxes, a colleague may have entered it
// too: as it is stored the question comes once more, about what came since.
class NotaRepetida {
public:
    // Asks whether to go on when there are such entries (E), of any company, and lists them; without any it says yes.
    bool aceita(const QString& condicao, const Linha& valores);
    bool aceitaAsNovas();

private:
    QString condicao_;
    Linha valores_;
    int ultima_ = 0;  // the highest entry when it was asked last
};

}  // namespace estoque
