/*
 * Reads from the database what the receipt templates print: a sale or an account as one wide
 * record, and its items and payments as tables. Both records share the query head built by
 * cabecalho, which expects the aliases D and C from its caller, and both get a mark saying how the
 * consumer is identified. Sale items are then rounded and totalled line by line and, if the
 * terminal asks for it, merged; account items are returned as they are stored.
 */
#include "dados_do_comprovante.h"

#include "platform/base/texto.h"
#include "pos/core/dm_pdv.h"
#include "pos/core/total_dos_itens.h"

namespace pos {

namespace {

// For "EMP" and "RAZAO_EMP" this gives "EMP.RAZAO_EMP AS EMP_RAZAO_EMP, ". The trailing comma
// means that another column must follow in the SELECT.
QString comPrefixo(const QString& tabela, const QStringList& colunas) {
    QString lista;
    for (const QString& coluna : colunas) lista += QString("%1.%2 AS %1_%2, ").arg(tabela, coluna);
    return lista;
}

// A sale or an account, called D, with company, client, register and the table of the account C.
QString cabecalho(const QString& colunas, const QString& origem) {
    // colunas must be empty or end in a comma, and origem must define D and C. The text stops
    // after "AND ", so the caller has to append its own condition. C may have no row: then
    // MOSTRA_REST is 'N' and the table and conference texts are empty.
    return "SELECT D.*, " + colunas +
           comPrefixo("EMP", {"RAZAO_EMP", "END_EMP", "BAI_EMP", "CID_EMP", "CEP_EMP", "EST_EMP", "INSC_EMP", "TEL_EMP", "FAX_EMP",
                                 "NUMERO_EMP", "CAMINHO_FOTO_EMP", "FANTASIA_EMP", "CNPJ_EMP"}) +
           comPrefixo("CLI", {"FJ_CLI", "NOME_CLI", "ENDRES_CLI", "BAIRES_CLI", "CIDRES_CLI", "ESTRES_CLI", "CEPRES_CLI", "TELRES_CLI",
                                 "CNPJ_CLI", "DOC_CLI", "NUMRES_CLI"}) +
           "P.IMPRIMIR_NOME_OPERADOR, X.LINHA1, X.LINHA2, X.LINHA3, X.R01_NUMERO_SERIE, X.DESC_CAI, "
           "IIF(C.CODIGO IS NULL, 'N', 'S') AS MOSTRA_REST, "
           "IIF(C.CODIGO IS NULL, '', COALESCE(TRIM(P.REST_TIPO), '') || ': ' || COALESCE(M.DESCRICAO, C.CONTA)) AS TXT_MESA, "
           "TRIM(IIF(C.CODIGO IS NULL, '', IIF(C.COO > 0, 'COO CONFERÊNCIA:' || C.COO, 'SEM CONFERÊNCIA'))) AS TXT_CONFERENCIA FROM " +
           origem +
           " LEFT JOIN EMPRESA EMP ON EMP.COD_EMP = D.COD_EMP LEFT JOIN PARAMETROS P ON P.COD_EMP = D.COD_EMP "
           "LEFT JOIN CLIENTE CLI ON CLI.COD_CLI = D.COD_CLI LEFT JOIN CAIXA X ON X.COD_EMP = D.COD_EMP AND X.COD_CAI = D.COD_CAI "
           "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA WHERE D.COD_EMP = :CODEMP AND ";
}

// V: a document was given; N: nobody; C: a registered client. All zeros and all nines stand for "no document".
QString identificacao(const Valor& documento, const Valor& cliente) {
    // An empty document needs no test of its own: zero digits equal both counts, so it falls
    // through to the client. "999.999.999-99" does the same with eleven nines, while a mixed
    // number gives V whoever the client is.
    const QString digitos = soDigitos(documento.texto());
    if (digitos.count(u'0') != digitos.size() && digitos.count(u'9') != digitos.size()) return "V";
    return cliente.nulo() || cliente.inteiro() == DM.terminal.iCodClientePadrao ? "N" : "C";
}

// Goes after a FROM that calls the items I. The spaces at both ends keep it apart from the SQL
// around it, and the LEFT JOINs keep items without a product or unit.
constexpr char doProduto[] =
    " LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA ";

// Merges items that agree in the six columns below, summing quantity, discount and total.
// CANCELADO is one of them, so a cancelled line is not added to a sold one, and a different price
// also keeps lines apart.
Tabela agrupados(const Tabela& itens) {
    Tabela grupos(itens.colunas());
    for (const Linha& item : itens) {
        Linha igual;
        for (const char* coluna : {"COD_PRO", "VALOR", "CANCELADO", "VENDA_CANCELADA", "PRODUTO_PROMOCAO", "COD_VEND"})
            igual.poe(coluna, item[coluna]);
        // The merged row starts from the current item, takes in the sums of the earlier row and
        // replaces it at the end. With items A, B, A the result is B, A, and the columns that are
        // not summed come from the last A.
        Linha grupo = item;
        if (const int anterior = grupos.procura(igual); anterior >= 0) {
            for (const char* coluna : {"QUANT", "DESCONTO", "TOTAL"})
                grupo.poe(coluna, item[coluna].moeda() + grupos[anterior][coluna].moeda());
            grupos.remove(anterior);
        }
        grupos.acrescenta(grupo);
    }
    return grupos;
}

}  // namespace

Linha vendaParaImprimir(int venda) {
    Linha linha = leLinha(cabecalho("U.NOME_USU, V.NOME_VEND, ",
                              "VENDAS D LEFT JOIN CONTA_CLIENTE C ON C.CODIGO = D.COD_CONTA LEFT JOIN USUARIO U ON U.COD_USU = D.COD_USU "
                              "LEFT JOIN VENDEDOR V ON V.COD_VEND = D.COD_VEND") +
                              "D.COD_VEN = :VENDA",
        {{"VENDA", venda}});
    // A missing sale must go back as an empty line, before columns are added, because
    // ImprimirCupom recognises it by vazia().
    if (linha.vazia()) return linha;
    // Templates find this column by its exact name, and contaParaImprimir uses a different one for
    // the same mark. The document here is the one stored with the sale, not the client's own.
    linha.poe("CONSIMIDOR_IDENTIFICADO", identificacao(linha["R04_CNPJ_CLIENTE"], linha["COD_CLI"]));
    return linha.poe("TROCO", DM.BuscaTrocoVenda(venda));
}

// Cancelled items are included, since the receipt shows them as such; ImprimeFicha filters them
// out itself. The account item is found through the sale's account and ORDEM_CONTA, and gives the
// table it came from.
Tabela itensParaImprimir(int venda) {
    Tabela itens = leTabela(
        QString("SELECT I.*, P.CODIGO_BARRA_PRO AS PROD_CODIGO_BARRAS, P.DESC_CUPOM AS PROD_DESCRICAO, U.DESCRICAO AS PROD_UNIDADE, "
                "C.CONTA_ORIGEM, C.CODIGO, M.DESCRICAO AS MESA_ORIGEM FROM ITENS_VENDA I LEFT JOIN VENDAS V ON V.COD_VEN = I.COD_VEN") +
            doProduto +
            "LEFT JOIN ITENS_CONTA_CLIENTE C ON C.CODIGO = V.COD_CONTA AND C.ORDEM = I.ORDEM_CONTA "
            "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA_ORIGEM "
            "WHERE I.COD_VEN = :VENDA AND I.COD_EMP = :CODEMP ORDER BY I.ORDEM",
        {{"VENDA", venda}});
    // As the coupon charged them, line by line, so that the paper adds up.
    itens.calcula("DESCONTO", [](const Linha& item) { return item["DESCONTO"].moeda().arredonda(2); });
    // Runs after the discount has been rounded, so totalDoItem works with the discount in cents.
    itens.calcula("TOTAL", totalDoItem);
    // Merging comes last and therefore adds amounts that are already rounded. Order tickets read
    // the same table, so this setting merges their lines too.
    return DM.terminal.bAgruparItens ? agrupados(itens) : itens;
}

Tabela formasParaImprimir(int venda) {
    // The + 0 leaves the value alone but keeps the database from using a plain index on COD_FORMA
    // for the join. Forms of type TR are not listed, nor is a payment whose form no longer exists.
    return leTabela(
        "SELECT V.*, F.DESCRICAO, F.TIPO FROM VENDAS_FORMAS_PAGAMENTO V JOIN FORMAS_PAGAMENTO F ON F.CODIGO = V.COD_FORMA + 0 "
        "WHERE V.COD_VENDA = :VENDA AND F.TIPO <> 'TR' ORDER BY V.COD_FORMA",
        {{"VENDA", venda}});
}

Linha contaParaImprimir(int conta) {
    // The account is joined to itself because cabecalho needs a C. Here C is always found, so
    // MOSTRA_REST is 'S'.
    Linha linha = leLinha(
        cabecalho({}, "CONTA_CLIENTE D LEFT JOIN CONTA_CLIENTE C ON C.CODIGO = D.CODIGO") + "D.CODIGO = :CONTA", {{"CONTA", conta}});
    // An account is judged by the document of its registered client, under the alias that
    // comPrefixo gave it.
    return linha.vazia() ? linha : linha.poe("CONSUMIDOR_IDENTIFICADO", identificacao(linha["CLI_CNPJ_CLI"], linha["COD_CLI"]));
}

Tabela itensDaContaParaImprimir(int conta) {
    // No rounding, totalling or merging here, unlike the items of a sale. The table of origin is
    // on the item itself, so no detour through a sale is needed.
    return leTabela(QString("SELECT I.*, P.CODIGO_BARRA_PRO AS PROD_CODIGO_BARRAS, P.DESC_CUPOM || ' ' || U.DESCRICAO AS PROD_DESCRICAO, "
                            "U.DESCRICAO AS PROD_UNIDADE, M.DESCRICAO AS MESA_ORIGEM FROM ITENS_CONTA_CLIENTE I") +
                        doProduto +
                        "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = I.COD_EMP AND M.COD = I.CONTA_ORIGEM "
                        "WHERE I.CODIGO = :CONTA AND I.COD_EMP = :CODEMP ORDER BY I.ORDEM",
        {{"CONTA", conta}});
}

}  // namespace pos
