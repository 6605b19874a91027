#pragma once

#include "nota_do_fornecedor.h"
#include "platform/database/banco.h"

// Which of our products a supplier's line means. While his code stands for one product, it means that one, whatever comes under it. Once
// it stands for several, as for sizes and colours, a line is known by its name or its barcode, and any other is missing.
namespace estoque {

// Who has no codes of his own writes the CFOP in their place: it means nothing without the line's name or barcode.
bool semCodigo(const Linha& item);

Valor produtoDoFornecedor(Transacao& t, int fornecedor, const Linha& item);  // null when it is not known

// The product was registered from this line.
void lembraCadastrado(Transacao& t, int fornecedor, const Linha& item, int produto);

// The user said that this line means that product. Others keep theirs, unless it was this line that spoke for them.
void lembraAssociado(Transacao& t, const NotaDoFornecedor& nota, const Linha& item, int produto);

}  // namespace estoque
