#include "livro_da_entrada.h"

#include "core/common/money/rateio.h"
#include "core/session/recusa.h"
#include "core/tax/book-record/registro_do_livro.h"
#include "valores_da_entrada.h"

namespace estoque {
namespace {

// Of the rate that the items were bought at: that of their ICMS group may have changed since.
struct Grupo {
    Linha item;  // any of them
    Decimal valor, base, icms, ipi;

    QString tipo() const { return item["TIPO_GRP"].texto().trimmed(); }
};

using ChaveDoGrupo = std::tuple<int, int, Currency>;  // group, CFOP and rate

std::map<ChaveDoGrupo, Grupo> agrupa(const Tabela& itens, bool importados) {
    std::map<ChaveDoGrupo, Grupo> grupos;
    for (const Linha& item : itens) {
        const auto de = [&](const char* coluna) { return item.ou(coluna).decimal(); };
        Grupo& grupo = grupos[{item["COD_GRP"].inteiro(), item["COD_CFOP"].inteiro(), item.ou("PERC_ICMS").moeda()}];
        grupo.item = item;
        grupo.valor += de("VALOR_TOTAL");
        grupo.base += de("BASE_CALCULO");
        grupo.icms += de("VALOR_ICMS");
        grupo.ipi += ipiDoItem(item, importados);
        if (importados) grupo.valor -= de("VALOR_IPI");
    }
    return grupos;
}

Linha linhaDe(const Grupo& grupo, bool restoEmOutras) {
    const Currency valor = grupo.valor.arredonda(2), base = grupo.base.arredonda(2);
    const Currency ipi = grupo.ipi.arredonda(2);
    Currency isenta, outras = valor + ipi;
    if (grupo.tipo() == "ISE" || grupo.tipo() == "NT") {
        isenta = valor;
        outras = 0;
    } else if (grupo.tipo() == "TRI") {
        isenta = restoEmOutras ? 0 : valor - base;
        outras -= base + isenta;
    }
    return {{"CFOP", grupo.item["COD_CFOP"]}, {"VALOR_TOTAL", valor + ipi}, {"BASE_CALCULO", base},
        {"ALIQUOTA", grupo.item.ou("PERC_ICMS").moeda()}, {"VALOR_ICMS", grupo.icms.arredonda(2)}, {"ISENTA_NAO_TRIBUTADA", isenta},
        {"OUTRAS", outras}, {"ICMS_RETIDO", Currency()}, {"BASE_CALCULO_RETIDO", Currency()}};
}

Linha cabecalhoDe(Transacao& t, const Linha& entrada) {
    Linha fornecedor;
    comErro("Erro ao buscar os dados do fornecedor para gerar o sintegra",
        [&] { fornecedor = t.linha("SELECT CNPJ_FOR, INSC_FOR, EST_FOR FROM FORNECEDOR WHERE COD_FOR = :COD_FOR", entrada); });
    return {{"DATA", entrada["DATAENT_ENT"]}, {"COD_FOR", entrada["COD_FOR"]}, {"CNPJ", fornecedor["CNPJ_FOR"]},
        {"INSCRICAO", fornecedor["INSC_FOR"]}, {"UF", fornecedor["EST_FOR"]}, {"CODIFICACAO_FISCAL", entrada["CODIFICACAO_FISCAL"]},
        {"SERIE_NOTA", entrada["SERIE_ENT"]}, {"EMITENTE", "T"}, {"VALOR_TOTAL", entrada["TOTAL_ENT"].moeda()},
        {"CODIGO_EMPRESA", entrada["COD_EMP"]}, {"CODIGO_ENTRADA", entrada["COD_ENT"]}, {"CIF_FOB", 0}};
}

int numeroDaNota(const Linha& entrada) {
    bool ehNumero = false;
    const int numero = entrada["NUMNF_ENT"].texto().toInt(&ehNumero);
    if (!ehNumero) throw Erro("O número da nota fiscal deve ter só algarismos.");
    return numero;
}

}  // namespace

Tabela linhasDoLivro(const Linha& entrada, const Tabela& itens, bool restoEmOutras) {
    Tabela linhas;
    std::vector<int> deSubstituicao;
    std::vector<Currency> pesos;
    for (const auto& [chave, grupo] : agrupa(itens, importada(entrada))) {
        if (grupo.tipo() == "ST") {
            deSubstituicao.push_back(linhas.tamanho());
            pesos.push_back(grupo.valor);
        }
        linhas.acrescenta(linhaDe(grupo, restoEmOutras));
    }
    if (pesos.empty()) return linhas;
    const auto retidos = rateia(entrada["VALOR_ICMS_SUB"].moeda(), pesos), bases = rateia(entrada["BASE_SUB_TRIB"].moeda(), pesos);
    for (size_t i = 0; i < pesos.size(); ++i)
        linhas.altera(deSubstituicao[i], {{"ICMS_RETIDO", retidos[i]}, {"BASE_CALCULO_RETIDO", bases[i]}});
    return linhas;
}

int lancaEntradaNoLivro(Transacao& t, int codigo) {
    // Locked, or two stations would each write a record.
    const Linha entrada = t.linha("SELECT * FROM ENTRADAS WHERE COD_ENT = :E WITH LOCK", {{"E", codigo}});
    exige(!entrada.vazia(), "O registro foi excluído por outra estação.");
    comErro("Erro ao excluir o Registro de Entrada", [&] { t.exclui("REGISTRO_LIVRO_ENTRADAS", {{"CODIGO_ENTRADA", codigo}}); });

    Linha cabecalho = cabecalhoDe(t, entrada);
    int registro = 0;
    comErro("Erro ao gravar na tabela registro_livro_entradas", [&] {
        const Valor coluna = t.valor("SELECT ISENTAS_OUTRAS_LIVROS_FISCAIS FROM PARAMETROS WHERE COD_EMP = :COD_EMP", entrada);
        const Tabela itens = t.consulta(
            "SELECT I.*, G.TIPO_GRP FROM ITENS_ENTRADA I JOIN GRUPO_ICMS G ON G.COD_GRP = I.COD_GRP WHERE I.COD_ENT = :COD_ENT", entrada);
        for (const Linha& item : itens)
            if (item["COD_CFOP"].nulo()) throw Erro("O item " + item["ORDEM"].texto() + " está sem CFOP.");
        cabecalho.poe("NUMERO_NOTA", numeroDaNota(entrada));
        registro = gravaNoLivro(t, Livro::Entradas, cabecalho, linhasDoLivro(entrada, itens, coluna == "O"));
    });
    return registro;
}

}  // namespace estoque
