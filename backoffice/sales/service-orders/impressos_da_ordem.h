#pragma once

#include "backoffice/sales/printing/recibo.h"
#include "platform/report/impresso.h"

namespace vendas {

// The variants of the closing report.
struct FechoDaOrdem {
    const char* legenda;
    bool termosEParcelas, servicoRealizado;
};
inline constexpr FechoDaOrdem fechoDoOrcamento{"ITENS DO ORÇAMENTO", false, false}, fechoDoConserto{"ITENS DO CONSERTO", true, false},
    fechoDoServico{"ITENS DO SERVIÇO", false, true}, fechoDaEntrega{"ITENS DO CONSERTO", true, true};

Relatorio fechamentoDaOrdem(const Linha& ordem, const FechoDaOrdem& fecho);
Relatorio relatorioDaOrdem(const Linha& ordem);  // the one that its status asks for
Recibo reciboDaLavanderia(const Linha& ordem);   // of the delivery for a delivered order, else of the entry

}  // namespace vendas
