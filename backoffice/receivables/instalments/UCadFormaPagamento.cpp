#include "core/common/lookups/centro_de_custo.h"
#include "core/forms/ficha.h"

namespace {

struct TConta : TCodigo {
    TConta(Lugar* lugar, const QString& grupo, const QString& coluna)
        : TCodigo(lugar, "Conta", coluna, "TFrmConsConta", {.colunas = 4, .grupo = grupo, .naoCadastrado = "Conta não Cadastrada"}) {}
};

struct TCentro : TCentroDeCusto {
    TCentro(Lugar* lugar, const QString& coluna) : TCentroDeCusto(lugar, "Centro de Custo", coluna, QualquerNivel, {.colunas = 4}) {}
};

}  // namespace

struct TFrmCadFormaPagamento : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Formas de Pagamentos", "FORMAS_PAGAMENTO", "C236",
        {.erro = "Erro ao Gravar a Forma de Pagamento", .colunas = 8}};

    Pagina Formas{this, "Formas Pagamento"};
    TAlignEdit codigo{&Formas, "Código", "CODIGO"};
    TEdit EdtNome{&Formas, "Descrição", "DESCRICAO", {.falta = "Digite o Nome da Conta", .tamanho = 20, .colunas = 3}};
    TComboBox ComboTipo{&Formas, "Tipo da Forma", "TIPO",
        {{"DINHEIRO", "DN"}, {"PROMISSÓRIA", "PR"}, {"CHEQUE", "CH"}, {"CARTÃO", "CA"}, {"BOLETO", "BO"}, {"TICKET", "TI"},
            {"CONTRA VALE", "CV"}, {"TROCO", "TR"}, {"CONSULTA CHEQUE", "CC"}, {"TROCO VALE", "TV"}, {"DEPÓSITO", "DP"}, {"PIX", "PI"}},
        {.falta = "Escolha o Tipo da Forma", .colunas = 2}};
    TComboBox ComboTabela{
        &Formas, "Tabela de Preço", "TABELA_PRECO", {{"A VISTA", 0}, {"A PRAZO", 1}}, {.falta = "Escolha a Tabela de Preço", .colunas = 2}};
    TCheckBox CheckTef{&Formas, "Usa Tef", "USA_TEF", {.colunas = 4, .grupo = "Uso"}};
    TCheckBox CheckGaveta{&Formas, "Abrir Gaveta", "ABRE_GAVETA", {.colunas = 4}};
    TCheckBox CheckPaf{&Formas, "Usar no PAF_ECF (Frente de Loja)", "USAR_PAF_ECF", {.colunas = 4}};
    TCheckBox CheckReceber{&Formas, "Usar no Contas a Receber", "USAR_CONTAS_RECEBER", {.colunas = 4}};
    TCheckBox CheckPagar{&Formas, "Usar no Contas a Pagar", "USAR_CONTAS_PAGAR", {.colunas = 4}};
    TCheckBox CheckDesconto{&Formas, "Conceder Desconto", "CONCEDER_DESCONTO", {.colunas = 4}};

    Pagina Contas{this, "Contas Corrente"};
    TConta ContaCTR{&Contas, "Conta a Receber - Contas Corrente [Lançamento]", "CODIGO_CONTA_CTR"};
    TCentro CentroCTR{&Contas, "CODIGO_CENTRO_CUSTO_CTR"};
    TConta ContaCTREstorno{&Contas, "Conta a Receber - Contas Corrente [Estorno]", "CODIGO_CONTA_CTR_ESTORNO"};
    TCentro CentroCTREstorno{&Contas, "CODIGO_CENTRO_CUSTO_CTR_ESTORNO"};
    TConta ContaCTP{&Contas, "Contas a Pagar - Contas Corrente [Lançamento]", "CODIGO_CONTA_CTP"};
    TConta ContaCTPEstorno{&Contas, "Contas a Pagar - Contas Corrente [Estorno]", "CODIGO_CONTA_CTP_ESTORNO"};
    TCentro CentroCTPEstorno{&Contas, "CODIGO_CENTRO_CUSTO_CTP_ESTORNO"};
    TConta ContaVendas{&Contas, "Vendas - Contas Corrente [Lançamento]", "CODIGO_CONTA_VENDAS"};
    TCentro CentroVendas{&Contas, "CODIGO_CENTRO_CUSTO_VENDAS"};
    TConta ContaVendasEstorno{&Contas, "Vendas - Contas Corrente [Estorno]", "CODIGO_CONTA_VEN_ESTORNO"};
    TCentro CentroVendasEstorno{&Contas, "CODIGO_CENTRO_CUSTO_VEN_ESTORNO"};

    void limpo() override { Formas.revela(); }
    void mostrado() override { Formas.revela(); }
    Linha calculadas() override { return {{"DESCRICAO", EdtNome.texto().trimmed()}}; }

    // Whatever was paid by it counts by its type of today, in drawers and reports of past days too.
    void confereUso() {
        if (ficha.insere || ficha.lida["TIPO"] == ComboTipo.valor()) return;
        const Valor usada = leValor(
            "SELECT 1 FROM RDB$DATABASE WHERE EXISTS (SELECT 1 FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_FORMA = :CODIGO) "
            "OR EXISTS (SELECT 1 FROM CONTAS_RECEBER WHERE CODIGO_FORMA_PAGAMENTO = :CODIGO)",
            ficha.chave());
        const QString aviso =
            "Há pagamentos nesta forma, e os caixas e relatórios dos dias passados também mudariam de tipo.\n"
            "Outro tipo precisa de uma forma só sua. Alterar esta assim mesmo?";
        exige(usada.nulo() || pergunta(aviso, "Atenção", Resposta::Nao), "", ComboTipo);
    }

    // Closings take "the" cash method and "the" change method.
    void confere() override {
        confereUso();
        const QString nome = ComboTipo.texto() == "DN" ? "Dinheiro" : ComboTipo.texto() == "TR" ? "Troco" : "";
        if (nome.isEmpty()) return;
        const Valor primeira = leValor("SELECT MIN(CODIGO) FROM FORMAS_PAGAMENTO WHERE TIPO = :TIPO AND CODIGO <> :ESTA",
            {{"TIPO", ComboTipo}, {"ESTA", codigo.codigo()}});
        exige(primeira.nulo(), "Forma de pagamento com tipo " + nome + " já cadastrada no código: " + primeira.texto(), ComboTipo);
    }
};

static Tela telas[] = {Tela::de<TFrmCadFormaPagamento>(),
    {"TFrmConsFormasPagamento", {"Consulta Formas Pagamento", "FORMAS_PAGAMENTO", "CODIGO", "DESCRICAO",
                                    {.naoCadastrado = "Forma de Pagamento não Cadastrada", .cadastro = "TFrmCadFormaPagamento"}}}};
