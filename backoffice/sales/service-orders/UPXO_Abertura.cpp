#include "core/forms/ficha.h"
#include "status_da_ordem.h"

// Inserts an order and gives its key back. Opened with an order's row, the new one is that order's return.
struct TfrmPXO_Abertura : TFrmDialogo {
    Janela janela{this, "Abertura de OS", 5};
    TCodigo EdtCodCli{this, "Codigo Cliente :", "", "TFrmConsCli", {.colunas = 5, .naoCadastrado = "Cliente não encontrado!"}};
    TCodigo EdtCodVend{this, "Vendedor/Atendente :", "", "TFrmConsVend", {.colunas = 5, .naoCadastrado = semVendedor}};

    static constexpr char semVendedor[] = "Vendedor não encontrado!";
    Linha anterior;

    TfrmPXO_Abertura() {
        BtnOK.rotula("C&onfirmar");
        EdtCodVend.aceita([](const Linha& vendedor) { return vendedor["ATIVO_VEND"].sim() ? "" : semVendedor; });
    }

    void abre(const Linha& ordem) override {
        anterior = ordem;
        EdtCodCli.mostra(anterior.vazia());
        if (!anterior.vazia()) setWindowTitle("Ordem de retorno");
    }

    Linha daOrdemNova() const {
        return {{"STATUS", vendas::os::aberta.nome}, {"RETORNO", "N"}, {"COD_CLI", EdtCodCli}, {"CLIENTE", EdtCodCli["NOME_CLI"]},
            {"TELEFONE", EdtCodCli["TELRES_CLI"]}, {"DATA_ORCAMENTO", QDate::currentDate().addDays(1)}};
    }

    Linha doRetorno() const {
        Linha ordem{{"STATUS", vendas::os::retorno.nome}, {"RETORNO", "S"}, {"COD_RETORNO", anterior["COD"]}};
        for (const char* coluna : {"COD_CLI", "CLIENTE", "TELEFONE", "APARELHO_MODELO", "APARELHO_MARCA", "APARELHO_SERIE", "CARRO_MODELO",
                 "CARRO_MARCA", "CARRO_CHASSI", "CARRO_ANO_FAB"})
            ordem.poe(coluna, anterior[coluna]);
        return ordem;
    }

    Linha confirma() override {
        Linha ordem = anterior.vazia() ? daOrdemNova() : doRetorno(), chave;
        ordem.junta(
            {{"COD_EMP", sessao().iEmp}, {"COD_USU", sessao().iCodUsu}, {"COD_CAI", EdtCodVend}, {"VENDEDOR", EdtCodVend["NOME_VEND"]}});
        comErro("Erro ao abrir a ordem de serviço", [&] { escreve([&](Transacao& t) { chave = t.insere("PXO_ORDEM_SERVICO", ordem); }); });
        return chave;
    }
};

static Tela tela = Tela::de<TfrmPXO_Abertura>();
