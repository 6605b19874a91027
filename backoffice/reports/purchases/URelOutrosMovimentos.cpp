#include "backoffice/stock/moves/outras.h"
#include "core/reports/relatorio.h"

using namespace estoque;

namespace {

struct TFrmRelOutroMovimento : TFrmRelatorio {
    const Outras& de;
    const QString nome = de.nome;
    Janela janela{this, "Relatório de " + nome};
    TPeriodo Periodo{this, "Período", "O.DATA_OUTRA"};
    TEmpresas CheckEmp{this, "O.COD_EMP"};
    TUmOuTodos EdtCodTipo{
        this, de.tipo(), "TFrmConsTipoES", "O.COD_ES", "Todos os Tipos de " + nome, {.naoCadastrado = de.tipoNaoCadastrado()}};
    TUmOuTodos Parceiro{this, de.parceiro.rotulo, de.parceiro.consulta, QString("O.") + de.parceiro.codigo,
        de.saidas() ? "Todos os Clientes" : "Todos os Fornecedores"};

    explicit TFrmRelOutroMovimento(const Outras& quais) : de(quais) {
        EdtCodTipo.aceita(
            [this](const Linha& tipo) { return tipo["TIPO_ES"] == (de.saidas() ? "S" : "E") ? QString() : de.tipoNaoCadastrado(); });
    }

    ListaImpressa lista() const override {
        ListaImpressa lista{.titulo = "Relatório de " + nome + " no Período: " + Periodo.texto(),
            .filtros = {Parceiro.todos() ? QString() : Parceiro.legenda()},
            .sql = QString("SELECT O.COD_ES, T.NOME_ES, P.COD_PRO, P.NOME_PRO, P.VALOR_PRO, P.UNIDADE_SAIDA_PRO, P.MARGEM_LUCRO_PRO, "
                           "SUM(I.QUANT_ITEM) QUANT, SUM(I.QUANT_ITEM * I.VALOR_ITEM) VALOR FROM %1 O "
                           "JOIN ITENS_%1 I ON I.COD_OUTRA = O.COD_OUTRA + 0 JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO + 0 "
                           "JOIN TIPO_ES T ON T.COD_ES = O.COD_ES WHERE I.CANCELADO = 0 AND {ONDE} "
                           "GROUP BY 1, 2, 3, 4, 5, 6, 7 ORDER BY O.COD_ES, P.NOME_PRO")
                       .arg(de.tabela),
            .grupos = {{"COD_ES", "[COD_ES] - [NOME_ES]"}},
            .colunas = {{"Cód.", "COD_PRO"}, {"Descrição do Produto", "NOME_PRO"}, {"Quant.", "QUANT", quantidade, somada}},
            .subtotal = "Total",
            .total = ""};
        if (!de.saidas()) return lista;
        lista.colunas.insert(lista.colunas.end(),
            {{"Unid.", "UNIDADE_SAIDA_PRO"}, {"Tot.Venda", "QUANT * VALOR_PRO", dinheiro, somada},
                {"Total Custo", "VALOR", dinheiro, somada}, {"Perca (R$)", "QUANT * VALOR_PRO - VALOR", dinheiro, somada},
                {"M.Lucro", "MARGEM_LUCRO_PRO", percentual}});
        return lista;
    }
};

Tela telas[] = {{"TFrmRelOutrasSaidas", [] { return new TFrmRelOutroMovimento(outrasSaidas); }},
    {"TFrmRelOutrasEntradas", [] { return new TFrmRelOutroMovimento(outrasEntradas); }}};

}  // namespace
