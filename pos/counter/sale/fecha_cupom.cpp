#include "fecha_cupom.h"

#include "core/session/recusa.h"
#include "cupom_ecf.h"
#include "fechamento_gravado.h"
#include "fim_do_cupom.h"
#include "grava_venda.h"
#include "platform/controls/mensagem.h"
#include "pos/counter/nfce/registro_da_nfce.h"
#include "rodape_do_cupom.h"

namespace pos {

namespace {

void calculaTroco(VendaAberta& venda) {
    Currency pago;
    for (const PagamentoEfetuado& pagamento : venda.PagamentosEfetuados) pago += pagamento.VALOR;
    exige(pago >= venda.totalLiquido(), "Verifique as formas de pagamento");
    venda.cTroco = pago - venda.totalLiquido();
}

// What an earlier try wrote down is what its invoice says, whatever was typed since.
void concluiTentativaAnterior(VendaAberta& venda) {
    informa(concluiFechamentoInterrompido(venda.iCodVenda));
    const Linha gravada = leLinha("SELECT DESCONTO_VEN, TROCO_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda.iCodVenda}});
    venda.cDescontoVenda = gravada["DESCONTO_VEN"].moeda();
    venda.cDescAcrescCupom = -venda.cDescontoVenda;
    venda.cTroco = gravada["TROCO_VEN"].moeda();
}

// The invoice that may be at the authority has the total of that try.
void exigeMesmoDesconto(const VendaAberta& venda) {
    const Currency desconto = leValor("SELECT DESCONTO_VEN FROM VENDAS WHERE COD_VEN = :V", {{"V", venda.iCodVenda}}).moeda();
    exige(desconto == venda.cDescAcrescCupom.abs(),
        "A NFC-e desta venda pode já estar na SEFAZ: mantenha o desconto de " + desconto.formata());
}

// The coupon hears of the discount only when the sale is closed, too late to refuse it.
void exigeDescontoPossivel(const VendaAberta& venda) {
    exige(venda.totalLiquido() >= 0, "O desconto não pode ser maior que o total da venda.");
    const Currency impresso = DM.ECF->totalDesconto();
    exige(DM.ECF->estado() != EstadoECF::pagamento || impresso == -venda.cDescAcrescCupom,
        "O cupom fiscal já foi totalizado: mantenha o desconto de " + impresso.formata());
}

bool fechaNoBanco(VendaAberta& venda, NotaDaVenda nota, const OpcoesDoFechamento& opcoes) {
    if (nota == NotaDaVenda::Incerta) exigeMesmoDesconto(venda);
    exigeDescontoPossivel(venda);
    calculaTroco(venda);
    const bool emite = nota == NotaDaVenda::Incerta || (nota == NotaDaVenda::Nenhuma && !DM.espelho());
    comErro("Erro ao Atualizar a Venda", [&] {
        escreve([&](Transacao& t) {
            exigeVendaAberta(t, venda);
            venda.bFimTentado = true;
            if (nota == NotaDaVenda::Nenhuma) trazVendaParaHoje(t, venda.iCodVenda);
            gravaFechamento(t, venda, opcoes.trocoEmVale);
            if (opcoes.junto) opcoes.junto(t);
            if (emite) return;
            if (nota == NotaDaVenda::Nenhuma) RegistroDaNFCe(venda.iCodVenda).desisteDoNumero(t);
            concluiFechamento(t, venda.iCodVenda);
        });
    });
    if (!emite) return true;

    venda.bEmissaoTentada = true;
    if (!EnviaNFCe(venda.iCodVenda).emitida) return false;
    comErro("A NFC-e foi emitida, mas a venda não foi concluída. Confirme o pagamento novamente.",
        [&] { escreve([&](Transacao& t) { concluiFechamento(t, venda.iCodVenda); }); });
    return true;
}

}  // namespace

PagamentoEfetuado pagamentoEm(int forma, const QString& descricao, Currency valor) {
    return {.CODFORMA = forma, .VALOR = valor, .INDICE = DM.BuscaIndiceForma(forma), .DESCRICAO = descricao};
}

PagamentoEfetuado pagamentoEmDinheiro(Currency valor) { return pagamentoEm(DM.terminal.iFormaDinheiro, "DINHEIRO", valor); }

void RegistraPagamentoEfetuado(const PagamentoEfetuado& pagamento) {
    PagamentoEfetuado novo = pagamento;
    novo.VALOR = novo.VALOR.arredonda(2);
    novo.COO = DM.venda.iCOOVenda;
    novo.CCF = DM.venda.iCCFVenda;
    // What the coupon already counts stays apart from what it does not, or one of the two amounts would be missed or counted twice.
    auto& pagamentos = DM.vendaParaMudar().PagamentosEfetuados;
    const auto igual =
        std::ranges::find_if(pagamentos, [&](const auto& p) { return p.INDICE == novo.INDICE && p.SAIUECF == novo.SAIUECF && !p.peloTEF; });
    if (igual == pagamentos.end() || novo.peloTEF) {
        pagamentos.push_back(novo);
    } else {
        igual->VALOR += novo.VALOR;
        igual->DESCRICAO = novo.DESCRICAO;
        igual->TEF_BANDEIRA = novo.TEF_BANDEIRA;
        igual->TEF_AUT = novo.TEF_AUT;
    }
    DM.vendaParaMudar().cTotalPago = TotalPagoCupom();
}

Currency TotalPagoCupom() {
    Currency pago = DM.ECF->totalPago();
    for (const PagamentoEfetuado& pagamento : DM.venda.PagamentosEfetuados)
        if (!pagamento.SAIUECF) pago += pagamento.VALOR;
    return pago;
}

void limpaPagamentos() {
    VendaAberta& venda = DM.vendaParaMudar();
    std::erase_if(venda.PagamentosEfetuados, [](const PagamentoEfetuado& pagamento) { return !pagamento.SAIUECF && !pagamento.peloTEF; });
    if (venda.cPagoAntecipado > 0) RegistraPagamentoEfetuado(pagamentoEmDinheiro(venda.cPagoAntecipado));
    venda.cTotalPago = TotalPagoCupom();
    venda.bPagamentosRegistrados = false;
}

void SubtotalizaCupomSemECF() {
    exige(DM.venda.cDescontoVenda <= DM.venda.cTotalVenda, "O desconto não pode ser maior que o total da venda.");
    DM.vendaParaMudar().cDescAcrescCupom = -DM.venda.cDescontoVenda.arredonda(2);
}

bool FinalizaCupom(const OpcoesDoFechamento& opcoes) {
    VendaAberta& venda = DM.vendaParaMudar();
    exige(venda.iCodVenda > 0 && DM.ECF->estado() != EstadoECF::livre, "Venda não Aberta");
    // Read now: after the commit nothing may fail for want of the server.
    const RodapeDoCupom rodape = temImpressoraFiscal() ? rodapeDoCupom(venda) : RodapeDoCupom();
    const NotaDaVenda nota = venda.bEmissaoTentada ? notaDaVenda(venda.iCodVenda) : NotaDaVenda::Nenhuma;
    if (nota == NotaDaVenda::Emitida && temFechamentoGravado(venda.iCodVenda)) {
        concluiTentativaAnterior(venda);
        fechaCupomDaVendaConcluida(venda.iCodVenda, rodape);
    } else {
        // The printer comes last: after its subtotal neither items nor discount could change, as a refused invoice may ask.
        if (!fechaNoBanco(venda, nota, opcoes)) return false;
        comErro("A venda foi gravada, mas o cupom fiscal não foi fechado. Confirme o pagamento novamente.",
            [&] { pagaEFechaCupom(venda.cDescAcrescCupom, venda.PagamentosEfetuados, rodape); });
    }
    venda.conta = {};
    return true;
}

}  // namespace pos
