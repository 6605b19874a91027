/*
 * Edits the chart of cost centres, after putting back whatever standard accounts are missing from
 * it. An account number has one, three or six digits, one length for each level of the chart. The
 * shape of the number is checked by the field, its uniqueness by the form before saving, and both
 * matter only for a number that was typed.
 */
#include "core/forms/ficha.h"
#include "database/installer/plano_de_centros.h"
#include "platform/base/texto.h"

struct TFrmCadCentroCusto : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro Centro de Custo", "CENTRO_CUSTO", "",
        {.erro = "Erro ao Gravar o Centro de Custo\nVerifique se a conta já está cadastrado", .consulta = "TFrmConsCentroCusto"}};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    // One, two and three digits: 305007 is shown as 3.05.007 and stored without the points.
    TMaskEdit EdtConta{this, "Conta", "9.99.999;0", "CONTA"};
    TComboBox ComboDR{this, "Receita/Despesa", "RECEITA_DESPESA", {{"RECEITA", "R"}, {"DESPESA", "D"}}, {.inicial = "R", .colunas = 2}};
    TEdit EdtNome{this, "Descrição do Centro de Custo", "DESCRICAO", {.falta = "Digite o Nome da Conta", .colunas = 6}};
    TComboBox ComboTipo{this, "Tipo do Centro de Custo", "TIPO", {{"ANALÍTICA", "A"}, {"SINTÉTICA", "S"}}, {.inicial = "A", .colunas = 2}};
    TComboBox ComboDC{this, "Débito/Crédito", "DEBCRED", {{"DÉBITO", 0}, {"CRÉDITO", 1}}, {.inicial = 0, .colunas = 2}};
    TComboBox ComboIdentificacao{
        this, "Identificação", "OPERACIONAL", {{"OPERACIONAL", "O"}, {"EXTRA OPERACIONAL", "E"}}, {.inicial = "O", .colunas = 2}};

    TFrmCadCentroCusto() {
        EdtConta.confere([this] {
            const QString numero = EdtConta.texto().trimmed();
            // The sizes are the full levels: 3, 305 and 305007 pass, 3050 stops inside the third
            // level and is refused. Empty passes too. Comparing with the digits alone refuses gaps
            // and letters.
            const bool temNivel = numero == soDigitos(numero) && QList<qsizetype>{0, 1, 3, 6}.contains(numero.size());
            return temNivel ? "" : "Digite o número da contas corretamente";
        });
    }

    void abre(const Linha& valores) override {
        // A failure to complete the chart is shown but does not keep the window from opening.
        try {
            escreve(completaPlanoDeCentros);
        } catch (const Erro& erro) {
            mostraErro("Erro = " + erro.texto());
        }
        TFrmCadastroNovo::abre(valores);
    }

    void confere() override {
        if (!ficha.alterados().tem("CONTA")) return;
        // The record's own code is left out, or it would clash with itself. The message is the
        // general one for saving, which already hints at a repeated account.
        exige(leLinha("SELECT 1 FROM CENTRO_CUSTO WHERE CONTA = :N AND CODIGO <> :C",
                  {{"N", EdtConta.texto().trimmed()}, {"C", codigo.codigo()}})
                  .vazia(),
            op_.erro, EdtConta);
    }

    // The mask cannot show the number of a result row, which therefore is only written when it was typed over.
    Linha calculadas() override {
        Linha aparadas{{"DESCRICAO", EdtNome.texto().trimmed()}};
        return ficha.alterados().tem("CONTA") ? aparadas.poe("CONTA", EdtConta.texto().trimmed()) : aparadas;
    }
};

static Tela tela = Tela::de<TFrmCadCentroCusto>();
