/*
 * Writes a small fiscal month into a test database, through the same tables and stored procedures
 * that hold real documents. The purchase and the notes each get their items and a matching book
 * record in the caller's transaction, while a sale and a map each open and commit their own. That
 * is why grava commits its documents before it makes the first sale. The amounts are tied together
 * across functions and are compared literally by tests, so a change to one price, quantity or
 * discount has to be followed through the others.
 */
#include "mes_fiscal.h"

#include "core/tax/book-record/registro_do_livro.h"
#include "fiscal/nfe-model/access_key.h"

namespace mesFiscal {

namespace {

// Total and base are separate because a discount or freight can part them. The tax comes from the
// base: 1025,00 at 7 % gives 71,75.
Linha linhaDoLivro(int cfop, Currency valor, Currency base, int aliquota) {
    return {{"CFOP", cfop}, {"VALOR_TOTAL", valor}, {"BASE_CALCULO", base}, {"ALIQUOTA", aliquota}, {"VALOR_ICMS", base * aliquota / 100}};
}

void gravaCompra(Transacao& t) {
    // The day of entry, which the book uses; the purchase was issued the day before, on the 2nd.
    const QDate dia(2026, 11, 3);
    const Valor codigo =
        t.linha(
             "EXECUTE PROCEDURE SP_INSERT_ENTRADAS(2, :EMISSAO, :DIA, 1, 1161, 0, 0, 0, 0, 'V', '4711', '1', 0, 0, 'N', 'N', "
             "'01', 1161, 'N', 1)",
             {{"EMISSAO", dia.addDays(-1)}, {"DIA", dia}})
            .em(0);
    Tabela livro;
    const auto item = [&](int produto, int quantidade, Currency unitario, int grupo, int aliquota) {
        const Currency valor = quantidade * unitario;
        // The book line is added first, so the size of the table is the item's order, starting at
        // 1.
        livro.acrescenta(linhaDoLivro(1102, valor, valor, aliquota));
        t.insere("ITENS_ENTRADA", {{"COD_ENT", codigo}, {"ORDEM", livro.tamanho()}, {"COD_EMP", empresa}, {"COD_PRO", produto},
                                      {"CODIGO_LOCAL_ESTOQUE", 1}, {"QTD_PRO", quantidade}, {"QTDUND_ENT", 0}, {"VALOR_UNIT_PRO", unitario},
                                      {"CUSTO", unitario}, {"VALOR_TOTAL", valor}, {"COD_CFOP", 1102}, {"COD_GRP", grupo}, {"CST", "000"},
                                      {"BASE_CALCULO", valor}, {"PERC_ICMS", aliquota}, {"VALOR_ICMS", valor * aliquota / 100}});
    };
    // 50 x 20,50 = 1025,00 and 20 x 6,80 = 136,00 make the 1161 that stands twice in the procedure
    // call and once in the book record. Change an item and all three must follow.
    item(1, 50, 20.50_c, 20, 7);
    item(12, 20, 6.80_c, 23, 17);
    // Comes after both items, since the book record takes the lines they have collected.
    gravaNoLivro(t, Livro::Entradas,
        t.linha("SELECT COD_FOR, CNPJ_FOR CNPJ, INSC_FOR INSCRICAO, EST_FOR UF FROM FORNECEDOR WHERE COD_FOR = 1")
            .junta({{"CODIGO_EMPRESA", empresa}, {"DATA", dia}, {"CODIFICACAO_FISCAL", "01"}, {"SERIE_NOTA", "1"}, {"NUMERO_NOTA", 4711},
                {"VALOR_TOTAL", 1161}, {"EMITENTE", "T"}, {"CODIGO_ENTRADA", codigo}, {"CIF_FOB", 0}}),
        livro);
}

// The day is one of November 2026; discount and freight are whole amounts for the note, not per
// unit.
struct Nota {
    int numero, dia, cliente, produto, quantidade, desconto = 0, frete = 0;
};

// Of one item taxed at 17 %. As the issuer has it, the discount reduces no base.
void gravaNota(Transacao& t, const Nota& nota, const Linha& situacao = {}) {
    const QDate dia(2026, 11, nota.dia);
    const Linha cliente{{"CLIENTE", nota.cliente}, {"DIA", dia}};
    // The procedure is not given nota.numero, which goes into the book record, the key and the
    // protocol. The code it returns ties the item, the book record and the final update to one
    // note.
    const Valor codigo = t.valor(
        "SELECT CODIGO FROM SP_INSERT_NOTA_FISCAL(2, :CLIENTE, :DIA, :DIA, NULL, 1, 0, '1', NULL, 'C', 1, '1', '55', 1, 'VOLUMES', NULL, "
        "NULL, 0, 0, 0, NULL)",
        cliente);
    const Currency unitario = t.valor("SELECT VALOR_PRO FROM PRODUTO WHERE COD_PRO = :P", {{"P", nota.produto}}).moeda();
    // Note 1 has 100 units at 10,00: gross 1000,00, total 1000 - 50 + 20 = 970,00, tax 170,00. The
    // tax and both contributions are taken from the gross.
    const Currency bruto = nota.quantidade * unitario, total = bruto - nota.desconto + nota.frete, icms = bruto * 17 / 100;
    const Linha contribuicoes{{"VALOR_PIS", bruto * 0.65_c / 100}, {"VALOR_COFINS", bruto * 3 / 100}};
    t.insere(
        "ITENS_NOTA_FISCAL", Linha{{"COD_NF", codigo}, {"ORDEM", 1}, {"COD_EMP", empresa}, {"COD_PRO", nota.produto}, {"UNIDADE", "UN"},
                                 {"QUANT", nota.quantidade}, {"UNIT", unitario}, {"DESCONTO", nota.desconto}, {"FRETE", nota.frete},
                                 {"VALOR_TOTAL", bruto}, {"COD_CFO", 5102}, {"COD_GRP", 23}, {"CST", "000"}, {"CSOSN", "102"}, {"ALIQ", 17},
                                 {"BASE_CALCULO", bruto}, {"VALOR_ICMS", icms}, {"CST_IPI", "53"}, {"CST_PIS", "01"}, {"BC_PIS", bruto},
                                 {"ALIQ_PIS", 0.65_c}, {"CST_COFINS", "01"}, {"BC_COFINS", bruto}, {"ALIQ_COFINS", 3}}
                                 .junta(contribuicoes));
    // The book line carries the total of 970,00 next to the base of 1000,00. Cancelled and voided
    // notes pass through here as well and get the same kind of record.
    gravaNoLivro(t, Livro::Saidas,
        t.linha("SELECT CNPJ_CLI CNPJ, INSC_ESTADUAL INSCRICAO, ESTRES_CLI UF FROM CLIENTE WHERE COD_CLI = :CLIENTE", cliente)
            .junta({{"CODIGO_EMPRESA", empresa}, {"DATA", dia}, {"CODIFICACAO_FISCAL", "55"}, {"SERIE_NOTA", "1"},
                {"NUMERO_NOTA", nota.numero}, {"VALOR_TOTAL", total}, {"CODIGO_SAIDA", codigo}}),
        {linhaDoLivro(5102, total, bruto, 17)});
    const QString acesso = chave(55, nota.numero);
    // The state columns are added last, so a cancelled or voided note still counts as transmitted
    // and has its key and protocol.
    t.altera("NOTA_FISCAL",
        Linha{{"VALOR_TOTAL_PROD_NF", bruto}, {"DESCONTO_NF", nota.desconto}, {"VALOR_FRETE_NF", nota.frete}, {"VALOR_TOTAL_NF", total},
            {"BASE_CALCULO_ICMS_NF", bruto}, {"VALOR_ICMS_NF", icms}, {"CHAVE_ACESSO_NFE", acesso}, {"CHAVE2", QString("NFe" + acesso)},
            {"PROTOCOLO_NFE", QString("33226000000000%1").arg(nota.numero)}, {"STATUS_TRANSMITIDA", "S"}}
            .junta(contribuicoes)
            .junta(situacao),
        {{"COD_NF", codigo}});
}

}  // namespace

// An access key has 44 digits, and right(44) drops whatever may precede them. It contains the year
// and month but no day, so the first of the month serves for all documents here. The other parts
// are fixed, so a test can work out the key of a document again from model and number.
QString chave(int modelo, int numero) { return GerarChaveAcesso(32, inicio, "11444777000161", 1, numero, 1, 48151623, modelo).right(44); }

Linha daNFCe(int numero) {
    return {{"NFCE_SERIE", 1}, {"NFCE_NUM", numero}, {"CHAVE_NFCE", chave(65, numero)},
        {"NFCE_PROTOCOLO", QString("33226000000100%1").arg(numero)}};
}

int vende(BancoDeTeste& banco, const Linha& colunas, const std::vector<Item>& itens) {
    Transacao t(banco.banco);
    // The time is joined to the day that was asked for, so a sale moved to another date stays
    // consistent in its three date columns.
    const Valor dia = colunas.ou("DATA_VEN", diaDasVendas), momento = Valor::deDataEHora(dia.data(), QTime(10, 30));
    const Linha venda =
        t.insere("VENDAS", Linha{{"COD_EMP", empresa}, {"COD_CAI", 1}, {"COD_CLI", 1}, {"COD_TPV", 1}, {"COD_USU", 1}, {"COD_VEND", 1},
                               {"CODIFICACAO_FISCAL", "2D"}, {"DATA_VEN", dia}, {"DATA_HORA_VEN", momento}, {"DATA_HORA_INS", momento}}
                               .junta(colunas));
    // Fee and discount belong to the whole sale, so they enter once, before the items. Coupon 106
    // of the tests starts at 4,00 and adds 10,00 and 30,00, making 44,00.
    Currency total = colunas.ou("TAXA_ENTREGA").moeda() - colunas.ou("DESCONTO_VEN").moeda();
    for (int ordem = 0; const Item& item : itens) {
        const Currency preco = t.valor("SELECT VALOR_PRO FROM PRODUTO WHERE COD_PRO = :P", {{"P", item.produto}}).moeda();
        // Company and cancellation come from the sale's columns, so the items follow their sale. A
        // cancelled item also uses up an order number, though it adds nothing to the total.
        t.procedimento("SP_GRAVA_ITEM_VENDA", {venda["COD_VEN"], item.produto, ++ordem, item.desconto, colunas.ou("COD_EMP", empresa),
                                                  item.quantidade, preco, "N", 1, int(item.cancelado), colunas.ou("CANCELADA_VEN", 0)});
        if (!item.cancelado) total += (item.quantidade * preco).arredonda(2) - item.desconto;
    }
    // The total is known only after the items have been priced, hence an update of the row
    // inserted above.
    t.altera("VENDAS", {{"TOTAL_VEN", total}}, venda);
    t.confirma();
    return venda["COD_VEN"].inteiro();
}

void grava(BancoDeTeste& banco) {
    Transacao t(banco.banco);
    t.altera("PARAMETROS", {{"GERAR_SINTEGRA", "S"}}, {{"COD_EMP", empresa}});
    t.altera("CAIXA", {{"R01_NUMERO_SERIE", "SM0926000000001234"}, {"R01_MODELO_ECF", "SIMULADA"}, {"R01_NUMERO_USUARIO", 7}},
        {{"COD_EMP", empresa}, {"COD_CAI", 1}});
    t.insere("EFD_PISCOFINS", {{"COD_EMP", empresa}, {"REGIME_APURACAO", 1}});
    t.altera("PRODUTO", {{"CST_PIS", "01"}, {"ALIQUOTA_PIS", 0.65_c}, {"CST_COFINS", "01"}, {"ALIQUOTA_COFINS", 3}}, {{"COD_PRO", 12}});
    gravaCompra(t);
    gravaNota(t, {.numero = 1, .dia = 5, .cliente = 5, .produto = 12, .quantidade = 100, .desconto = 50, .frete = 20}, {{"PAF_ECF", "S"}});
    gravaNota(t, {.numero = 2, .dia = 6, .cliente = 10, .produto = 11, .quantidade = 7}, {{"STATUS_CANCELADO", "S"}});
    gravaNota(t, {.numero = 3, .dia = 6, .cliente = 10, .produto = 9, .quantidade = 5}, {{"STATUS_INUTILIZADO", "S"}});
    // Each sale below opens its own transaction, so this one has to be finished first.
    t.confirma();

    // 20,00 + 19,00 + 12,90 less 3,00 gives 48,90; the cancelled line of product 4 is left out.
    vende(banco, daNFCe(1).junta({{"COD_CLI", 2}, {"DESCONTO_VEN", 3}}),
        {{12, 2}, {21, 2}, {.produto = 4, .quantidade = 1, .cancelado = true}, {27, 1}});
    vende(banco, daNFCe(2).junta({{"CANCELADA_VEN", 1}, {"NFCE_CANCELADA", "S"}}), {{5, 1}});
    // These two coupons come to 30 - 3 = 27,00 and 19,00, the amounts that gravaMapa enters for
    // its groups.
    vende(banco, {{"CUPOM_FISCAL_VEN", 101}, {"DESCONTO_VEN", 3}}, {{12, 3}});
    vende(banco, {{"CUPOM_FISCAL_VEN", 102}}, {{21, 2}});
}

int gravaMapa(BancoDeTeste& banco) {
    Transacao t(banco.banco);
    // The gross of 49 is before the discount of 3,00 on coupon 101, and equals the advance of the
    // grand total from 8000 to 8049. The group totals below are net: 27 + 19 = 46.
    const Linha mapa = t.insere("MAPA_RESUMO",
        {{"COD_EMP", empresa}, {"CHECKOUT", 1}, {"DATA", diaDasVendas}, {"COO_INICIAL", 101}, {"COO_FINAL", 103}, {"CONT_REDUCAO", 58},
            {"CONTADOR_REINICIO_OPERACAO", 2}, {"CONT_CANCEL", 0}, {"GT_INICIAL", 8000}, {"GT_FINAL", 8049}, {"VENDA_BRUTA", 49}});
    for (Linha total :
        {Linha{{"COD_GRP", 23}, {"INDICE_R03", "01T1700"}, {"VALOR", 27}}, {{"COD_GRP", 1}, {"INDICE_R03", "F1"}, {"VALOR", 19}}})
        t.insere("ITENS_MAPA_RESUMO", total.junta(mapa).poe("COD_EMP", empresa));
    t.confirma();
    return mapa["CODIGO"].inteiro();
}

}  // namespace mesFiscal
