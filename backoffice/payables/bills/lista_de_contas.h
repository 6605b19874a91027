#pragma once

#include "core/forms/telas.h"

namespace pagar {

// Without WHERE: the bill is C, with the names of its supplier and cost centre.
inline constexpr char sqlDasContas[] =
    "SELECT C.*, F.RAZAO_FOR, X.DESCRICAO CENTRO_CUSTO, X.CONTA FROM CONTAS_PAGAR C JOIN FORNECEDOR F ON F.COD_FOR = C.COD_FOR "
    "LEFT JOIN CENTRO_CUSTO X ON X.CODIGO = C.CODIGO_CENTRO_CUSTO";

Linha chaveDaConta(const Linha& conta);

// In the transaction that alters or deletes a bill: refuses when it was paid, or its payment cancelled, since it was read. It also holds
// the row until the transaction ends.
void exigePagamentoComoLido(Transacao& t, const Linha& lida);

// Where a period of open bills begins: at the oldest, or what fell due on the weekend is not there on Monday. At most a year back.
QDate inicioDasAbertas();
ColunaDaGrade colunaDoCentroDeCusto();

// What every list of bills has: the pending ones in red, the button that turns that mark, and the purchase behind a bill.
class ListaDeContas {
public:
    ListaDeContas(TDBGrid& grade, Acao busca, const QString& rotuloDosItens = "&Itens");
    void acerta();

    TLegenda legenda;
    TBotao BtnItens, BtnPendente;

private:
    void alternaPendencia();

    TDBGrid& grade_;
    Acao busca_;
};

}  // namespace pagar
