#pragma once

#include "backoffice/sales/entry/UFechaVendaRetaguarda.h"
#include "backoffice/sales/entry/UVenda.h"
#include "core/forms/testing/linhas.h"
#include "core/forms/testing/usuario.h"

// What the clerk does in the office's sale and its closing, and what is stored of it. The demonstration shop has sales 1 to 10.

using Fechamento = TFrmFechaVendaRetaguarda;

inline void fechaSituacao(Usuario& u) {
    u.na("Situa", [&u] { u.tecla(Key_Escape); });
}

inline TFrmVenda* abreVenda(Usuario& u, const QString& cliente, const QString& tipo) {
    auto* venda = u.abre<TFrmVenda>();
    if (cliente != "1") fechaSituacao(u);
    u.digita("\n\n" + cliente + '\n' + tipo + "\n2\n");
    u.tecla(Key_F6);
    return venda;
}

inline void noFechamento(Usuario& u, const std::function<void(Fechamento&)>& passos) {
    u.na("Fechamento da Venda", [&] {
        passos(*static_cast<Fechamento*>(u.janela()));
        u.tecla(Key_Escape);
    });
    u.tecla(Key_F12);
}

inline void paga(Usuario& u, Fechamento& f, int forma, const QString& valor) {
    f.DBGridFormas.focaliza();
    f.DBGridFormas.posiciona({{"CODIGO", forma}});
    u.digita(valor + '\n');
}

// "1=100 %10": by form, or a discount.
inline void paga(Usuario& u, Fechamento& f, const QString& pagos) {
    for (const QString& pago : pagos.split(u' ', Qt::SkipEmptyParts))
        pago[0] == '%' ? u.preenche(f.EdtPercentualDesconto, pago.mid(1))
                       : paga(u, f, pago.section(u'=', 0, 0).toInt(), pago.section(u'=', 1));
}

inline void vende(Usuario& u, TFrmVenda& venda, const QString& valores) {
    for (const QString& valor : valores.split(u' ', Qt::SkipEmptyParts)) {
        venda.Itens.novoItem();
        u.digita("1\n1\n" + valor + "\n\n\n\n");
    }
}

inline QString parcelas() {
    return gravado(
        "SELECT PARCELA_CTR, VALOR_CTR, VENCTO_CTR - CURRENT_DATE DIAS, VLRPAGO_CTR FROM CONTAS_RECEBER WHERE COD_VENDA > 10 ORDER BY 1");
}

inline QString pagamentos() { return gravado("SELECT COD_FORMA, VALOR FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_VENDA > 10 ORDER BY 1"); }
inline QString totais() { return gravado("SELECT DESCONTO_VEN, TOTAL_VEN, TROCO_VEN FROM VENDAS WHERE COD_VEN > 10"); }

// The closed sales whose lines, total, payments and instalments disagree.
inline QString divergentes() {
    return gravado(
        "SELECT COD_VEN FROM VENDAS V WHERE COD_VEN > 10 AND TOTAL_VEN > 0 AND ("
        "TOTAL_VEN + DESCONTO_VEN - COALESCE(TAXA_ENTREGA, 0) <> (SELECT ROUND(SUM(QUANT * VALOR - DESCONTO), 2) FROM ITENS_VENDA "
        "WHERE COD_VEN = V.COD_VEN AND CANCELADO = 0) "
        "OR TOTAL_VEN <> (SELECT COALESCE(SUM(VALOR), 0) FROM PAGAMENTOS_DE_VENDA WHERE COD_VEN = V.COD_VEN) "
        "OR (SELECT SUM(VALOR_CTR) FROM CONTAS_RECEBER WHERE COD_VENDA = V.COD_VEN) IS DISTINCT FROM "
        "(SELECT SUM(VALOR) FROM PAGAMENTOS_DE_VENDA WHERE COD_VEN = V.COD_VEN AND TIPO = 'PR'))");
}
