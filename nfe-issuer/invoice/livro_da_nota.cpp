#include "livro_da_nota.h"

#include "core/routines/rotinas_de_texto.h"
#include "dados_da_nota.h"

namespace {

// One for each CFOP and rate. An item that declares no ICMS keeps its rate only for the substitution.
Tabela linhasDosItens(Transacao& t, const Linha& nota) {
    return t.consulta(
        "SELECT COD_CFO CFOP, IIF(BASE_CALCULO > 0, ALIQ, 0) ALIQUOTA, SUM(VALOR_TOTAL) VALOR_TOTAL, SUM(BASE_CALCULO) BASE_CALCULO, "
        "SUM(VALOR_ICMS) VALOR_ICMS, SUM(ISENTAS) ISENTA_NAO_TRIBUTADA, SUM(OUTRAS) OUTRAS FROM ITENS_NOTA_FISCAL WHERE COD_NF = :COD_NF "
        "GROUP BY 1, 2 ORDER BY 1, 2",
        nota);
}

Tabela linhasDeSaida(Transacao& t, const Linha& nota) {
    if (tipoDaNota(nota) == TipoDeNota::VendasComCupom)  // the coupon has declared the values
        return {Linha{{"CFOP", operacaoDaNota(t, nota).cfopDoCupom}}};
    Tabela linhas = linhasDosItens(t, nota);
    const Currency frete = nota["VALOR_FRETE_NF"].moeda(), base = nota["VALOR_TOTAL_PROD_NF"].moeda() + nota["DESCONTO_NF"].moeda();
    const Currency taxa = frete > 0 && base > 0 ? Currency(frete * 100 / base) : 0;
    linhas.calcula("VALOR_TOTAL", [&](const Linha& linha) { return Currency(linha["VALOR_TOTAL"].moeda() * (100 + taxa) / 100); });
    return linhas;
}

void insereLinhas(Transacao& t, const QString& tabela, const Linha& registro, const Linha& nota, const Tabela& linhas) {
    for (int ordem = 1; const Linha& linha : linhas)
        t.insere(tabela, Linha{{"CODIGO", registro["CODREG"]}, {"ORDEM", ordem++}, {"CODIGO_EMPRESA", nota["COD_EMP"]}}.junta(linha));
}

}  // namespace

void GerarSintegra(Transacao& t, int codigoDaNota) {
    const Linha nota = leNota(t, codigoDaNota).cabecalho;
    if (!t.valor("SELECT GERAR_SINTEGRA FROM PARAMETROS WHERE COD_EMP = :COD_EMP", nota).sim()) return;
    // From both: the note may have changed its direction.
    t.exclui("REGISTRO_LIVRO_SAIDAS", {{"CODIGO_SAIDA", codigoDaNota}});
    t.exclui("REGISTRO_LIVRO_ENTRADAS", {{"CODIGO_NOTA_FISCAL", codigoDaNota}});

    const Linha destinatario = destinatarioDaNota(t, nota);
    const auto limpo = [&](const char* coluna) { return QString("").append(RetiraCaracter(destinatario[coluna].texto()).trimmed()); };
    const QString cnpj = limpo("DOCUMENTO"), uf = limpo("UF"), inscricao = limpo("INSCRICAO").isEmpty() ? "ISENTO" : limpo("INSCRICAO");
    const Valor data = nota["DATA_EMISSAO_NF"], modelo = nota["CODIFICACAO_FISCAL"], numero = nota["NUMERO_NOTA_NF"];
    const Valor serie = nota["SERIE_NOTA"].vazio() ? Valor() : nota["SERIE_NOTA"], empresa = nota["COD_EMP"], nenhum;
    const Valor total = tipoDaNota(nota) == TipoDeNota::VendasComCupom ? 0 : nota["VALOR_TOTAL_NF"];

    if (ehDeEntrada(tipoDaNota(nota))) {
        const Linha registro =
            t.procedimento("SP_INSERT_REG_ENTRADAS", {data, nota["COD_FOR"], cnpj, modelo, serie, numero, "P", total, "N", empresa, nenhum,
                                                         uf, inscricao, nenhum, nenhum, codigoDaNota});
        insereLinhas(t, "ITENS_REGISTRO_LIVRO_ENTRADAS", registro, nota, linhasDosItens(t, nota));
    } else {
        const Linha registro = t.procedimento("SP_INSERT_REG_SAIDAS",
            {data, cnpj, modelo, serie, numero, "P", total, "N", empresa, codigoDaNota, uf, inscricao, numero, nenhum});
        insereLinhas(t, "ITENS_REGISTRO_LIVRO_SAIDAS", registro, nota, linhasDeSaida(t, nota));
    }
}
