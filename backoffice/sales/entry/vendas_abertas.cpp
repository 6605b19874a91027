#include "vendas_abertas.h"

#include <QDir>

#include "core/session/sessao.h"
#include "platform/base/caminhos.h"

namespace vendas {
namespace {

const QString pasta = "VendasAbertas/";

Linha emAberto(int venda) {
    return leLinha(
        "SELECT V.COD_VEN, C.NOME_CLI FROM VENDAS V JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE V.COD_VEN = :V AND V.CANCELADA_VEN = 0 "
        "AND COALESCE(V.TOTAL_VEN, 0) = 0 AND COALESCE(V.DESCONTO_VEN, 0) = 0 AND COALESCE(V.COD_NF, 0) = 0 "
        "AND EXISTS (SELECT 1 FROM ITENS_VENDA I WHERE I.COD_VEN = V.COD_VEN AND I.CANCELADO = 0) "
        "AND NOT EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO F WHERE F.COD_VENDA = V.COD_VEN)",
        {{"V", venda}});
}

bool deOutraEmpresa(int venda) {
    return !leValor("SELECT 1 FROM VENDAS WHERE COD_VEN = :V AND COD_EMP <> :CODEMP", {{"V", venda}}).nulo();
}

}  // namespace

TravaDaVenda travaNaEstacao(int venda) {
    auto trava = std::make_unique<QLockFile>(caminhoParaGravar(pasta + QString::number(venda) + ".lock"));
    trava->setStaleLockTime(0);  // stale only when its owner is dead, never by age
    return trava->tryLock() ? std::move(trava) : nullptr;
}

VendaInterrompida vendaInterrompida() {
    for (const QString& arquivo : QDir(caminho(pasta)).entryList({"*.lock"}, QDir::Files)) {
        const int venda = arquivo.section(u'.', 0, 0).toInt();
        if (deOutraEmpresa(venda)) continue;
        TravaDaVenda trava = travaNaEstacao(venda);
        if (!trava) continue;
        if (Linha achada = emAberto(venda); !achada.vazia()) return {std::move(achada), std::move(trava)};
    }
    return {};
}

}  // namespace vendas
