#include "registro_do_livro.h"

#include "platform/base/lista_abreviada.h"

namespace {

Linha gravaCabecalho(Transacao& t, Livro livro, const Linha& c) {
    const auto texto = [&](const char* coluna) { return QString("").append(c.ou(coluna).texto().trimmed()); };
    const auto seHouver = [&](const char* coluna) { return c.ou(coluna).vazio() ? Valor() : Valor(texto(coluna)); };
    const Valor data = c["DATA"], numero = c["NUMERO_NOTA"], total = c["VALOR_TOTAL"], empresa = c["CODIGO_EMPRESA"];
    const Valor modelo = texto("CODIFICACAO_FISCAL"), serie = seHouver("SERIE_NOTA");
    const Valor emitente = c.ou("EMITENTE", "P"), situacao = c.ou("SITUACAO", "N");
    if (livro == Livro::Entradas)
        return t.procedimento("SP_INSERT_REG_ENTRADAS",
            {data, c.ou("COD_FOR"), texto("CNPJ"), modelo, serie, numero, emitente, total, situacao, empresa, c.ou("CODIGO_ENTRADA"),
                texto("UF"), texto("INSCRICAO"), seHouver("SUB_SERIE"), c.ou("CIF_FOB"), c.ou("CODIGO_NOTA_FISCAL")});
    return t.procedimento(
        "SP_INSERT_REG_SAIDAS", {data, texto("CNPJ"), modelo, serie, numero, emitente, total, situacao, empresa, c.ou("CODIGO_SAIDA"),
                                    texto("UF"), texto("INSCRICAO"), c.ou("NUMERO_NOTA_FINAL", numero), c.ou("CODIGO_MAPA_RESUMO")});
}

// No more than a page's heading has room for. Once these are typed, the next are named.
QString numeros(const Tabela& documentos) {
    QStringList textos;
    for (const Linha& documento : documentos) textos << documento.em(0).texto();
    return listaAbreviada(textos, 100);
}

QString comprasQueFaltam(Transacao& t, const Linha& periodo) {
    return numeros(
        t.consulta("SELECT E.COD_ENT FROM ENTRADAS E WHERE E.COD_EMP + 0 = :CODEMP AND E.DATAENT_ENT BETWEEN :DATAINI AND :DATAFIN "
                   "AND NOT EXISTS (SELECT 1 FROM REGISTRO_LIVRO_ENTRADAS R WHERE R.CODIGO_ENTRADA = E.COD_ENT) "
                   "AND NOT EXISTS (SELECT 1 FROM ENTRADAS_JA_DECLARADAS D WHERE D.COD_ENT = E.COD_ENT) ORDER BY E.COD_ENT",
            periodo));
}

// Those sent while "Gerar Sintegra" was not ticked. The note of a coupon declares nothing, a typed record does not know its note, and a
// purchase's record stands for none.
QString notasQueFaltam(Transacao& t, const Linha& periodo, Livro livro) {
    const bool entradas = livro == Livro::Entradas;
    const QString sql =
        "SELECT N.NUMERO_NOTA_NF FROM NOTA_FISCAL N JOIN SITUACAO_DAS_NOTAS S ON S.COD_NF = N.COD_NF "
        "WHERE N.COD_EMP + 0 = :CODEMP AND N.DATA_EMISSAO_NF BETWEEN :DATAINI AND :DATAFIN AND N.TIPO_NOTA_FISCAL %1 "
        "AND S.SITUACAO = 'VALIDA' AND S.DECLARADA AND NOT EXISTS (SELECT 1 FROM REGISTRO_LIVRO_%2 R WHERE R.%3 = N.COD_NF) "
        "AND NOT EXISTS (SELECT 1 FROM REGISTRO_LIVRO_%2 R WHERE %4 IS NULL AND R.CODIGO_EMPRESA = N.COD_EMP "
        "AND R.CODIFICACAO_FISCAL = N.CODIFICACAO_FISCAL AND R.NUMERO_NOTA = N.NUMERO_NOTA_NF AND R.VALOR_TOTAL = N.VALOR_TOTAL_NF) "
        "ORDER BY N.NUMERO_NOTA_NF";
    return numeros(
        t.consulta(entradas ? sql.arg("> 4", "ENTRADAS", "CODIGO_NOTA_FISCAL", "COALESCE(R.CODIGO_NOTA_FISCAL, R.CODIGO_ENTRADA)")
                            : sql.arg("IN (0, 2, 3, 4)", "SAIDAS", "CODIGO_SAIDA", "R.CODIGO_SAIDA + 0"),
            periodo));
}

}  // namespace

QStringList avisoDosLivros(Transacao& t, const Linha& periodo) {
    if (!t.valor("SELECT GERAR_SINTEGRA FROM PARAMETROS WHERE COD_EMP = :CODEMP", periodo).sim())
        return {"\"Gerar Sintegra\" está desmarcado nas configurações: compras e notas digitadas não vão aos livros, e faltam aqui."};
    QStringList avisos;
    const auto avisa = [&](const QString& texto, const QString& faltam) {
        if (!faltam.isEmpty()) avisos << texto + faltam + '.';
    };
    avisa("Compras que faltam nos livros, e aqui, até que se use \"Alterar\", \"Gravar\" e \"Finalizar\": entrada ",
        comprasQueFaltam(t, periodo));
    const QString notas = "Notas que faltam nos livros, e aqui, até que se digitem em Contábil, Livros Fiscais, ";
    avisa(notas + "Saídas: ", notasQueFaltam(t, periodo, Livro::Saidas));
    avisa(notas + "Entradas: ", notasQueFaltam(t, periodo, Livro::Entradas));
    return avisos;
}

int gravaNoLivro(Transacao& t, Livro livro, const Linha& cabecalho, const Tabela& linhas) {
    const int codigo = gravaCabecalho(t, livro, cabecalho)["CODREG"].inteiro();
    for (int ordem = 1; Linha linha : linhas) {
        for (const char* coluna : {"VALOR_TOTAL", "BASE_CALCULO", "ALIQUOTA", "VALOR_ICMS", "ISENTA_NAO_TRIBUTADA", "OUTRAS",
                 "BASE_CALCULO_RETIDO", "ICMS_RETIDO"})
            linha.poe(coluna, linha.ou(coluna).moeda());
        linha.junta({{"CODIGO", codigo}, {"ORDEM", ordem++}, {"CODIGO_EMPRESA", cabecalho["CODIGO_EMPRESA"]}});
        t.insere(livro == Livro::Entradas ? "ITENS_REGISTRO_LIVRO_ENTRADAS" : "ITENS_REGISTRO_LIVRO_SAIDAS", linha);
    }
    return codigo;
}
