#include "livro_da_nota.h"

#include "core/routines/rotinas_de_texto.h"
#include "core/session/sessao.h"
#include "core/tax/book-record/registro_do_livro.h"
#include "core/tax/book-record/soma_por_grupo.h"
#include "dados_da_nota.h"

namespace {

// One for each CFOP and rate. An item that declares no ICMS keeps its rate only for the substitution.
Tabela linhasDosItens(const NotaEmMemoria& nota) {
    const std::vector<Currency> valores = valoresDaOperacao(nota.cabecalho, nota.itens);
    Tabela linhas;
    for (size_t i = 0; const Linha& item : nota.itens) {
        somaNoGrupo(linhas, {{"CFOP", item["COD_CFO"]}, {"ALIQUOTA", item["BASE_CALCULO"].moeda() > 0 ? item["ALIQ"].moeda() : 0}},
            {{"VALOR_TOTAL", valores[i++]}, {"BASE_CALCULO", item["BASE_CALCULO"].moeda()}, {"VALOR_ICMS", item["VALOR_ICMS"].moeda()},
                {"ISENTA_NAO_TRIBUTADA", item["ISENTAS"].moeda()}, {"OUTRAS", item["OUTRAS"].moeda()}});
    }
    if (!linhas.vazia()) linhas.ordena({"CFOP", "ALIQUOTA"});
    return linhas;
}

Tabela linhasDaSaida(Transacao& t, const NotaEmMemoria& nota) {
    constexpr int simplesNacional = 0;
    Tabela linhas = linhasDosItens(nota);
    const Valor regime = t.valor("SELECT TIPO_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", nota.cabecalho);
    if (!veioDeMovimento(nota.cabecalho) || regime != simplesNacional) return linhas;
    for (int i = 0; i < linhas.tamanho(); ++i) {
        const Currency base = linhas[i]["VALOR_TOTAL"].moeda() - linhas[i]["ISENTA_NAO_TRIBUTADA"].moeda() - linhas[i]["OUTRAS"].moeda();
        linhas.altera(i, {{"BASE_CALCULO", base}, {"VALOR_ICMS", 0}, {"ALIQUOTA", 0}});
    }
    return linhas;
}

Linha cabecalhoDoRegistro(Transacao& t, const Linha& nota) {
    const Linha destinatario = destinatarioDaNota(t, nota);
    const QString inscricao = RetiraCaracter(destinatario["INSCRICAO"].texto()).trimmed();
    return {{"CODIGO_EMPRESA", nota["COD_EMP"]}, {"DATA", nota["DATA_EMISSAO_NF"]}, {"CODIFICACAO_FISCAL", nota["CODIFICACAO_FISCAL"]},
        {"SERIE_NOTA", nota["SERIE_NOTA"]}, {"NUMERO_NOTA", nota["NUMERO_NOTA_NF"]}, {"VALOR_TOTAL", nota["VALOR_TOTAL_NF"]},
        {"CNPJ", destinatario["DOCUMENTO"]}, {"UF", destinatario["UF"]}, {"INSCRICAO", inscricao.isEmpty() ? "ISENTO" : inscricao}};
}

}  // namespace

void GerarSintegra(Transacao& t, int codigoDaNota) {
    const NotaEmMemoria nota = leNota(t, codigoDaNota);
    const bool escritura = t.valor("SELECT GERAR_SINTEGRA FROM PARAMETROS WHERE COD_EMP = :COD_EMP", nota.cabecalho).sim();
    if (!escritura && !veioDeMovimento(nota.cabecalho)) return;
    // From both: the note may have changed its direction.
    const Linha naSaida{{"CODIGO_SAIDA", codigoDaNota}}, naEntrada{{"CODIGO_NOTA_FISCAL", codigoDaNota}};
    t.exclui("REGISTRO_LIVRO_SAIDAS", naSaida);
    t.exclui("REGISTRO_LIVRO_ENTRADAS", naEntrada);

    Linha registro = cabecalhoDoRegistro(t, nota.cabecalho);
    const TipoDeNota tipo = tipoDaNota(nota.cabecalho);
    if (ehDeEntrada(tipo)) {
        gravaNoLivro(t, Livro::Entradas, registro.junta(naEntrada).poe("COD_FOR", nota.cabecalho["COD_FOR"]), linhasDosItens(nota));
    } else if (tipo == TipoDeNota::VendasComCupom) {  // the coupon has declared the values
        const Linha soOCfop{{"CFOP", operacaoDaNota(t, nota.cabecalho).cfopDoCupom}};
        gravaNoLivro(t, Livro::Saidas, registro.junta(naSaida).poe("VALOR_TOTAL", 0), {soOCfop});
    } else {
        gravaNoLivro(t, Livro::Saidas, registro.junta(naSaida), linhasDaSaida(t, nota));
    }
}

RegistroDaNota registroDaNota(const Linha& nota) {
    const TipoDeNota tipo = tipoDaNota(nota);
    const QString onde =
        ehDeEntrada(tipo) ? "REGISTRO_LIVRO_ENTRADAS WHERE CODIGO_NOTA_FISCAL" : "REGISTRO_LIVRO_SAIDAS WHERE CODIGO_SAIDA";
    const Linha registro = leLinha("SELECT CODIGO, VALOR_TOTAL FROM " + onde + " = :COD_NF", nota);
    const bool mesmoValor = tipo == TipoDeNota::VendasComCupom || registro["VALOR_TOTAL"].moeda() == nota["VALOR_TOTAL_NF"].moeda();
    return {ehDeEntrada(tipo) ? "TFrmRegEntradas" : "TFrmRegSaidas", registro["CODIGO"].inteiro(), !registro.vazia() && mesmoValor};
}
