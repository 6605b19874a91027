/*
 * Takes a sale from its typed payments to its final rows, with VENDAS_FORMAS_PENDENTES holding the
 * state between. gravaFechamento puts the payments and the change there, and concluiFechamento
 * later moves them to VENDAS_FORMAS_PAGAMENTO, works out the total and clears the pending rows.
 * Both write in the caller's transaction, so each step is kept or lost whole. After a power cut,
 * temFechamentoGravado and notaDaVenda tell how far the sale came, and
 * concluiFechamentoInterrompido finishes it from the database alone.
 */
#include "fechamento_gravado.h"

#include "core/session/recusa.h"
#include "cupom_ecf.h"
#include "grava_venda.h"
#include "origem_da_venda.h"

namespace pos {

namespace {

constexpr char pendentes[] = "VENDAS_FORMAS_PENDENTES";

// MIN takes the lowest code when several forms have the type. With none it still gives one row,
// holding null, hence the test for null.
int formaDoTroco(Transacao& t, bool emVale) {
    const QString tipo = emVale ? "TV" : "TR";
    const Valor forma = t.valor("SELECT MIN(CODIGO) FROM FORMAS_PAGAMENTO WHERE TIPO = :TIPO", {{"TIPO", tipo}});
    if (forma.nulo()) throw Erro("Cadastre no Bravimar uma forma de pagamento do tipo " + tipo + " para o troco.");
    return forma.inteiro();
}

// A cancellation may have reached the server although its answer did not reach us; the cashier saw the item stay.
void reafirmaItens(Transacao& t, const VendaAberta& venda) {
    descartaItemIncerto(t, venda);
    for (const Linha& linha : t.consulta("SELECT ORDEM FROM ITENS_VENDA WHERE COD_VEN = :V AND CANCELADO = 1", {{"V", venda.iCodVenda}})) {
        const auto item = std::ranges::find(venda.itens, linha["ORDEM"].inteiro(), &ItemVendido::iOrdem);
        // An item that is cancelled in memory too stays cancelled; one that is unknown in memory
        // is left alone.
        if (item != venda.itens.end() && !item->bCancelado)
            t.altera("ITENS_VENDA", {{"CANCELADO", 0}}, {{"COD_VEN", venda.iCodVenda}, {"ORDEM", item->iOrdem}});
    }
}

// With the sale, not as each goes to the printer: a power cut would lose one or double it.
void gravaMeiosDoCupom(Transacao& t, int venda) {
    const Linha cupom = t.linha("SELECT CUPOM_FISCAL_VEN, R04_CCF FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}});
    const ContadoresECF contadores{.COO = cupom["CUPOM_FISCAL_VEN"].inteiro(), .CCF = cupom["R04_CCF"].inteiro()};
    // Clearing this coupon's rows first lets the close be repeated without doubling them.
    t.exclui("MEIOS_PAGAMENTOS_ECF", {{"COD_EMP", sessao().iEmp}, {"COD_CAI", sessao().iCaixa}, {"DATA", diaDaVenda()},
                                         {"COO", contadores.COO}, {"CCF", contadores.CCF}});
    for (const PagamentoEfetuado& pagamento : pagamentosGravados(t, venda))
        GravaMeiosPagamentoECF(t, pagamento.DESCRICAO, "CUPOM FISCAL", contadores, pagamento.VALOR);
}

}  // namespace

std::vector<PagamentoEfetuado> pagamentosGravados(Transacao& t, int venda) {
    // The left join keeps a payment whose form has no index at this register. Change rows are left
    // out by their type, TR or TV, since the printer works out the change itself.
    const Tabela linhas = t.consulta(
        "SELECT P.COD_FORMA, P.VALOR, I.INDICE, I.DESCRICAO_ECF FROM VENDAS_FORMAS_PAGAMENTO P "
        "JOIN FORMAS_PAGAMENTO F ON F.CODIGO = P.COD_FORMA + 0 "
        "LEFT JOIN INDICE_FORMA_PAGAMENTO I ON I.COD_EMP = :CODEMP AND I.COD_CAIXA = :CODCAI AND I.COD_FORMA = P.COD_FORMA "
        "WHERE P.COD_VENDA = :V AND F.TIPO NOT IN ('TR', 'TV') ORDER BY P.VALOR, P.COD_FORMA",
        doCaixa({{"V", venda}}));
    std::vector<PagamentoEfetuado> pagamentos;
    for (const Linha& linha : linhas)
        pagamentos.push_back({.CODFORMA = linha["COD_FORMA"].inteiro(),
            .VALOR = linha["VALOR"].moeda(),
            .INDICE = linha["INDICE"].texto().trimmed(),
            .DESCRICAO = linha["DESCRICAO_ECF"].texto().trimmed()});
    return pagamentos;
}

// Memory is the authority here: item rows, consumer and discount are brought into line with venda
// before the payments are written. The total is not touched, so the sale does not yet count as
// finished.
void gravaFechamento(Transacao& t, const VendaAberta& venda, bool trocoEmVale) {
    const Linha daVenda{{"COD_VENDA", venda.iCodVenda}};
    reafirmaItens(t, venda);
    GravaConsumidorVenda(t, venda);
    // The sign is dropped: a discount and a surcharge of 5.00 are both stored as 5.00.
    t.altera("VENDAS", {{"DESCONTO_VEN", venda.cDescAcrescCupom.abs()}}, {{"COD_VEN", venda.iCodVenda}});
    // Rows of money taken ahead are spared, so they survive each new try until concluiFechamento
    // clears the sale.
    t.exclui(pendentes, Linha(daVenda).poe("ANTECIPADO", "N"));
    int ordem = 0;
    // Numbers are given on insertion, so a skipped payment leaves no gap: values 10, 0 and 20 get
    // ORDEM 1 and 2, and the change gets 3.
    const auto insere = [&](Linha linha) { t.insere(pendentes, linha.junta(daVenda).poe("ORDEM", ++ordem)); };
    for (const PagamentoEfetuado& pagamento : venda.PagamentosEfetuados) {
        if (pagamento.VALOR <= 0) continue;
        insere({{"COD_FORMA", pagamento.CODFORMA}, {"VALOR", pagamento.VALOR}, {"TEF_BANDEIRA", pagamento.TEF_BANDEIRA},
            {"TEF_AUT", pagamento.TEF_AUT}});
    }
    // Written even when the change is zero, because temFechamentoGravado knows a complete close by
    // this row.
    insere({{"COD_FORMA", formaDoTroco(t, trocoEmVale)}, {"VALOR", venda.cTroco}, {"TROCO", "S"}});
}

Tabela linhasDoFechamento(Transacao& t, int venda) {
    return t.consulta("SELECT * FROM VENDAS_FORMAS_PENDENTES WHERE COD_VENDA = :V AND ANTECIPADO = 'N' ORDER BY ORDEM", {{"V", venda}});
}

bool temFechamentoGravado(int venda) {
    return !leLinha(
        "SELECT 1 FROM VENDAS_FORMAS_PENDENTES WHERE COD_VENDA = :V AND TROCO = 'S' "
        "UNION ALL SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_VENDA = :V",
        {{"V", venda}})
                .vazia();
}

void concluiFechamento(Transacao& t, int venda) {
    const Linha daVenda{{"COD_VENDA", venda}};
    const Tabela formas = linhasDoFechamento(t, venda);
    // Nothing pending means already concluded, or never written. Going on would delete the final
    // payments and put nothing in their place.
    if (formas.vazia()) return;
    t.exclui("VENDAS_FORMAS_PAGAMENTO", daVenda);
    Currency pago, troco;
    for (const Linha& forma : formas) {
        (forma["TROCO"].sim() ? troco : pago) += forma["VALOR"].moeda();
        t.insere("VENDAS_FORMAS_PAGAMENTO", {{"COD_VENDA", venda}, {"COD_FORMA", forma["COD_FORMA"]}, {"VALOR", forma["VALOR"]},
                                                {"TEF_BANDEIRA", forma["TEF_BANDEIRA"]}, {"TEF_AUT", forma["TEF_AUT"]}});
    }
    // The total is derived, not stored beforehand: payments of 30 and 25 with a change of 5 give
    // 55 - 5 = 50.
    AtualizaDadosVenda(t, venda, pago - troco, troco);
    // Must follow the inserts above, because it reads the payments back from
    // VENDAS_FORMAS_PAGAMENTO in the same transaction.
    if (temImpressoraFiscal()) gravaMeiosDoCupom(t, venda);
    t.exclui(pendentes, daVenda);
    concluiOrigem(t, venda, Desfecho::Vendida);
}

QString concluiFechamentoInterrompido(int venda) {
    // The paper first: once the sale is concluded, a second power cut would leave nothing that asks for it.
    QString semPapel;
    // A failed print does not stop the conclusion; its text is added to the message for the
    // cashier.
    try {
        ReimprimeDANFCe(venda);
    } catch (const Erro& erro) {
        semPapel = "\nO DANFCe não foi impresso: " + erro.texto();
    }
    comErro("Erro ao Atualizar a Venda", [&] { escreve([&](Transacao& t) { concluiFechamento(t, venda); }); });
    const Linha gravada = leLinha("SELECT TOTAL_VEN, TROCO_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}});
    return QString("A venda %1 já tinha NFC-e e foi concluída com os pagamentos então informados.\nTotal: %2   Troco: %3%4")
        .arg(QString::number(venda), gravada["TOTAL_VEN"].moeda().formata(), gravada["TROCO_VEN"].moeda().formata(), semPapel);
}

NotaDaVenda notaDaVenda(int venda) {
    const Linha nota = leLinha("SELECT CHAVE_NFCE, NFCE_PROTOCOLO, OFFLINE FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}});
    // A protocol or the offline mark settles it. A key without either means that the outcome was
    // not stored, and RecuperaNFCe has to find it.
    if (!nota["NFCE_PROTOCOLO"].vazio() || nota["OFFLINE"].sim()) return NotaDaVenda::Emitida;
    return nota["CHAVE_NFCE"].vazio() ? NotaDaVenda::Nenhuma : RecuperaNFCe(venda);
}

}  // namespace pos
