/*
 * Writes and reads the rows of a sale: header, items, consumer and total. Functions that take a
 * Transacao join the caller's, so several of them can succeed or fail together.
 * recusaDaVendaAberta belongs at the start of such a transaction, because the lock it takes holds
 * until the end. The state of a sale is not one column but is read from its total, its cancelled
 * mark, its payment rows and its invoice data.
 */
#include "grava_venda.h"

#include "core/common/money/titulos.h"
#include "core/session/recusa.h"
#include "cupom_ecf.h"

namespace pos {

int GravaVenda(Transacao& t, const CabecalhoDaVenda& cabecalho) {
    const QDateTime agora = DataHoraECF();
    // The arguments are positional, so their order has to match the procedure's parameters.
    return t
        .procedimento("SP_INICIA_VENDA",
            {diaDaVenda(), sessao().iEmp, sessao().iCaixa, agora, sessao().iCodUsu, cabecalho.COO, cabecalho.cliente, cabecalho.vendedor,
                cabecalho.tipoDeVenda, "2D", {}, {}, int(cabecalho.cancelada), cabecalho.CCF, cabecalho.CER, "N"})["CODVEN"]
        .inteiro();
}

int GravaVenda(const CabecalhoDaVenda& cabecalho) {
    int codigo = 0;
    try {
        escreve([&](Transacao& t) { codigo = GravaVenda(t, cabecalho); });
    } catch (const ErroBanco& erro) {
        // Rethrown with the same type, engine code and command, so a caller can still tell a lost
        // connection from other failures.
        throw ErroBanco(erro.tipo, "Erro ao gravar a Venda, erro: " + erro.texto(), erro.motor, erro.comando);
    }
    return codigo;
}

void GravaItemVenda(Transacao& t, int venda, int vendedor, const ItemVendido& item, bool vendaCancelada) {
    // An item without a seller of its own gets the sale's. An iOrdemNaConta of 0 means none and
    // goes as null.
    t.procedimento(
        "SP_GRAVA_ITEM_VENDA", {venda, item.iCodProduto, item.iOrdem, item.cDesconto, sessao().iEmp, item.cQuantidade, item.cUnitario,
                                   item.bPromocao ? "S" : "N", item.iCodVendedor ? item.iCodVendedor : vendedor, int(item.bCancelado),
                                   int(vendaCancelada), item.iOrdemNaConta ? item.iOrdemNaConta : Valor()});
}

std::vector<ItemVendido> itensGravados(const QString& tabela, const QString& chave, int codigo) {
    // Table and column names cannot be bound as parameters, so both are joined into the text and
    // must be names written in the code. The left joins keep a line whose product, unit or tax
    // index is missing.
    const Tabela linhas =
        leTabela("SELECT I.*, P.CODIGO_BARRA_PRO, P.DESC_CUPOM, U.DESCRICAO AS UNIDADE, X.INDICE_ECF FROM " + tabela +
                     " I "
                     "LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
                     "LEFT JOIN INDICE_ECF X ON X.COD_EMP = :CODEMP AND X.COD_CAI = :CODCAI AND X.COD_GRP = P.ICMS_CF_EST "
                     "WHERE I." +
                     chave + " = :CODIGO ORDER BY I.ORDEM",
            doCaixa({{"CODIGO", codigo}}));
    std::vector<ItemVendido> itens;
    for (const Linha& linha : linhas) {
        // The unit is cut to two characters: "UNID" becomes "UN".
        itens.push_back({.iCodProduto = linha["COD_PRO"].inteiro(),
            .sCodigoBarra = linha["CODIGO_BARRA_PRO"].texto().trimmed(),
            .sDescricao = linha["DESC_CUPOM"].texto(),
            .sUnidade = linha["UNIDADE"].texto().trimmed().left(2),
            .sIndice = linha["INDICE_ECF"].texto().trimmed(),
            .cQuantidade = linha["QUANT"].moeda(),
            .cUnitario = linha["VALOR"].moeda(),
            .cDesconto = linha.ou("DESCONTO").moeda(),
            .bPromocao = linha.ou("PRODUTO_PROMOCAO").sim(),
            .bProdutoNovo = linha.ou("PRODUTO_NOVO").sim(),
            .iCodVendedor = linha.ou("COD_VEND").inteiro(),
            .iOrdemNaConta = linha.ou("ORDEM_CONTA").inteiro(),
            .iOrdem = linha["ORDEM"].inteiro(),
            .bCancelado = linha["CANCELADO"].sim()});
    }
    return itens;
}

// Of whatever date, since the clock may have been wrong: first one that has taken money, then the newest. Orders and the back
// office's sales have their own screens. The "+ 0" leaves the server only the index of the totals.
Linha vendaInacabada() {
    // The payment test leaves out a sale that was concluded with a total of 0. In the sorting,
    // sale 120 with pending rows comes before a newer 125 without any.
    return leLinha(
        "SELECT V.* FROM VENDAS V WHERE V.TOTAL_VEN <= 0 AND V.COD_CAI + 0 = :CODCAI AND V.COD_EMP + 0 = :CODEMP "
        "AND V.CODIFICACAO_FISCAL = '2D' AND V.CANCELADA_VEN <> 1 "
        "AND NOT EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = V.COD_VEN) "
        "ORDER BY IIF(EXISTS (SELECT 1 FROM VENDAS_FORMAS_PENDENTES F WHERE F.COD_VENDA = V.COD_VEN), 0, 1), V.COD_VEN DESC ROWS 1",
        doCaixa());
}

// Name and document are cut to 40 and 18 characters. An empty authorized person is stored as null.
Linha consumidorDaVenda(const VendaAberta& venda) {
    const QString autorizada = venda.pessoaAutorizada();
    return {{"R04_NOME_CLIENTE", venda.sNomeClienteVenda.trimmed().left(40)},
        {"R04_CNPJ_CLIENTE", venda.sDocumentoClienteVenda.trimmed().left(18)}, {"COD_CLI", venda.iCodClienteVenda},
        {"PERC_DESCONTO_CLI", venda.cPercDescontoCliente}, {"COD_TPV", venda.iCodTipoVenda},
        {"DESC_PESSOA_AUTORIZADA", autorizada.isEmpty() ? Valor() : autorizada}};
}

void GravaConsumidorVenda(Transacao& t, const VendaAberta& venda) {
    t.altera("VENDAS", consumidorDaVenda(venda), {{"COD_VEN", venda.iCodVenda}});
}

void trazVendaParaHoje(Transacao& t, int venda) {
    const Linha chave{{"COD_VEN", venda}};
    // The old date is read before the update, since mudaDiaDosTitulos needs both dates to move the
    // instalments.
    const QDate antes = t.valor("SELECT DATA_VEN FROM VENDAS WHERE COD_VEN = :COD_VEN", chave).data(), dia = diaDaVenda();
    if (antes == dia) return;
    t.altera("VENDAS", {{"DATA_VEN", dia}, {"DATA_HORA_VEN", DataHoraECF()}}, chave);
    mudaDiaDosTitulos(t, venda, antes, dia);  // they were written before midnight
}

void AtualizaDadosVenda(Transacao& t, int venda, Currency total, Currency troco) {
    t.altera("VENDAS", {{"TOTAL_VEN", total}, {"TROCO_VEN", troco}}, {{"COD_VEN", venda}});
}

// WITH LOCK holds the row until the transaction ends, so no other station can change the sale
// between this check and the writes that follow.
QString recusaDaVendaAberta(Transacao& t, const VendaAberta& venda) {
    if (const QString outra = DM.outraNoCaixa(t); !outra.isEmpty()) return outra;
    const Linha gravada = t.linha(
        "SELECT V.CANCELADA_VEN, V.TOTAL_VEN, V.NFCE_PROTOCOLO, V.OFFLINE, "
        "(SELECT FIRST 1 1 FROM VENDAS_FORMAS_PENDENTES P WHERE P.COD_VENDA = V.COD_VEN) PENDENTE, "
        "(SELECT FIRST 1 1 FROM VENDAS_FORMAS_PAGAMENTO P WHERE P.COD_VENDA = V.COD_VEN) PAGA "
        "FROM VENDAS V WHERE V.COD_VEN = :V WITH LOCK",
        {{"V", venda.iCodVenda}});
    const bool encerrada = gravada["CANCELADA_VEN"].sim() || gravada["TOTAL_VEN"].moeda() > 0;
    // Pending rows count as paid too, so a close that was written down but not made final is
    // noticed.
    const bool paga = !gravada["PENDENTE"].nulo() || !gravada["PAGA"].nulo();
    const bool faturada = !gravada["NFCE_PROTOCOLO"].vazio() || gravada["OFFLINE"].sim();
    // Traces of a close or an invoice are accepted if this register has tried that step itself,
    // since they may be its own. Pending rows with bFimTentado set pass; without it they came from
    // elsewhere and the sale is refused. Each trace is judged by its own mark, and both have to
    // pass.
    if ((venda.bFimTentado || !(encerrada || paga)) && (venda.bEmissaoTentada || !faturada)) return {};
    return QString("A venda %1 já foi paga, faturada ou cancelada em outro computador.").arg(venda.iCodVenda);
}

void exigeVendaAberta(Transacao& t, const VendaAberta& venda) {
    const QString recusa = recusaDaVendaAberta(t, venda);
    exige(recusa.isEmpty(), recusa + "\nCancele a venda aqui (F10): isso só a tira desta tela.");
}

// Rows beyond the last item known in memory are deleted: with items up to 4, a row 5 goes. With no
// items the limit is 0, so every row with a positive ORDEM goes. The mark itself is not cleared
// here.
void descartaItemIncerto(Transacao& t, const VendaAberta& venda) {
    if (!venda.bItemIncerto) return;
    t.executa("DELETE FROM ITENS_VENDA WHERE COD_VEN = :VENDA AND ORDEM > :ULTIMA",
        {{"VENDA", venda.iCodVenda}, {"ULTIMA", venda.itens.empty() ? 0 : venda.itens.back().iOrdem}});
}

}  // namespace pos
