#include "core/reports/relatorio.h"

namespace {

struct OutroMovimento {
    QString nome, tipo, tabela;
    QString parceiro, consultaDoParceiro, colunaDoParceiro, todosOsParceiros;
};

const OutroMovimento saidas{"Outras Saídas", "S", "OUTRAS_SAIDAS", "Cliente", "TFrmConsCli", "O.COD_CLI", "Todos os Clientes"};
const OutroMovimento entradas{"Outras Entradas", "E", "OUTRAS_ENTRADAS", "Fornecedor", "TFrmConsFor", "O.COD_FOR", "Todos os Fornecedores"};

struct TFrmRelOutroMovimento : TFrmRelatorio {
    const OutroMovimento& de;
    Janela janela{this, "Relatório de " + de.nome};
    TPeriodo Periodo{this, "Período", "O.DATA_OUTRA"};
    TEmpresas CheckEmp{this, "O.COD_EMP"};
    const QString tipoErrado = "Tipo de " + de.nome + " não Cadastrado";
    TUmOuTodos EdtCodTipo{
        this, "Tipo de " + de.nome, "TFrmConsTipoES", "O.COD_ES", "Todos os Tipos de " + de.nome, {.naoCadastrado = tipoErrado}};
    TUmOuTodos Parceiro{this, de.parceiro, de.consultaDoParceiro, de.colunaDoParceiro, de.todosOsParceiros};

    explicit TFrmRelOutroMovimento(const OutroMovimento& movimento) : de(movimento) {
        EdtCodTipo.aceita([this](const Linha& tipo) { return tipo["TIPO_ES"].texto() == de.tipo ? QString() : tipoErrado; });
    }

    ListaImpressa lista() const override {
        ListaImpressa lista{.titulo = "Relatório de " + de.nome + " no Período: " + Periodo.texto(),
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
        if (&de == &entradas) return lista;
        lista.colunas.insert(lista.colunas.end(),
            {{"Unid.", "UNIDADE_SAIDA_PRO"}, {"Tot.Venda", "QUANT * VALOR_PRO", dinheiro, somada},
                {"Total Custo", "VALOR", dinheiro, somada}, {"Perca (R$)", "QUANT * VALOR_PRO - VALOR", dinheiro, somada},
                {"M.Lucro", "MARGEM_LUCRO_PRO", percentual}});
        return lista;
    }
};

Tela telas[] = {{"TFrmRelOutrasSaidas", [] { return new TFrmRelOutroMovimento(saidas); }},
    {"TFrmRelOutrasEntradas", [] { return new TFrmRelOutroMovimento(entradas); }}};

}  // namespace
