#pragma once

#include <QLockFile>
#include <memory>

#include "platform/base/tabela.h"

// The sales that this workstation's windows have open, one lock file each. A file whose program is dead names a sale that a power cut
// interrupted: its goods are out of stock, and nobody owes them.
namespace vendas {

using TravaDaVenda = std::unique_ptr<QLockFile>;
TravaDaVenda travaNaEstacao(int venda);  // empty while another window has it, and where the folder cannot be written

std::vector<int> vendasNaEstacao();

// One of them, taken over from a dead program. `venda` is empty unless it is of the current company, not closed, and not a mere head.
struct VendaInterrompida {
    explicit VendaInterrompida(int codigo);
    void deixa();  // as it was found, for the next window

    Linha venda;  // COD_VEN, NOME_CLI, COM_ITENS, and whether it was closed before, as REABERTA
    TravaDaVenda trava;

private:
    QByteArray doDonoMorto_;
};

}  // namespace vendas
