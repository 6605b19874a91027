#include "origem_da_venda.h"

#include "cupom_ecf.h"
#include "pos/core/rastro.h"
#include "pos/core/total_dos_itens.h"

namespace pos {

namespace {

constexpr char origens[] = "VENDAS_ORIGENS";
constexpr char sqlDaOrigem[] =
    "SELECT O.*, V.TOTAL_VEN, V.TAXA_ENTREGA, V.CUPOM_FISCAL_VEN, V.R04_CCF FROM VENDAS_ORIGENS O JOIN VENDAS V ON V.COD_VEN = O.COD_VENDA "
    "WHERE O.COD_VENDA = :V";

Origem origemDa(const Linha& gravada) {
    return {Origem::Tipo(gravada["TIPO"].texto().at(0).toLatin1()), gravada["CODIGO"].inteiro(), gravada["PARCIAL"].sim()};
}

void AtualizaPreVenda(Transacao& t, const Linha& origem, bool vendida) {
    const Linha valores = vendida ? Linha{{"STATUS_PRE", 1}, {"COD_VENDA", origem["COD_VENDA"]}} : Linha{{"STATUS_PRE", 2}};
    t.altera("PRE_VENDA", valores, {{"COD_PRE", origem["CODIGO"]}});
}

void AtualizaOrcamento(Transacao& t, const Linha& origem) {
    t.altera("ORCAMENTO",
        {{"STATUS", 1}, {"COD_VENDA", origem["COD_VENDA"]}, {"COO_VENDA", origem["CUPOM_FISCAL_VEN"]}, {"CCF_VENDA", origem["R04_CCF"]},
            {"STATUS_ALTERADO", 0}},
        {{"CODIGO", origem["CODIGO"]}});
    // One that was sold before its clerk closed it has no total yet, and the fiscal menu's files declare it.
    t.executa("UPDATE ORCAMENTO SET TOTAL = :TOTAL_VEN WHERE CODIGO = :CODIGO AND TOTAL = 0", origem);
}

void AtualizaContaCliente(Transacao& t, const Linha& origem, bool vendida) {
    constexpr int fechada = 1, cancelada = 2, aguardaLimpeza = 4;
    if (!vendida && contaSegueAberta(t, origem["CODIGO"].inteiro()))
        return void(t.altera("VENDAS", {{"COD_CONTA", {}}}, {{"COD_VEN", origem["COD_VENDA"]}}));
    Rastro rastro("ContaLogCGI" + origem["COD_VENDA"].texto(), origem["COD_VENDA"].inteiro(), origem["TOTAL_VEN"].moeda());
    const QDateTime agora = QDateTime::currentDateTime();
    const Linha conta{{"CODIGO", origem["CODIGO"]}};
    const int paga = DM.terminal.hotel() ? aguardaLimpeza : fechada;
    Linha valores{{"STATUS", vendida ? paga : cancelada}, {"DATA_FECHAMENTO", agora.date()}, {"HORA_FECHAMENTO", agora.time()},
        {"COD_CAI", sessao().iCaixa}};
    if (temImpressoraFiscal()) valores.poe("COO_VENDA", origem["CUPOM_FISCAL_VEN"]);
    t.altera("CONTA_CLIENTE", valores, conta);
    rastro.passo("Conta");
    t.altera("COZINHA", {{"HORA_ENTREGUE", agora.time()}}, conta);
    rastro.passo("Cozinha");
}

void AtualizaItensSelecionados(Transacao& t, const Linha& origem) {
    const Linha conta{{"CODIGO", origem["CODIGO"]}};
    t.linha("SELECT 1 FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO WITH LOCK", conta);
    const Tabela vendidos = t.consulta(
        "SELECT C.ORDEM, C.QUANT - SUM(I.QUANT) RESTO FROM ITENS_VENDA I "
        "JOIN ITENS_CONTA_CLIENTE C ON C.CODIGO = :CODIGO AND C.ORDEM = I.ORDEM_CONTA "
        "WHERE I.COD_VEN = :COD_VENDA AND I.CANCELADO = 0 GROUP BY C.ORDEM, C.QUANT",
        origem);
    if (DM.terminal.hotel())
        t.executa(
            "INSERT INTO CONSUMO_PAGO_A_PARTE (COD_VENDA, ORDEM, CODIGO, COD_EMP, COD_PRO, CONTA, PEDIDO_DATA_HORA, QUANT) "
            "SELECT I.COD_VEN, C.ORDEM, C.CODIGO, C.COD_EMP, C.COD_PRO, COALESCE(NULLIF(C.CONTA_ORIGEM, 0), Q.CONTA), C.PEDIDO_DATA_HORA, "
            "SUM(I.QUANT) FROM ITENS_VENDA I JOIN ITENS_CONTA_CLIENTE C ON C.CODIGO = :CODIGO AND C.ORDEM = I.ORDEM_CONTA "
            "JOIN CONTA_CLIENTE Q ON Q.CODIGO = C.CODIGO WHERE I.COD_VEN = :COD_VENDA AND I.CANCELADO = 0 GROUP BY 1, 2, 3, 4, 5, 6, 7",
            origem);
    for (const Linha& vendido : vendidos) {
        const Linha item = Linha(conta).poe("ORDEM", vendido["ORDEM"]);
        if (vendido["RESTO"].moeda() > 0)
            t.altera("ITENS_CONTA_CLIENTE", {{"QUANT", vendido["RESTO"]}}, item);
        else
            t.exclui("ITENS_CONTA_CLIENTE", item);
    }
    const Tabela restantes = t.consulta("SELECT QUANT, VALOR, CANCELADO FROM ITENS_CONTA_CLIENTE WHERE CODIGO = :CODIGO", conta);
    t.altera("CONTA_CLIENTE", {{"TOTAL", totalDosItens(restantes)}}, conta);
    t.insere("VENDAS_PARCIAIS", {{"COD_VENDA", origem["COD_VENDA"]}, {"COD_CONTA", origem["CODIGO"]}});
}

}  // namespace

void gravaOrigem(Transacao& t, int venda, const DocumentoAVender& documento) {
    const Origem& origem = documento.origem;
    t.insere(origens, {{"COD_VENDA", venda}, {"TIPO", origem.letra()}, {"CODIGO", origem.codigo}, {"PARCIAL", origem.parcial ? "S" : "N"},
                          {"DESCONTO", documento.desconto}});
    Linha daVenda;
    if (origem.tipo == Origem::Conta && !origem.parcial) daVenda.poe("COD_CONTA", origem.codigo);
    if (documento.taxaDeEntrega > 0) daVenda.poe("TAXA_ENTREGA", documento.taxaDeEntrega);
    if (const Valor auxiliar = documento.cabecalho.ou("AUXILIAR"); !auxiliar.vazio()) daVenda.poe("AUXILIAR", auxiliar);
    if (!daVenda.vazia()) t.altera("VENDAS", daVenda, {{"COD_VEN", venda}});
}

void retomaOrigem(int venda) {
    const Linha gravada = leLinha(sqlDaOrigem, {{"V", venda}});
    if (gravada.vazia()) return;
    const Origem origem = origemDa(gravada);
    lembraDocumento({.origem = origem,
        .cabecalho = cabecalhoDe(origem),
        .desconto = gravada["DESCONTO"].moeda(),
        .taxaDeEntrega = gravada["TAXA_ENTREGA"].moeda()});
}

bool contaSegueAberta(Transacao& t, int conta) {
    return DM.terminal.hotel() &&
           !t.linha(
                 "SELECT 1 FROM CONTA_CLIENTE WHERE CODIGO = :CODIGO AND TOTAL > 0 AND DELIVERY IS DISTINCT FROM 'S'", {{"CODIGO", conta}})
                .vazia();
}

// A cancelled sale takes its pre-sale or its whole account along; a quote, picked items and a room can be sold again.
void concluiOrigem(Transacao& t, int venda, Desfecho desfecho) {
    const Linha gravada = t.linha(sqlDaOrigem, {{"V", venda}});
    if (gravada.vazia()) return;
    const Origem origem = origemDa(gravada);
    const bool vendida = desfecho == Desfecho::Vendida;
    if (origem.tipo == Origem::PreVenda)
        AtualizaPreVenda(t, gravada, vendida);
    else if (origem.tipo == Origem::Conta && !origem.parcial)
        AtualizaContaCliente(t, gravada, vendida);
    else if (vendida)
        origem.parcial ? AtualizaItensSelecionados(t, gravada) : AtualizaOrcamento(t, gravada);
    t.exclui(origens, {{"COD_VENDA", venda}});
}

void imprimeQuartoVendido(int venda) {
    if (!DM.terminal.hotel() || !imprimeContaDoQuarto) return;
    const int conta = leValor("SELECT COD_CONTA FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}).inteiro();
    if (conta > 0) imprimeContaDoQuarto(conta);
}

}  // namespace pos
