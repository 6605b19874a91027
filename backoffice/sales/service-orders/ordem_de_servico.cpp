/*
 * Keeps the rules of a service order in the database: reading and locking it, summing its items,
 * moving its status, and closing it either into receivables or into a sale. Functions that take a
 * Transacao work inside the caller's transaction and do not commit it. Some write before their
 * last check, so a refusal must end in a rollback of the whole. The status change comes first in
 * entregaOrdem and exportaOrdem, and what they rely on is read again after it.
 */
#include "ordem_de_servico.h"

#include "core/common/money/como_listado.h"
#include "core/common/money/titulos.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"

namespace vendas {
namespace {

// A cancelled sale does not count in daVenda, which frees its order again. The free number looks
// at receivables too, because they may outlive a deleted order and would attach to a new one with
// its number: orders up to 120 and receivables up to 125 give 126. Each COALESCE is needed, as
// MAXVALUE is null when one argument is; two empty tables give 1.
constexpr char tabela[] = "PXO_ORDEM_SERVICO", daOrdem[] = "SELECT * FROM PXO_ORDEM_SERVICO WHERE COD = :OS",
               daVenda[] = "SELECT COD_VEN FROM VENDAS WHERE COD_VEN = :COD_VENDA AND CANCELADA_VEN = 0",
               dosItens[] = "SELECT * FROM PXO_ORDEM_ITENS WHERE COD_OS = :OS ORDER BY COD",
               numeroLivre[] =
                   "SELECT MAXVALUE(COALESCE((SELECT MAX(COD) FROM PXO_ORDEM_SERVICO), 0), "
                   "COALESCE((SELECT MAX(COD_OS_PXO) FROM CONTAS_RECEBER WHERE COD_OS_PXO > 0), 0)) + 1 FROM RDB$DATABASE";

Linha existente(const Linha& ordem) {
    exige(!ordem.vazia(), "A ordem de serviço foi excluída por outra estação.");
    return ordem;
}

// An exported order can still be corrected, at a station with delivery too; charged again, its customer would pay twice.
void exigeSemVenda(Transacao& t, const Linha& ordem) {
    // Null covers an order without COD_VENDA, a sale that no longer exists and a cancelled one;
    // each lets the order go on.
    const Valor venda = t.valor(daVenda, ordem);
    exige(venda.nulo(), "A OS já está na venda " + venda.texto() + ". Exclua antes essa venda.");
}

}  // namespace

// Trimmed because a stored status may carry padding, which would make the comparison fail.
bool esta(const Linha& ordem, const StatusDaOrdem& status) { return ordem["STATUS"].texto().trimmed() == status.nome; }

Linha ordemGravada(int ordem) { return existente(leLinha(daOrdem, {{"OS", ordem}})); }

Valor vendaDaOrdem(const Linha& ordem) { return leValor(daVenda, ordem); }

Tabela itensDaOrdem(int ordem) { return leTabela(dosItens, {{"OS", ordem}}); }

void exigeOrdemEditavel(const Linha& ordem) { exige(!esta(ordem, os::entregue), "OS não pode ser editada gerou contas a receber!"); }

Linha travaOrdem(Transacao& t, int ordem) {
    // WITH LOCK holds the row until the transaction ends, so the status tested next cannot be
    // changed by another station meanwhile. The check for a missing row comes first, since an
    // empty row would pass as not delivered.
    const Linha gravada = existente(t.linha(QString(daOrdem) + " WITH LOCK", {{"OS", ordem}}));
    exigeOrdemEditavel(gravada);
    return gravada;
}

int primeiroNumeroLivre() { return leValor(numeroLivre).inteiro(); }

void reiniciaNumeracao(Transacao& t, int proxima) {
    const int livre = t.valor(numeroLivre).inteiro();
    exige(proxima >= livre, QString("Valor informado é inválido\nO número deve ser maior que %1.").arg(livre - 1));
    // GEN_ID can only add, so the difference to the current value is added: from 40, with proxima
    // 100, it adds 59 and leaves 99, and the next step of one gives 100. Firebird generators
    // ignore transactions, so a rollback does not undo this.
    t.valor("SELECT GEN_ID(GEN_PXO_ORDEM_SERVICO_ID, CAST(:N AS BIGINT) - GEN_ID(GEN_PXO_ORDEM_SERVICO_ID, 0)) FROM RDB$DATABASE",
        {{"N", proxima - 1}});
}

void anota(Transacao& t, int ordem, const QString& historico) {
    t.insere("PXO_ORDEM_HISTORICO", {{"COD_OS", ordem}, {"DATA", t.agora().date()}, {"DESCRICAO", historico}});
}

void recalculaOrdem(Transacao& t, int ordem) {
    // Locks before summing and refuses a delivered order. Call it after the items are written in
    // the same transaction, or the totals miss them.
    const Currency desconto = travaOrdem(t, ordem)["DESCONTO"].moeda();
    Currency produtos, servicos;
    for (const Linha& item : t.consulta("SELECT I.VALOR_TOTAL, T.SERVICO FROM PXO_ORDEM_ITENS I JOIN PRODUTO P ON P.COD_PRO = I.COD_PROD "
                                        "JOIN TIPO_PRODUTO T ON T.CODIGO = P.CODIGO_TIPO "
                                        "WHERE I.COD_OS = :OS AND I.COBRAR = 'S' AND T.SERVICO IN ('S', 'N')",
             {{"OS", ordem}}))
        (item["SERVICO"].sim() ? servicos : produtos) += item["VALOR_TOTAL"].moeda();
    // Charged products of 80 and services of 50 allow a discount of up to 130. An item whose type
    // is neither S nor N in SERVICO adds to neither sum.
    exige(desconto <= produtos + servicos, "O desconto da OS não pode ser maior que o total dos itens cobrados");
    t.altera(tabela, {{"TOTAL_PROD", produtos}, {"TOTAL_SERVICOS", servicos}}, {{"COD", ordem}});
}

void mudaStatus(Transacao& t, int ordem, const StatusDaOrdem& de, const StatusDaOrdem& para, const QString& historico) {
    Linha valores{{"STATUS", para.nome}};
    // Compares addresses, not names: a caller must pass the os:: objects themselves, as a copy
    // would leave DATA_FECHAMENTO unset.
    if (&para == &os::entregue || &para == &os::semConserto) valores.poe("DATA_FECHAMENTO", t.agora().date());
    alteraSeComoListado(t, tabela, {{"COD", ordem}}, {{"STATUS", de.nome}}, valores);
    if (!historico.isEmpty()) anota(t, ordem, historico);
}

void entregaOrdem(Transacao& t, const Linha& ordem, const PlanoDeVenda& plano) {
    const int codigo = ordem["COD"].inteiro();
    const Currency total = ordem["SUB_TOTAL"].moeda();
    mudaStatus(t, codigo, os::pronta, os::entregue, plano.parcelas == 0 ? "ENTREGUE PAGAMENTO À VISTA" : "ENTREGUE PAGAMENTO À PRAZO");
    // The update above already holds the row, so what is read now stays true until the end. It
    // must match the total and customer the caller closed with, or the instalments would be for
    // another amount or person.
    const Linha agora = t.linha(daOrdem, {{"OS", codigo}});
    exige(agora["SUB_TOTAL"].moeda() == total && agora["COD_CLI"] == ordem["COD_CLI"],
        "A ordem de serviço foi alterada em outra estação. Nada foi gravado.\nCancele o fechamento e confira a ordem.");
    exigeSemVenda(t, agora);

    OrigemDoTitulo origem{.data = t.agora().date(), .cliente = ordem["COD_CLI"].inteiro()};
    if (origem.cliente == 0)
        origem.cliente = t.valor("SELECT CLIENTE_PADRAO_VENDA FROM PARAMETROS WHERE COD_EMP = :COD_EMP", ordem).inteiro();
    // An instalment of zero is written only when it is paid, so an unpaid zero leaves no debt.
    // COD_OS_PXO is the link by which the printed papers find these rows.
    for (const Parcela& parcela : planoDeParcelas(total, plano, origem.data, Resto::SobraNaPrimeira))
        if (parcela.paga || parcela.valor > 0) gravaParcela(t, origem, parcela, {}, {{"COD_OS_PXO", codigo}});
}

int exportaOrdem(Transacao& t, int ordem) {
    mudaStatus(t, ordem, os::prontaParaFinalizar, os::exportada);
    const Linha gravada = t.linha(daOrdem, {{"OS", ordem}});
    exigeSemVenda(t, gravada);
    const Sessao& s = sessao();
    const QDateTime agora = QDateTime::currentDateTime();
    const Valor venda = t.procedimento("SP_INICIA_VENDA", {agora.date(), s.iEmp, s.iCaixa, agora, s.iCodUsu, 0, gravada["COD_CLI"],
                                                              gravada["COD_CAI"], 1, "", "", 0, 0, 0, 0, "N"})["CODVEN"];
    const Linha chave{{"COD_VEN", venda}};
    // This link is what exigeSemVenda follows, so it blocks a second charge while the sale stands.
    t.altera(tabela, {{"COD_VENDA", venda}}, {{"COD", ordem}});
    t.altera("VENDAS", {{"OBS", gravada["OBS"].texto().left(8000)}}, chave);
    const Valor vendedor = t.valor("SELECT COD_VEND FROM VENDAS WHERE COD_VEN = :COD_VEN", chave);
    for (int numero = 0; const Linha& item : t.consulta(dosItens, {{"OS", ordem}})) {
        const Currency quantidade = item["QUANT"].moeda(), valor = item["VALOR_UNID"].moeda();
        // An uncharged item enters the sale with its whole price as discount, so it is listed but
        // costs nothing: 2 at 15 gets a discount of 30.
        const Currency desconto = item["COBRAR"].sim() ? item["DESCONTO"].moeda() : Currency(quantidade * valor);
        t.procedimento(
            "SP_GRAVA_ITEM_VENDA", {venda, item["COD_PROD"], ++numero, desconto, s.iEmp, quantidade, valor, "N", vendedor, 0, 0});
    }
    return venda.inteiro();
}

}  // namespace vendas
