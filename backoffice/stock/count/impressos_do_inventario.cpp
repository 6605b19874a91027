#include "impressos_do_inventario.h"

#include "core/reports/lista_impressa.h"
#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/digitos.h"
#include "platform/base/tarefas.h"

namespace estoque {
namespace {

Linha empresaDe(const Linha& inventario) {
    Linha empresa;
    comErro("Erro ao buscar os dados da empresa",
        [&] { empresa = leLinha("SELECT RAZAO_EMP, CNPJ_EMP, INSC_EMP FROM EMPRESA WHERE COD_EMP = :COD_EMP", inventario); });
    return empresa.poe("CNPJ_EMP", formataCpfCnpj(empresa["CNPJ_EMP"].texto()));
}

Tabela itensDe(const Linha& inventario, bool porGrupo) {
    Tabela itens = aguarda([&] {
        return leTabela(
            QString("SELECT I.*, P.NOME_PRO, P.ICMS_CF_EST, P.ISENTO_PIS_COFINS_PRO, G.NOME_GRP, U.DESCRICAO UNIDADE "
                    "FROM ITENS_INVENTARIO_ESTOQUE I LEFT JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
                    "LEFT JOIN GRUPO_ICMS G ON G.COD_GRP = P.ICMS_CF_EST LEFT JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
                    "WHERE I.COD_INVENTARIO = :COD_INVENTARIO ORDER BY %1P.NOME_PRO, I.COD_PRO")
                .arg(porGrupo ? "P.ICMS_CF_EST, " : ""),
            inventario);
    });
    const auto vezes = [](const char* preco) {
        return [preco](const Linha& item) -> Valor { return (item["QUANT"].decimal() * item[preco].decimal()).arredonda(2); };
    };
    itens.calcula("TOTAL", vezes("CUSTO"));
    itens.calcula("TOTAL_VENDA", vezes("PRECO_VENDA"));
    return itens;
}

// Of items in the order of their groups.
Tabela totaisDosGrupos(const Tabela& itens) {
    Tabela grupos(std::vector<Coluna>{{"COD_GRP", Valor::Numero}, {"NOME_GRP"}, {"TOTAL", Valor::Numero, 0, 2}});
    for (const Linha& item : itens) {
        const int ultimo = grupos.tamanho() - 1;
        if (ultimo >= 0 && grupos[ultimo]["COD_GRP"] == item["ICMS_CF_EST"])
            grupos.altera(ultimo, {{"TOTAL", grupos[ultimo]["TOTAL"].moeda() + item["TOTAL"].moeda()}});
        else
            grupos.acrescentaValores({item["ICMS_CF_EST"], item["NOME_GRP"], item["TOTAL"]});
    }
    return grupos;
}

Relatorio emListaDaEmpresa(ListaImpressa lista, const Linha& inventario, const Linha& empresa, Tabela linhas) {
    lista.titulo = "Inventário de Estoque no dia: " + inventario["DATA_INVENTARIO"].texto();
    lista.papel = ListaImpressa::A4;
    return relatorioDe(lista, {std::move(linhas)}).variavel("empresa", empresa["RAZAO_EMP"]);
}

}  // namespace

Relatorio resumoDePisCofins(const Linha& inventario) {
    Currency isentos, normais;
    comErro("Erro ao gerar relatório sobre pis/cofins", [&] {
        for (const Linha& item : itensDe(inventario, false))
            (item["ISENTO_PIS_COFINS_PRO"].sim() ? isentos : normais) += item["TOTAL"].moeda();
    });
    return emListaDaEmpresa({.filtros = {"Resumo Pis/Cofins"},
                                .colunas = {{"Produtos", "PRODUTOS"}, {"Total", "TOTAL", "R$ ,#0.00", somada}},
                                .total = "TOTAL GERAL"},
        inventario, empresaDe(inventario),
        {Linha{{"PRODUTOS", "Total dos Produtos Isentos PIS/COFINS"}, {"TOTAL", isentos}},
            Linha{{"PRODUTOS", "Total dos Produtos não Isentos PIS/COFINS"}, {"TOTAL", normais}}});
}

Relatorio inventarioComPrecoDeVenda(const Linha& inventario, bool porGrupo) {
    const Linha empresa = empresaDe(inventario);
    return emListaDaEmpresa({.filtros = {"CNPJ: " + empresa["CNPJ_EMP"].texto() + "    Insc.Estadual: " + empresa["INSC_EMP"].texto()},
                                .grupos = {{porGrupo ? "ICMS_CF_EST" : "", "[ICMS_CF_EST] - [NOME_GRP]"}},
                                .colunas = {{"Cód.", "COD_PRO"}, {"Descrição do Produto", "NOME_PRO"}, {"Unidade", "UNIDADE"},
                                    {"Custo", "CUSTO", dinheiro}, {"Estoque", "QUANT", quantidade}, {"Total", "TOTAL", dinheiro, somada},
                                    {"Pr. Venda", "PRECO_VENDA", dinheiro}, {"Total", "TOTAL_VENDA", dinheiro, somada}},
                                .subtotal = "TOTAL:",
                                .total = "TOTAL:"},
        inventario, empresa, itensDe(inventario, porGrupo));
}

Relatorio livroDeInventario(const Linha& inventario, const OpLivroDeInventario& op) {
    const Tabela itens = itensDe(inventario, op.porGrupo);
    Relatorio livro("Report\\LivroInventario.fr3");
    livro.dados("ITENS", itens).dados("GRUPOS", totaisDosGrupos(op.porGrupo ? itens : Tabela())).registro("EMPRESA", empresaDe(inventario));
    livro.variavel("dia", inventario["DATA_INVENTARIO"]).variavel("paginaInicial", op.paginaInicial);
    return livro.variavel("porGrupo", op.porGrupo).variavel("comSubtotal", op.subtotalNasPaginas);
}

}  // namespace estoque
