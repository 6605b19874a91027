#include <set>

#include "core/forms/andamento.h"
#include "core/session/blocos.h"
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
        for (const char* tecla : {"Return", "Tab"})
            Vencimento.fim.tecla(tecla, "", [this] {
                assenta();
                CheckEmpresas.focaliza();
            });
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
        return leTabela(QString("SELECT DISTINCT R.COD_CLI FROM PARCELAS_A_RECEBER R WHERE ") + parcelasACobrar, cobranca);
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

    // The registers sell to these customers meanwhile: only whose mark changes is written, and in blocks.
    // One who cannot be marked does not hold up the others.
    void trocaSelecao(const Tabela& clientes) {
        std::set<int> escolhidos;
        for (const Linha& cliente : clientes) escolhidos.insert(cliente["COD_CLI"].inteiro());
        std::vector<int> mudam;
        for (const Linha& cliente : leTabela("SELECT COD_CLI, SELECIONADO_CLI FROM CLIENTE"))
            if (const int codigo = cliente["COD_CLI"].inteiro(); escolhidos.contains(codigo) != cliente["SELECIONADO_CLI"].sim())
                mudam.push_back(codigo);

        std::set<int> falhas;
        const auto marca = [&](Transacao& t, int i) {
            const int cliente = mudam[size_t(i)];
            try {
                Seleciona(t, cliente, escolhidos.contains(cliente));
                falhas.erase(cliente);
            } catch (const ErroBanco& erro) {
                if (erro.tipo == ErroBanco::SemConexao) throw;
                falhas.insert(cliente);
            }
            return 1;
        };
        const AndamentoNaTela andamento(*this);
        comErro("Erro ao Limpar a Seleção", [&] { aguarda([&] { escreveEmBlocos(int(mudam.size()), marca, andamento); }); });
        anuncia({});
        QStringList codigos;
        for (int cliente : falhas) codigos << QString::number(cliente);
        if (!falhas.empty()) mostraErro("Erro ao selecionar o cliente " + codigos.join(", "));
    }
};

static Tela tela = Tela::de<TFrmMalaDireta>();
