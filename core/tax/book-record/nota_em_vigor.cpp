#include "nota_em_vigor.h"

bool temNFCe(const Linha& venda) { return venda["NFCE_NUM"].inteiro() > 0 && !venda["INUTILIZADA"].sim(); }

QString notaEmVigorDaVenda(Transacao& t, int venda) {
    const Valor numero = t.valor(
        "SELECT FIRST 1 N.NUMERO_NOTA_NF FROM (SELECT COD_NF FROM VENDAS WHERE COD_VEN = :VENDA "
        "UNION SELECT COD_NF FROM NOTA_FISCAL_CF WHERE COD_VEN = :VENDA) O JOIN NOTA_FISCAL N ON N.COD_NF = O.COD_NF "
        "WHERE (SELECT S.EM_VIGOR FROM SITUACAO_DAS_NOTAS S WHERE S.COD_NF = N.COD_NF) ORDER BY N.COD_NF",
        {{"VENDA", venda}});
    return numero.nulo() ? QString() : "Nota Fiscal n. " + numero.texto();
}

QString recusaDeOutraNota(Transacao& t, int venda) {
    if (temNFCe(t.linha("SELECT NFCE_NUM, INUTILIZADA FROM VENDAS WHERE COD_VEN = :VENDA", {{"VENDA", venda}}))) return {};
    const QString nota = notaEmVigorDaVenda(t, venda);
    return nota.isEmpty() ? nota : QString("A venda %1 já tem a %2.").arg(venda).arg(nota);
}

void exigeSemNotaEmVigor(Transacao& t, int venda) {
    t.linha("SELECT COD_VEN FROM VENDAS WHERE COD_VEN = :VENDA WITH LOCK", {{"VENDA", venda}});
    if (const QString recusa = recusaDeOutraNota(t, venda); !recusa.isEmpty()) throw Erro(recusa);
}
