/*
 * Produces the records of a Sintegra file for one company and period and hands them one by one to
 * the output it was given. Most come from the tax books by SQL whose column names are already
 * those of the record's fields; the others are built from the company, the inventory and the
 * products. Along the way `codigo` settles the code under which a product is declared, and the
 * product records list just the codes it gave, so they must come last. The back office writes each
 * record to the file as it comes, while the point of sale gathers them in lists and writes the
 * file at the end.
 */
#include "sintegra.h"

#include "core/tax/book-record/mercadorias_da_compra.h"
#include "core/tax/book-record/registro_do_livro.h"
#include "fiscal/sintegra/fisc_sintegra.h"
#include "platform/base/lista_threads.h"
#include "platform/base/texto.h"

namespace livros {

namespace {

// The columns of the books' queries are named as the records' fields.
const QString doPeriodo = " R.DATA BETWEEN :DATAINI AND :DATAFIN ";
const QString modelosDeSaida = " R.CODIFICACAO_FISCAL IN ('01', '06', '21', '22', '55') ";
// Besides the models, this drops purchases that repeat a note of our own, which would otherwise be
// declared twice.
const QString notasDeEntrada =
    " R.CODIFICACAO_FISCAL IN ('01', '04', '06', '21', '22', '55') "
    "AND NOT EXISTS (SELECT 1 FROM ENTRADAS_JA_DECLARADAS D WHERE D.COD_ENT = R.CODIGO_ENTRADA) ";
const QString documento = "R.CNPJ CPFCNPJ, R.CODIFICACAO_FISCAL MODELO, R.SERIE_NOTA SERIE, R.NUMERO_NOTA NUMERO";
// Gives eight columns, with the date as the sixth. sqlDasNotas groups and orders by position, so a
// column added here shifts its numbers. `documento` has to be defined above, since it is used
// while this is initialised.
const QString cabecalho =
    documento + ", COALESCE(NULLIF(TRIM(R.INSCRICAO), ''), 'ISENTO') INSCRICAO, R.DATA DATADOCUMENTO, R.UF, R.SITUACAO";

QString notaDoLivro(const QString& livro) { return livro == "ENTRADAS" ? "R.CODIGO_NOTA_FISCAL" : "R.CODIGO_SAIDA"; }

// Ends with the condition on the period, so a caller goes on with "AND" or a GROUP BY. A book line
// whose note has no situation passes; one whose note is known and not declared does not. CFOP is a
// left join, so a line with an unknown CFOP is kept.
QString linhasDoLivro(const QString& livro) {
    return QString(
               " FROM REGISTRO_LIVRO_%1 R JOIN ITENS_REGISTRO_LIVRO_%1 I ON I.CODIGO = R.CODIGO + 0 LEFT JOIN CFOP C ON C.COD_CFO = I.CFOP "
               "WHERE I.CODIGO_EMPRESA = :CODEMP "
               "AND NOT EXISTS (SELECT 1 FROM SITUACAO_DAS_NOTAS S WHERE S.COD_NF = %2 AND NOT S.DECLARADA) AND")
               .arg(livro, notaDoLivro(livro)) +
           doPeriodo;
}

// One row for each note, CFOP and rate. `conta` is 0 where the amounts were declared by a coupon.
QString sqlDasNotas(const QString& livro, const QString& modelos, const QString& conta) {
    // Positions 1 to 11 are the eight of `cabecalho`, the issuer, the CFOP and the rate. The rate
    // is multiplied by `conta` too, so lines declared by a coupon fall together in one row of
    // zeros for their CFOP instead of one for each rate.
    return "SELECT " + cabecalho +
           QString(
               ", R.EMITENTE EMISSORDOCUMENTO, I.CFOP, I.ALIQUOTA * %1 ALIQUOTA, SUM(I.VALOR_TOTAL * %1) VALORCONTABIL, "
               "SUM(I.BASE_CALCULO * %1) BASEDECALCULO, SUM(I.VALOR_ICMS * %1) ICMS, SUM(I.ISENTA_NAO_TRIBUTADA * %1) ISENTAS, "
               "SUM(I.OUTRAS * %1) OUTRAS")
               .arg(conta) +
           linhasDoLivro(livro) + "AND" + modelos + "GROUP BY 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11 ORDER BY 6, MIN(R.CODIGO), MIN(I.ORDEM)";
}

// The items come from the note itself, not from the book, which serves to choose the notes:
// declared and with situation 'N'. VALOR is still the unit price here, and itemDeNota must turn it
// into the amount. The text ends in a condition, so a caller may add another with "AND".
QString sqlDosItensDeNota(const QString& livro) {
    return "SELECT " + documento +
           QString(
               ", I.COD_CFO CFOP, I.CST, I.ORDEM NUMEROITEM, I.COD_PRO CODIGO, I.QUANT QUANTIDADE, I.UNIT VALOR, I.VALOR_IPI VALORIPI, "
               "I.BASE_CALCULO BASEDECALCULO, I.ALIQ ALIQUOTA FROM REGISTRO_LIVRO_%1 R JOIN ITENS_NOTA_FISCAL I ON I.COD_NF = %2 "
               "JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = I.COD_NF AND S.DECLARADA JOIN CFOP C ON C.COD_CFO = I.COD_CFO WHERE I.COD_EMP = "
               ":CODEMP AND R.SITUACAO = 'N' AND")
               .arg(livro, notaDoLivro(livro)) +
           doPeriodo + "AND" + modelosDeSaida;
}

// The query gives the unit price in the place of the amount.
Linha itemDeNota(Linha item) { return item.poe("VALOR", item["QUANTIDADE"].decimal() * item["VALOR"].decimal()); }

// Gives a purchase's item the same field names as the query of the notes' items, so that
// itensDasNotas can sort and write both alike. Goods and IPI depend on whether the purchase is an
// import.
Linha itemDeCompra(const Linha& item) {
    return {{"CPFCNPJ", item["CPFCNPJ"]}, {"Modelo", item["MODELO"]}, {"Serie", item["SERIE"]}, {"Numero", item["NUMERO"]},
        {"CFOP", item["COD_CFOP"]}, {"CST", item["CST"]}, {"NumeroItem", item["ORDEM"]}, {"Codigo", item["COD_PRO"]},
        {"Quantidade", item["QTD_PRO"]}, {"Valor", mercadoriasDoItem(item, importada(item))},
        {"ValorDescontoDespesa", item["VALOR_DESCONTO"]}, {"BasedeCalculo", item["BASE_CALCULO"]},
        {"ValorIpi", ipiDoItem(item, importada(item))}, {"Aliquota", item["PERC_ICMS"]}};
}

// The validator sees the last six digits of a number.
auto ordemDoItem(const Linha& item) {
    // Sorts by taxpayer, series, number and item. The series is padded so that "1" compares as "1
    // ", and 1234567 counts as 234567.
    return std::tuple(soDigitos(item["CPFCNPJ"].texto()).toLongLong(), item["SERIE"].texto().leftJustified(3),
        item["NUMERO"].inteiro() % 1'000'000, item["NUMEROITEM"].inteiro());
}

}  // namespace

// `noPdv_` decides later whether barcodes serve as codes, whether the books' entries are read and
// where record 61 comes from.
Sintegra::Sintegra(Transacao& t, const PedidoDeSintegra& pedido, Programa programa, Saida saida)
    : pedido_(pedido), noPdv_(programa == Pdv), saida_(std::move(saida)), movimento_(t, pedido.empresa, pedido.inicio, pedido.fim) {}

void Sintegra::gera() {
    // This only warns: the file is still generated.
    if (pedido_.inicio > QDate::currentDate()) relata(RelatoDoSintegra::Aviso, periodoPorComecar);
    informante();
    if (quer("50")) notas();
    if (quer("54")) itensDasNotas();
    mapas();
    // At the point of sale record 61 is made from the sales themselves, in the back office from
    // the book.
    if (quer("61")) noPdv_ ? notasAoConsumidorDasVendas() : notasAoConsumidorDoLivro();
    if (quer("61R")) produtosAoConsumidor();
    if (quer("70")) fretes();
    if (quer("74")) inventario();
    if (quer("75")) produtos();
}

// A null `passo` reports no progress. An empty one is not null, so informante still shows
// "Reg.:10" and "Reg.:11".
void Sintegra::escreve(const QString& tipo, const Linha& registro, const QString& passo) {
    if (!passo.isNull()) pedido_.relata(RelatoDoSintegra::Passo, ("Reg.:" + tipo + "  " + passo).trimmed());
    saida_(tipo, registro);
}

// A text is told once, whatever its type, so a warning met in many records does not repeat.
void Sintegra::relata(RelatoDoSintegra tipo, const QString& texto) {
    if (relatados_.contains(texto)) return;
    relatados_ << texto;
    pedido_.relata(tipo, texto);
}

// The first choice holds for the whole file, since the records of items, stock and products must
// agree on it. `codigos_` goes from product to code and `produtos_` from code to product; both are
// filled together.
QString Sintegra::codigo(int produto) {
    if (codigos_.contains(produto)) return codigos_[produto];
    QString escolhido = noPdv_ ? movimento_.produto(produto)["CODIGO_BARRA_PRO"].texto() : QString();
    // A barcode is dropped when it is blank, longer than 14 characters or already taken, and the
    // product's number is used. If product 7 finds "7" taken by another's barcode, it becomes
    // "07", then "007", until the code is free.
    if (escolhido.isEmpty() || escolhido.size() > 14 || produtos_.contains(escolhido)) escolhido = QString::number(produto);
    while (produtos_.contains(escolhido)) escolhido.prepend(u'0');  // another product has this short code as its barcode
    produtos_[escolhido] = produto;
    return codigos_[produto] = escolhido;
}

void Sintegra::informante() {
    const Linha& e = movimento_.empresa;
    escreve("10",
        {{"CNPJ", e["CNPJ_EMP"]}, {"Inscricao", e["INSC_EMP"]}, {"RazaoSocial", e["RAZAO_EMP"]}, {"Cidade", e["CID_EMP"]},
            {"Estado", e["EST_EMP"]}, {"Telefone", e["FAX_EMP"]}, {"DataInicial", pedido_.inicio}, {"DataFinal", pedido_.fim},
            {"CodigoConvenio", "3"}, {"NaturezaInformacoes", pedido_.natureza}, {"FinalidadeArquivo", pedido_.finalidade}},
        "");
    // Just the digits of the house number, five at most: "1234-A" becomes "1234", and "S/N"
    // becomes blank.
    escreve("11",
        {{"Endereco", e["END_EMP"]}, {"Numero", soDigitos(e["NUMERO_EMP"].texto()).left(5)}, {"Bairro", e["BAI_EMP"]},
            {"Cep", e["CEP_EMP"]}, {"Responsavel", e["RESP_EMP"]}, {"Telefone", e["TEL_EMP"]}},
        "");
}

void Sintegra::notas() {
    if (!noPdv_)
        for (const QString& aviso : avisoDosLivros(movimento_.t, movimento_.periodo)) relata(RelatoDoSintegra::Observacao, aviso);
    // Pending notes are not declared, so the user is told which ones the file lacks.
    for (const Linha& nota : consulta("SELECT N.NUMERO_NOTA_NF, N.SERIE_NOTA FROM NOTA_FISCAL N "
                                      "JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF AND S.SITUACAO = 'PENDENTE' "
                                      "WHERE N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN AND N.COD_EMP + 0 = :CODEMP ORDER BY 1"))
        relata(RelatoDoSintegra::Observacao, QString("Nota fiscal %1, série %2, ficou fora do arquivo: não foi transmitida.")
                                                 .arg(nota["NUMERO_NOTA_NF"].texto(), nota["SERIE_NOTA"].texto().trimmed()));
    // The point of sale starts from an empty table and declares only the notes of the outgoing
    // book.
    Tabela linhas = noPdv_ ? Tabela() : consulta(sqlDasNotas("ENTRADAS", notasDeEntrada, "1"));
    // The amounts are zeroed where the CFOP is marked as registered by the ECF. A null mark, as
    // for a CFOP that is not in the table, makes the comparison null and IIF gives 1, so the
    // amounts count in full.
    for (const Linha& saida : consulta(sqlDasNotas("SAIDAS", modelosDeSaida, "IIF(C.REGISTRADO_ECF <> 'N', 0, 1)")))
        linhas.acrescenta(saida);
    // Each query is in date order, but the outgoing notes were put after the entries: this merges
    // them by date.
    if (!linhas.vazia()) linhas.ordena({"DATADOCUMENTO"});
    for (const Linha& linha : linhas) escreve("50", linha);
}

void Sintegra::itensDasNotas() {
    // A multimap, because items with equal keys must all be kept.
    std::multimap<decltype(ordemDoItem({})), Linha> itens;
    // The key is taken after the conversion, when both kinds of item have the same field names.
    const auto junta = [&](const QString& sql, auto registroDe) {
        for (const Linha& linha : consulta(sql)) {
            const Linha item = registroDe(linha);
            itens.emplace(ordemDoItem(item), item);
        }
    };
    if (!noPdv_) {
        junta("SELECT " + documento +
                  ", E.CHAVE_NFE, I.* FROM REGISTRO_LIVRO_ENTRADAS R JOIN ENTRADAS E ON E.COD_ENT = R.CODIGO_ENTRADA "
                  "JOIN ITENS_ENTRADA I ON I.COD_ENT = E.COD_ENT WHERE I.COD_EMP = :CODEMP AND" +
                  doPeriodo + "AND" + notasDeEntrada,
            itemDeCompra);
        // Notes of our own can also lie in the book of entries; their items are in
        // ITENS_NOTA_FISCAL, not in ITENS_ENTRADA.
        junta(sqlDosItensDeNota("ENTRADAS"), itemDeNota);
    }
    // Items already declared by a coupon are left out altogether, while record 50 keeps their note
    // with zeros.
    junta(sqlDosItensDeNota("SAIDAS") + "AND C.REGISTRADO_ECF = 'N'", itemDeNota);
    // The product's number gives way to its declared code only here, so codes are handed out in
    // the order of the file.
    for (auto& [ordem, item] : itens) escreve("54", item.poe("Codigo", codigo(item["CODIGO"].inteiro())));
}

// A note without a final number is a range of one: 120 goes from 120 to 120.
void Sintegra::notasAoConsumidorDoLivro() {
    for (const Linha& linha :
        consulta("SELECT R.DATA EMISSAO, R.CODIFICACAO_FISCAL MODELO, R.SERIE_NOTA SERIE, R.NUMERO_NOTA NUMORDEMINICIAL, "
                 "COALESCE(R.NUMERO_NOTA_FINAL, R.NUMERO_NOTA) NUMORDEMFINAL, I.VALOR_TOTAL VALOR, I.BASE_CALCULO BASEDECALCULO, "
                 "I.VALOR_ICMS VALORICMS, I.ISENTA_NAO_TRIBUTADA ISENTAS, I.OUTRAS, I.ALIQUOTA" +
                 linhasDoLivro("SAIDAS") + "AND R.CODIFICACAO_FISCAL = '02' ORDER BY R.DATA, R.CODIGO, I.ORDEM"))
        escreve("61", linha);
}

// Freight documents by their models, one record for each line of the book. A CIF_FOB other than 1
// or 2, null included, is declared as 0.
void Sintegra::fretes() {
    for (const Linha& linha :
        consulta("SELECT " + cabecalho +
                 ", R.SUB_SERIE SUBSERIE, I.CFOP, I.VALOR_TOTAL VALORCONTABIL, I.BASE_CALCULO BASEDECALCULO, I.VALOR_ICMS ICMS, "
                 "I.ISENTA_NAO_TRIBUTADA ISENTAS, I.OUTRAS, IIF(R.CIF_FOB IN (1, 2), R.CIF_FOB, 0) CIFFOBOUTROS" +
                 linhasDoLivro("ENTRADAS") +
                 "AND R.CODIFICACAO_FISCAL IN ('07', '08', '09', '10', '11', '26') ORDER BY R.DATA, R.CODIGO, I.ORDEM"))
        escreve("70", linha);
}

void Sintegra::inventario() {
    // The concatenation turns the code into text for sorting, so 10 comes before 9.
    const Tabela itens = movimento_.t.consulta(
        "SELECT COD_PRO, QUANT, CUSTO FROM ITENS_INVENTARIO_ESTOQUE WHERE COD_INVENTARIO = :CODIGO ORDER BY COD_PRO || ''",
        {{"CODIGO", pedido_.inventario}});
    movimento_.antecipaProdutos(itens);
    for (const Linha& item : itens) {
        const QString produto = "Produto: " + item["COD_PRO"].texto();
        // The record has no sign: it would declare the shortage as stock.
        if (item["QUANT"].moeda() < 0) {
            // Skipped before codigo is called, so this product gets no product record unless
            // another record uses it. A quantity of zero is still declared.
            relata(RelatoDoSintegra::Observacao, produto + "  com estoque negativo, fora do inventário");
            continue;
        }
        // The stock is dated at the end of the period, and its value is cost times quantity: 4 at
        // 2.50 give 10.00.
        escreve("74",
            {{"Data", pedido_.fim}, {"Codigo", codigo(item["COD_PRO"].inteiro())}, {"Quantidade", item["QUANT"]},
                {"ValorProduto", item["CUSTO"].moeda() * item["QUANT"].moeda()}, {"CodigoPosse", "1"}},
            produto);
    }
}

// The key is the declared code and the value is the product's number, with which its description,
// unit and rate are read.
void Sintegra::produtos() {
    for (const auto& [codigo, produto] : produtos_) {
        const Linha& p = movimento_.produto(produto);
        escreve("75",
            {{"DataInicial", pedido_.inicio}, {"DataFinal", pedido_.fim}, {"Codigo", codigo}, {"NCM", soDigitos(p["COD_NCM"].texto())},
                {"Descricao", p["NOME_PRO"]}, {"Unidade", p["UNIDADE"]}, {"AliquotaICMS", p["ALIQUOTA_GRP"]}},
            "Produto: " + codigo);
    }
}

void geraSintegra(Banco& banco, const PedidoDeSintegra& pedido) {
    // Checked before each record and again before the file is closed: the exception leaves gera at
    // once, and arquivo.fecha is not reached.
    const auto podeSeguir = [] {
        if (terminoPedido()) throw Erro("A geração do Sintegra foi interrompida.");
    };
    // One snapshot for the whole generation, so that records read at different moments agree with
    // each other.
    Transacao t(banco, Transacao::Instantaneo);
    sintegra::Arquivo arquivo(pedido.arquivo);
    Sintegra(t, pedido, Sintegra::Retaguarda, [&](const QString& tipo, const Linha& registro) {
        podeSeguir();
        arquivo.escreve(tipo, registro);
    }).gera();
    podeSeguir();
    arquivo.fecha(sintegra::Arquivo::UmRegistro90);
}

QStringList geraSintegraDoPdv(Banco& banco, int empresa, QDate inicio, QDate fim, const QString& arquivo) {
    QStringList observacoes;
    // The types are fixed here, without freight or inventory. Progress and observations are
    // dropped: the caller gets just the warnings.
    const PedidoDeSintegra pedido{empresa, inicio, fim, arquivo, {"50", "54", "60M", "60A", "60D", "60I", "60R", "61", "61R", "75"},
        [&](RelatoDoSintegra tipo, const QString& texto) {
            if (tipo == RelatoDoSintegra::Aviso) observacoes << texto;
        }};
    TFiscSintegra listas;
    listas.FileName = arquivo;
    Transacao t(banco, Transacao::Instantaneo);
    Sintegra(t, pedido, Sintegra::Pdv, [&](const QString& tipo, const Linha& registro) {
        // Records 10 and 11 occur once and have their own places; the others are added to the list
        // of their type.
        if (tipo == u"10")
            listas.Registro10 = registro;
        else if (tipo == u"11")
            listas.Registro11 = registro;
        else
            listas.Add(tipo, registro);
    }).gera();
    // Must follow gera, when the lists are complete.
    listas.GeraArquivo();
    return observacoes;
}

}  // namespace livros
