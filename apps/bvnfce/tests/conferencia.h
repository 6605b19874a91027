/*
 * Checks a closed sale by comparing its traces with one another: the row, the payments, the
 * amounts to collect, the stored invoice and the printed paper. NotaGravada picks values out of
 * the XML with regular expressions, and divergencias joins the mismatches into one text, empty
 * when they agree. It also lowers the caller's Estoque by what was invoiced, so that a later
 * estoqueDaLoja can be compared with it.
 */
#pragma once

#include <QRegularExpression>

#include "fiscal/nfe-services/fisc_nfe.h"
#include "platform/base/caminhos.h"
#include "pos/core/dm_pdv.h"

// The stored XML of a sale's invoice, read as text: nothing of what built it takes part in checking it.
struct NotaGravada {
    QString xml;

    static NotaGravada daChave(const QString& chave) {
        // The configuration is loaded first because the path of the file is asked of it.
        pos::DM.ConfiguraNFCe();
        return {QString::fromUtf8(leArquivo(pos::DM.NFCe().Configuracoes.Arquivos.caminhoNFe(chave)))};
    }
    // The match runs to the first closing tag and the dot does not cross line breaks, so a group
    // must stand on one line and hold no group of its own name.
    std::vector<NotaGravada> grupos(const QString& tag) const {
        std::vector<NotaGravada> achados;
        for (const auto& achado : QRegularExpression(QString("<%1(?: [^>]*)?>(.*?)</%1>").arg(tag)).globalMatch(xml))
            achados.push_back({achado.captured(1)});
        return achados;
    }
    QString texto(const QString& tag) const { return grupos(tag).empty() ? QString() : grupos(tag).front().xml; }
    // A tag that is absent adds up to zero, so an invoice without discount or change needs no
    // special case.
    Currency soma(const QString& tag) const {
        Currency total;
        for (const NotaGravada& valor : grupos(tag)) total += Currency::deArquivo(valor.xml);
        return total;
    }
};

using Estoque = QMap<int, Currency>;

inline Estoque estoqueDaLoja() {
    Estoque estoque;
    for (const Linha& linha : leTabela("SELECT COD_PRO, SUM(ESTOQUE) AS QUANT FROM ESTOQUE WHERE COD_EMP = 1 GROUP BY COD_PRO"))
        estoque[linha["COD_PRO"].inteiro()] = linha["QUANT"].moeda();
    return estoque;
}

// What disagrees between a closed sale's row, its payments, what is to be collected for it, its invoice and its paper.
// The invoice's items are taken out of `estoque`.
inline QString divergencias(const Linha& venda, const QString& papel, Estoque& estoque) {
    QStringList achadas;
    const auto confere = [&](const char* nome, Currency valor, Currency esperado) {
        if (valor != esperado) achadas << QString("%1: %2, not %3").arg(nome, valor.formata(), esperado.formata());
    };
    const auto soma = [&](const QString& consulta) { return leValor(consulta, {{"V", venda["COD_VEN"]}}).moeda(); };
    // `tipos` is the end of the SQL condition, operator included, as in "= 'CA'".
    const auto pagoEm = [&](const QString& tipos) {
        return soma(
            "SELECT SUM(P.VALOR) FROM VENDAS_FORMAS_PAGAMENTO P JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA "
            "WHERE P.COD_VENDA = :V AND F.TIPO " +
            tipos);
    };
    // Kinds TR and TV are change and count against what was paid: 150,00 paid with 44,37 of change
    // makes a sale of 105,63.
    const Currency total = venda["TOTAL_VEN"].moeda(), pago = pagoEm("NOT IN ('TR', 'TV')"), troco = pagoEm("IN ('TR', 'TV')");
    confere("paid less change", pago - troco, total);
    confere("instalments", soma("SELECT SUM(VALOR_CTR) FROM CONTAS_RECEBER WHERE COD_VENDA = :V"), pagoEm("= 'PR'"));
    confere("cheques", soma("SELECT SUM(VALOR_CHE) FROM CHEQUE WHERE COD_VENDA = :V"), pagoEm("= 'CH'"));
    // On a terminal with TEF no card amount may be waiting in this table, so zero is expected.
    confere("cards", soma("SELECT SUM(VALOR) FROM CONTAS_RECEBER_ADM_CARTAO WHERE COD_VEN = :V"),
        pos::DM.terminal.bCaixaUsaTEF ? Currency() : pagoEm("= 'CA'"));

    const NotaGravada nota = NotaGravada::daChave(venda["CHAVE_NFCE"].texto());
    confere("vNF", nota.soma("vNF"), total);
    confere("vPag", nota.soma("vPag"), pago);
    confere("vTroco", nota.soma("vTroco"), troco);
    Currency itens;
    // An item counts net of its discount. A product unknown to `estoque` enters it at zero and
    // goes negative, which the later comparison will show.
    for (const NotaGravada& item : nota.grupos("prod")) {
        itens += item.soma("vProd") - item.soma("vDesc");
        estoque[item.texto("cProd").toInt()] -= item.soma("qCom");
    }
    confere("the invoice's items", itens, total);

    QStringList trechos{"Pagar R$ " + total.formata()};
    if (troco > 0) trechos << "Troco R$ " + troco.formata();
    // The spaces around the amount keep 5,55 from being found inside 15,55.
    for (const NotaGravada& pagamento : nota.grupos("detPag")) trechos << ' ' + pagamento.soma("vPag").formata() + ' ';
    for (const QString& trecho : trechos)
        if (!papel.contains(trecho)) achadas << "not on the paper: " + trecho;
    // Spaces are dropped from a copy of the paper, so a key printed in groups of digits is found
    // too.
    if (!QString(papel).remove(' ').contains(venda["CHAVE_NFCE"].texto())) achadas << "the paper bears another key";
    return achadas.join("; ");
}
