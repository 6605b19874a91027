#include "total_dos_itens.h"

#include "dm_pdv.h"
#include "platform/devices/total_item.h"

namespace pos {

Currency totalDoItem(const Linha& item) { return totalItem(item["QUANT"].decimal(), item["VALOR"].decimal(), DM.terminal.bTruncar); }

Currency totalDosItens(const Tabela& itens) {
    Currency total;
    for (const Linha& item : itens)
        if (!item["CANCELADO"].sim()) total += totalDoItem(item);
    return total;
}

}  // namespace pos
