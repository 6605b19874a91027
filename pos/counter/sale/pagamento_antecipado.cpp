#include "pagamento_antecipado.h"

#include "core/session/recusa.h"
#include "fecha_cupom.h"
#include "grava_venda.h"

namespace pos {

namespace {

Linha chaveDoAntecipado() { return {{"COD_VENDA", DM.venda.iCodVenda}, {"ORDEM", 0}}; }

void gravaDesconto(Transacao& t, Currency desconto) { t.altera("VENDAS", {{"DESCONTO_VEN", desconto}}, {{"COD_VEN", DM.venda.iCodVenda}}); }

void soma(Currency valor, Currency trocoEntregue) {
    RegistraPagamentoEfetuado(pagamentoEmDinheiro(valor));
    DM.vendaParaMudar().cPagoAntecipado += valor;
    DM.vendaParaMudar().cTrocoEntregue += trocoEntregue;
}

}  // namespace

// The row holds the sums: a try whose answer was lost is overwritten by the next.
void registraAntecipado(Currency valor, Currency trocoEntregue) {
    VendaAberta& venda = DM.vendaParaMudar();
    const Linha linha = chaveDoAntecipado().junta({{"ANTECIPADO", "S"}, {"COD_FORMA", DM.terminal.iFormaDinheiro},
        {"VALOR", venda.cPagoAntecipado + valor}, {"TROCO_ENTREGUE", venda.cTrocoEntregue + trocoEntregue}});
    comErro("Erro ao gravar o pagamento. Informe-o novamente.", [&] {
        escreve([&](Transacao& t) {
            exigeVendaAberta(t, venda);
            venda.bFimTentado = true;
            t.exclui("VENDAS_FORMAS_PENDENTES", chaveDoAntecipado());
            t.insere("VENDAS_FORMAS_PENDENTES", linha);
            gravaDesconto(t, venda.cDescontoVenda);
        });
    });
    soma(valor, trocoEntregue);
}

void retomaAntecipado(const Linha& gravada) {
    const Linha linha =
        leLinha("SELECT * FROM VENDAS_FORMAS_PENDENTES WHERE COD_VENDA = :COD_VENDA AND ORDEM = :ORDEM", chaveDoAntecipado());
    if (linha.vazia()) return;
    soma(linha["VALOR"].moeda(), linha["TROCO_ENTREGUE"].moeda());
    DM.vendaParaMudar().cDescontoVenda = gravada["DESCONTO_VEN"].moeda();
}

QString pedidoDeDevolucao(Currency valor) { return valor > 0 ? "Devolva ao cliente R$ " + valor.formata() + ".\n" : QString(); }

void defineDesconto(Currency desconto) {
    if (DM.venda.cPagoAntecipado > 0 && desconto != DM.venda.cDescontoVenda)
        comErro("Erro ao gravar o desconto", [&] {
            escreve([&](Transacao& t) {
                exigeVendaAberta(t, DM.venda);
                gravaDesconto(t, desconto);
            });
        });
    DM.vendaParaMudar().cDescontoVenda = desconto;
}

}  // namespace pos
