#include "core/forms/telas.h"
#include "periodo_de_aniversario.h"
#include "selecao.h"

using namespace pessoas;

struct TFrmMalaDireta : TForm {
    Janela janela{this, "Mala Direta"};
    Pagina Cobranca{this, "Cobrança"};
    TPeriodo Vencimento{&Cobranca, "Período", "", {.grupo = "Período [Vencimento]"}};
    Pagina Aniversariantes{this, "&Aniversariantes"};
    TPeriodoDeAniversario Aniversario{&Aniversariantes, "Período", "", {.grupo = "Período [Aniversário]"}};
    TRadioGroup RdgQuem{&Aniversariantes, "Aniversário de", "TABELA", {{"Clientes", "CLIENTE"}, {"Filhos", "FILHOS"}}};
    TEmpresas CheckEmpresas{this, ":EMPRESA"};
    TBotao BtnSeleciona{this, "&Seleciona", "", [this] { seleciona(); }, {.principal = true}};
    TSair BtnSair{this, "Sai&r"};

    // The page in front decides what is selected, so going on from its last field must not turn it.
    TFrmMalaDireta() {
        for (const char* tecla : {"Return", "Tab"}) Vencimento.fim.tecla(tecla, "", [this] { assenta(), CheckEmpresas.focaliza(); });
    }

    void seleciona() {
        QStringList semCondicoes;
        Linha cobranca;
        Vencimento.restringe(semCondicoes, cobranca);
        CheckEmpresas.restringe(semCondicoes, cobranca);
        const Tabela clientes = Cobranca.atual() ? devedores(cobranca) : aniversariantes();
        if (pergunta("Limpar a Seleção Anterior?", "Atenção")) trocaSelecao(clientes);
        Tela::executa("TFrmMalaSel", cobranca);
    }

    static Tabela devedores(const Linha& cobranca) {
        return leTabela(QString("SELECT DISTINCT R.COD_CLI FROM CONTAS_RECEBER R WHERE ") + parcelasACobrar, cobranca);
    }

    // A child's birthday selects its parent.
    Tabela aniversariantes() {
        if (RdgQuem.vazio()) return {};
        QStringList onde;
        Linha valores;
        Aniversario.sobre(RdgQuem.texto() == "FILHOS" ? "DATA_NASCIMENTO" : "NASCIMENTO_CLI");
        Aniversario.restringe(onde, valores);
        return leTabela("SELECT DISTINCT COD_CLI FROM " + RdgQuem.texto() + " WHERE " + onde.join(" AND "), valores);
    }

    // A customer who cannot be marked does not hold up the others.
    static void trocaSelecao(const Tabela& clientes) {
        QStringList falhas;
        comErro("Erro ao Limpar a Seleção", [&] {
            escreve([&](Transacao& t) {
                falhas.clear();
                LimpaSelecao(t);
                for (const Linha& cliente : clientes) {
                    try {
                        Seleciona(t, cliente["COD_CLI"]);
                    } catch (const ErroBanco&) {
                        falhas << cliente["COD_CLI"].texto();
                    }
                }
            });
        });
        if (!falhas.isEmpty()) mostraErro("Erro ao selecionar o cliente " + falhas.join(", "));
    }
};

static Tela tela = Tela::de<TFrmMalaDireta>();
