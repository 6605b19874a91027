#include "titulos_da_venda.h"

#include "core/session/sessao.h"
#include "pos/counter/sale/cupom_ecf.h"

namespace pos {

std::vector<Parcela> parcelasDoCaixa(Currency total, PlanoDeVenda plano, QDate hoje) {
    if (plano.percentualDeEntrada == 100) plano.parcelas = 1;
    if (plano.percentualDeEntrada >= 100) plano.possuiEntrada = false;
    if (plano.parcelas < 1) throw Erro("Este tipo de venda não tem parcelas.\nEscolha um tipo de venda a prazo.");
    std::vector<Parcela> parcelas = planoDeParcelas(total, plano, hoje, Resto::NaUltima);
    if (plano.possuiEntrada && parcelas.front().valor == 0)
        for (Parcela& parcela : parcelas) parcela.numero = std::max(parcela.numero - 1, 1);
    return parcelas;
}

void gravaParcelaDoCaixa(
    Transacao& t, const VendaAberta& venda, int cliente, const Parcela& parcela, const Cobranca& cobranca, int sequencia) {
    // The counter names no receiving register, and leaves the paid amount of an open instalment empty.
    gravaParcela(t, {venda.iCodVenda, diaDaVenda(), cliente, "COO " + QString::number(venda.numeroNoComprovante())}, parcela, cobranca,
        {{"SEQUENCIA_CTR", sequencia}, {"COD_CAI", Valor()}, {"VLRPAGO_CTR", parcela.paga ? Valor(parcela.valor) : Valor()}});
}

bool ehEntrada(const Linha& parcela) { return !parcela["VLRPAGO_CTR"].nulo(); }

void DeleteParcelas(Transacao& t, int venda) { t.exclui("CONTAS_RECEBER", {{"COD_VENDA", venda}}); }

void excluiCheques(Transacao& t, int venda) { t.exclui("CHEQUE", {{"COD_VENDA", venda}}); }

void excluiCartoes(Transacao& t, int venda) { t.exclui("CONTAS_RECEBER_ADM_CARTAO", {{"COD_VEN", venda}}); }

Currency lancadoEmCartoes(const VendaAberta& venda) {
    return leValor("SELECT SUM(VALOR) FROM CONTAS_RECEBER_ADM_CARTAO WHERE COD_VEN = :V", {{"V", venda.iCodVenda}}).moeda();
}

bool temParcelas(const VendaAberta& venda) {
    const Linha chaves{{"V", venda.iCodVenda}, {"C", venda.iCodClienteVenda}};
    return !leLinha("SELECT FIRST 1 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :V AND COD_CLI = :C", chaves).vazia();
}

void ProcessaVendaTxt(Transacao& t, const VendaAberta& venda) {
    DeleteParcelas(t, venda.iCodVenda);
    excluiCheques(t, venda.iCodVenda);
    const int cliente = venda.iCodClienteVenda;
    for (const TParcelas& parcela : venda.lstParcelasImportadas) {
        if (parcela.Tipo != "CH") {
            gravaParcelaDoCaixa(t, venda, cliente, {parcela.Parcela, parcela.Vencimento, parcela.Valor}, {}, parcela.Parcela);
            continue;
        }
        gravaCheque(t, venda.iCodVenda,
            {{"COD_CLI", cliente}, {"COD_EMITENTE", cliente}, {"COD_BANCO", 1}, {"NUMERO_CHE", parcela.Num.left(10)},
                {"EMISSAO_CHE", diaDaVenda()}, {"VENCTO_CHE", parcela.Vencimento}, {"VALOR_CHE", parcela.Valor}});
    }
}

void AtualizaClienteVenda(Transacao& t, int venda, int cliente) { t.altera("VENDAS", {{"COD_CLI", cliente}}, {{"COD_VEN", venda}}); }

}  // namespace pos
