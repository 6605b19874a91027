#include "titulos_da_venda.h"

#include "core/session/sessao.h"

namespace pos {

void gravaParcela(Transacao& t, const VendaAberta& venda, const Parcela& parcela, const Cobranca& cobranca) {
    const QDate hoje = QDate::currentDate();
    t.insere("CONTAS_RECEBER",
        {{"SEQUENCIA_CTR", cobranca.sequencia}, {"COD_EMP", sessao().iEmp}, {"DATA_CTR", hoje}, {"COD_VENDA", venda.iCodVenda},
            {"COD_CLI", cobranca.cliente}, {"VENCTO_CTR", parcela.vencimento}, {"VALOR_CTR", parcela.valor},
            {"CAIXA_EMISSAO_CTR", sessao().iCaixa}, {"PARCELA_CTR", parcela.numero}, {"DTPAGTO_CTR", parcela.paga ? hoje : QDate()},
            {"VLRPAGO_CTR", parcela.paga ? Valor(parcela.valor) : Valor()}, {"COD_COB", cobranca.tipoDeCobranca},
            {"NUMDOCUMENTO_CTR", "COO " + QString::number(venda.iCOOVenda)}, {"CODIGO_CLASSIFICACAO", cobranca.classificacao}});
}

void gravaCheque(Transacao& t, const VendaAberta& venda, Linha cheque) {
    cheque.junta(
        {{"COD_EMP", sessao().iEmp}, {"COD_VENDA", venda.iCodVenda}, {"COD_CAIXA", sessao().iCaixa}, {"COD_USUARIO", sessao().iCodUsu}});
    insereComPrxcod(t, "CHEQUE", "COD_CHE", cheque);
}

void DeleteParcelas(Transacao& t, int venda) { t.exclui("CONTAS_RECEBER", {{"COD_VENDA", venda}}); }

void excluiCheques(Transacao& t, int venda) { t.exclui("CHEQUE", {{"COD_VENDA", venda}}); }

void excluiCartoes(Transacao& t, int venda) { t.exclui("CONTAS_RECEBER_ADM_CARTAO", {{"COD_VEN", venda}}); }

bool temParcelas(const VendaAberta& venda) {
    const Linha chaves{{"V", venda.iCodVenda}, {"C", venda.iCodClienteVenda}};
    return !leLinha("SELECT FIRST 1 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :V AND COD_CLI = :C", chaves).vazia();
}

void ProcessaVendaTxt(Transacao& t, const VendaAberta& venda, bool pagaAPrazo) {
    DeleteParcelas(t, venda.iCodVenda);
    excluiCheques(t, venda.iCodVenda);
    if (!pagaAPrazo) return;
    const int cliente = venda.iCodClienteVenda;
    for (const TParcelas& parcela : venda.lstParcelasImportadas) {
        if (parcela.Tipo != "CH") {
            gravaParcela(
                t, venda, {parcela.Parcela, parcela.Vencimento, parcela.Valor}, {.cliente = cliente, .sequencia = parcela.Parcela});
            continue;
        }
        gravaCheque(t, venda,
            {{"COD_CLI", cliente}, {"COD_EMITENTE", cliente}, {"COD_BANCO", 1}, {"NUMERO_CHE", parcela.Num.left(10)},
                {"EMISSAO_CHE", QDate::currentDate()}, {"VENCTO_CHE", parcela.Vencimento}, {"VALOR_CHE", parcela.Valor}});
    }
}

void AtualizaClienteVenda(Transacao& t, int venda, int cliente) { t.altera("VENDAS", {{"COD_CLI", cliente}}, {{"COD_VEN", venda}}); }

}  // namespace pos
