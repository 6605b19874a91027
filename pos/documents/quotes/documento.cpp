#include "documento.h"

#include "core/session/recusa.h"
#include "platform/base/texto.h"
#include "platform/devices/total_item.h"
#include "pos/core/dm_pdv.h"

namespace pos {

QString Documento::consultaDosItens() const {
    return "SELECT I.*, P.NOME_PRO, P.DESC_CUPOM, U.DESCRICAO, T.SERVICO" + QString(deOficina ? ", V.NOME_VEND" : "") + " FROM " +
           tabelaDosItens +
           " I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
           "LEFT JOIN TIPO_PRODUTO T ON T.CODIGO = P.CODIGO_TIPO" +
           (deOficina ? " LEFT JOIN VENDEDOR V ON V.COD_VEND = I.COD_VEND" : "");
}

Tabela Documento::itens(int codigo) const {
    return leTabela(consultaDosItens() + " WHERE " + igualdades(chaveDe(codigo), "I.") + " ORDER BY I.ORDEM", chaveDe(codigo));
}

bool Documento::estaAberto(int codigo) const {
    return !leValor("SELECT 1 FROM " + tabela + " WHERE " + igualdades(chaveDe(codigo)) + " AND " + aberto, chaveDe(codigo)).nulo();
}

void Documento::trava(Transacao& t, int codigo) const {
    const QString sql = "SELECT 1 FROM " + tabela + " WHERE " + igualdades(chaveDe(codigo)) + " AND " + aberto + " WITH LOCK";
    exige(!t.valor(sql, chaveDe(codigo)).nulo(), textos.naoEstaAberto);
    if (!origem.isEmpty()) t.procedimento("EXIGE_DOCUMENTO_LIVRE", {origem, codigo});
}

void Documento::copiaItens(Transacao& t, int de, int para, bool comOsCancelados) const {
    const QString colunas = "COD_PRO, DESCONTO, QUANT, VALOR, PRODUTO_PROMOCAO, CANCELADO" + QString(deOficina ? ", COD_VEND" : "");
    const QString sql = "SELECT " + colunas + " FROM " + tabelaDosItens + " WHERE " + igualdades(chaveDe(de)) + " ORDER BY ORDEM";
    int ordem = Prxcod(t, tabelaDosItens, "ORDEM", chaveDe(para));
    for (Linha item : t.consulta(sql, chaveDe(de)))
        if (comOsCancelados || !item["CANCELADO"].sim())
            t.insere(tabelaDosItens, item.junta(chaveDe(para)).junta({{"ORDEM", ordem++}, {"COD_EMP", sessao().iEmp}}));
}

Currency brutoDoItem(Currency quantidade, Currency preco) { return totalItem(quantidade, preco, DM.terminal.bTruncar); }

Currency liquidoDoItem(const Linha& item) { return brutoDoItem(item["QUANT"].moeda(), item["VALOR"].moeda()) - item["DESCONTO"].moeda(); }

TotaisDoDocumento::TotaisDoDocumento(const Tabela& itens) {
    for (const Linha& item : itens) {
        if (item["CANCELADO"].sim()) continue;
        const bool servico = !item["SERVICO"].nulo() && item["SERVICO"] != "N";
        (servico ? servicos : produtos) += brutoDoItem(item["QUANT"].moeda(), item["VALOR"].moeda());
        desconto += item["DESCONTO"].moeda();
        ++vivos;
    }
}

QString numeroDoDocumento(const Valor& sequencia) { return comZeros(sequencia.longo(), 10); }

}  // namespace pos
