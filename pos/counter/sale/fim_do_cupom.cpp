/*
 * Brings a printer coupon to its end, by payment and closing or by cancellation. Every path that
 * pays goes through pagaEFechaCupom, which subtotals, sends the payments and closes, in that
 * order. Progress is kept in the printer's state and totals and in the SAIUECF mark of each
 * payment, so a repeated call skips what is done. encerraDocumentoInterrompido matches the
 * printer's counters with a row of VENDAS to choose between finishing and cancelling.
 */
#include "fim_do_cupom.h"

#include "cupom_ecf.h"
#include "documento_a_vender.h"
#include "fechamento_gravado.h"
#include "grava_venda.h"
#include "rodape_do_cupom.h"

namespace pos {

namespace {

// With a subtotal of 100, a discount of 10 and 60 paid, 30 is missing.
Currency faltaNoCupom() { return DM.ECF->subtotal() - DM.ECF->totalDesconto() - DM.ECF->totalPago(); }

// A printer takes no payment once it has the total, so the largest, which gives the change, goes last.
void FazPagamentosVirtuais(std::vector<PagamentoEfetuado>& pagamentos) {
    // For a total of 60 paid with 10 and 100, the 10 goes first and leaves 50, then the 100 gives
    // the change. The other way round, the 10 would never reach the coupon. The caller's vector is
    // reordered too.
    std::ranges::stable_sort(pagamentos, {}, &PagamentoEfetuado::VALOR);
    for (PagamentoEfetuado& pagamento : pagamentos)
        if (pagamento.VALOR > 0 && faltaNoCupom() > 0) EfetuaPagamentoECF(pagamento);
}

// Both counters must match, and the newest sale wins when several carry them. The count of
// payments tells the caller whether the sale was concluded.
Linha vendaDoUltimoCupom() {
    const ContadoresECF contadores = DM.ECF->contadores();
    return leLinha(
        "SELECT V.*, (SELECT COUNT(*) FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = V.COD_VEN) AS PAGAMENTOS FROM VENDAS V "
        "WHERE V.COD_EMP = :CODEMP AND V.COD_CAI = :CODCAI AND V.DATA_VEN >= :DIA AND V.CUPOM_FISCAL_VEN = :COO AND V.R04_CCF + 0 = :CCF "
        "ORDER BY V.COD_VEN DESC ROWS 1",
        doCaixa({{"DIA", DM.ECF->dataMovimento()}, {"COO", contadores.COO}, {"CCF", contadores.CCF}}));
}

// An open coupon is about to be cancelled, and its number must not be missing among the others. It becomes a sale of its own, cancelled
// from the start; the one that it was begun for, if there is one, goes on under another.
void registraCupomInterrompido(const Linha& interrompida) {
    // Read while the coupon is still open, so these are its own numbers.
    const ContadoresECF contadores = DM.ECF->contadores();
    // Without a sale behind the coupon the row is empty and venda is 0; the cancelled record is
    // then written all the same.
    const int venda = interrompida.ou("COD_VEN").inteiro(), vendedor = interrompida.ou("COD_VEND").inteiro();
    const std::vector<ItemVendido> itens = itensGravados("ITENS_VENDA", "COD_VEN", venda);
    const Currency total = DM.ECF->subtotal();
    escreve([&](Transacao& t) {
        const int cancelada = GravaVenda(t, {.COO = contadores.COO,
                                                .CCF = contadores.CCF,
                                                .CER = interrompida.ou("CER").inteiro(),
                                                .cliente = interrompida.ou("COD_CLI").inteiro(),
                                                .vendedor = vendedor,
                                                .tipoDeVenda = interrompida.ou("COD_TPV", DM.terminal.iTipoVendaPadrao).inteiro(),
                                                .cancelada = true});
        for (const ItemVendido& item : itens) GravaItemVenda(t, cancelada, vendedor, item, true);
        AtualizaDadosVenda(t, cancelada, total, 0);
        if (!venda) return;
        t.altera("VENDAS", {{"R04_NOME_CLIENTE", interrompida["R04_NOME_CLIENTE"]}, {"R04_CNPJ_CLIENTE", interrompida["R04_CNPJ_CLIENTE"]}},
            {{"COD_VEN", cancelada}});
        // The numbers move to the cancelled record in one transaction. From then on a search by
        // these counters no longer finds the sale that goes on.
        t.altera("VENDAS", {{"CUPOM_FISCAL_VEN", 0}, {"R04_CCF", 0}}, {{"COD_VEN", venda}});
    });
}

// Fills just the fields set here in a temporary VendaAberta, so that the footer is built by the
// same function as that of an open sale.
RodapeDoCupom rodapeGravado(const Linha& gravada) {
    VendaAberta venda;
    venda.iCodVendedor = gravada["COD_VEND"].inteiro();
    venda.sNomeClienteVenda = gravada["R04_NOME_CLIENTE"].texto();
    venda.sDocumentoClienteVenda = gravada["R04_CNPJ_CLIENTE"].texto();
    venda.iSeqPreVenda = leValor("SELECT SEQUENCIA_PAF FROM PRE_VENDA WHERE COD_VENDA = :COD_VEN", gravada).longo();
    venda.iSeqOrcamento = leValor("SELECT SEQUENCIA_DAV FROM ORCAMENTO WHERE COD_VENDA = :COD_VEN", gravada).longo();
    if (const int conta = gravada["COD_CONTA"].inteiro(); conta > 0) venda.conta = contaVendida(conta);
    return rodapeDoCupom(venda);
}

}  // namespace

void SubtotalizaCupomECF(Currency descontoOuAcrescimo) {
    if (DM.ECF->estado() != EstadoECF::pagamento) DM.ECF->subtotaliza(descontoOuAcrescimo);
}

void EfetuaPagamentoECF(PagamentoEfetuado& pagamento) {
    if (pagamento.SAIUECF) return;
    DM.ECF->paga(pagamento.INDICE, pagamento.VALOR, pagamento.DESCRICAO);
    // Set after the printer has accepted the payment: if paga throws, the row stays unmarked and
    // the next try sends it again.
    pagamento.SAIUECF = true;
}

void pagaEFechaCupom(Currency descontoOuAcrescimo, std::vector<PagamentoEfetuado>& pagamentos, const RodapeDoCupom& rodape) {
    SubtotalizaCupomECF(descontoOuAcrescimo);
    if (temImpressoraFiscal()) FazPagamentosVirtuais(pagamentos);
    DM.ECF->fecha(rodape);
    CortaPapelECF();
}

void fechaCupomDaVendaConcluida(int venda, const RodapeDoCupom& rodape) {
    Transacao t(*sessao().banco);
    const Currency total = t.valor("SELECT TOTAL_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}).moeda();
    std::vector<PagamentoEfetuado> pagamentos = pagamentosGravados(t, venda);
    // Takes what the coupon already has off the payments, smallest first, the order in which they
    // were sent. With 30 printed, payments of 20 and 50 become 0 and 40, and the 0 is then
    // skipped.
    Currency jaImpresso = DM.ECF->totalPago();
    for (PagamentoEfetuado& pagamento : pagamentos) {
        const Currency parte = std::min(pagamento.VALOR, jaImpresso);
        pagamento.VALOR -= parte;
        jaImpresso -= parte;
    }
    // The difference is the discount or surcharge: a stored total of 95 against a subtotal of 100
    // gives -5.
    pagaEFechaCupom(total - DM.ECF->subtotal(), pagamentos, rodape);
}

void fechaECancelaCupom(const RodapeDoCupom& rodape) {
    // Nothing to pay, so the coupon is cancelled while open instead of being closed first.
    if (DM.ECF->subtotal() == 0) return CancelaCupomECF();
    const int forma = DM.terminal.iFormaDinheiro;
    std::vector<PagamentoEfetuado> dinheiro{
        {.VALOR = faltaNoCupom(), .INDICE = DM.BuscaIndiceForma(forma), .DESCRICAO = DM.BuscaDescricaoFormaNaECF(forma)}};
    pagaEFechaCupom(0, dinheiro, rodape);
    CancelaUltimoCupomECF();
}

void encerraDocumentoInterrompido() {
    if (!temImpressoraFiscal()) return CancelaCupomECF();
    fechaRelatorioInterrompido();
    const bool aberto = DM.ECF->estado() != EstadoECF::livre;
    if (!aberto && !DM.ECF->podeCancelarUltimo()) return;

    Linha venda;
    try {
        venda = vendaDoUltimoCupom();
    } catch (const ErroBanco& erro) {
        // An open coupon cannot be settled without knowing its sale, so any database error goes
        // up. For a closed one, a lost connection is let pass.
        if (aberto || erro.tipo != ErroBanco::SemConexao) throw;
        return;  // a coupon that is closed keeps nobody from the Z
    }
    const bool cancelada = !venda.vazia() && venda["CANCELADA_VEN"].sim();
    const bool concluida = !venda.vazia() && !cancelada && venda["PAGAMENTOS"].inteiro() > 0;
    // A closed coupon is cancelled just when its sale is marked cancelled; otherwise it is left as
    // it is.
    if (!aberto) return cancelada ? CancelaUltimoCupomECF() : void();
    if (concluida) return fechaCupomDaVendaConcluida(venda["COD_VEN"].inteiro(), rodapeGravado(venda));
    // Recorded before the printer cancels. If the cancellation then fails, the next run finds the
    // cancelled record under the same counters and goes straight to it, without a second record.
    if (!cancelada) registraCupomInterrompido(venda);
    CancelaCupomECF();
}

}  // namespace pos
