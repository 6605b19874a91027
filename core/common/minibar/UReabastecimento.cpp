#include <QAction>

#include "core/forms/leitura_filtrada.h"
#include "frigobar.h"

struct TfrmReabastecimento : TForm {
    Janela janela{this, "Reabastecimento do Frigobar", 9};
    Filtros filtros{this};
    TQuarto EdtQuarto{&filtros};
    TBotao BtnPesquisar{&filtros, "&Pesquisar", "", [this] { pesquisa(); }};
    TCheckBox CheckConsumidos{&filtros, "Somente produtos consumidos"};
    TDBGrid GradeQuartos{this, {{"QUARTO", "DESCRICAO"}, {"TIPO", "NOME_PRO"}, {"ÚLT. ABASTECIMENTO", "DATA_HORA_ABASTECIMENTO"}},
        {.linhas = 8, .varias = true}};
    TDBGrid GradeItens{
        this, {{"PRODUTO", "DESC_PROD"}, {"ENTRADA", "QTDE_ENTRADA"}, {"SAÍDA", "QTDE_SAIDA"}, {"SALDO", "QTDE_ATUAL"}}, {.linhas = 6}};
    TBotao BtnReabastecer{this, "&Reabastecer", "", [this] { reabastece(); }, {.principal = true}};
    TSair BtnSair{this};

    static constexpr char titulo[] = "Abastecimento Frigobar";

    TfrmReabastecimento() {
        GradeQuartos.aoMudarLinha = [this] { mostraEstoque(); };
        CheckConsumidos.aoMudar([this] { mostraEstoque(); });
        connect(GradeQuartos.addAction("Marcar Todos"), &QAction::triggered, &GradeQuartos, &Grade::selectAll);
        connect(GradeQuartos.addAction("Desmarcar Todos"), &QAction::triggered, &GradeQuartos, &Grade::clearSelection);
        GradeQuartos.setContextMenuPolicy(Qt::ActionsContextMenu);
        GradeQuartos.setStatusTip("Shift ou Ctrl marcam vários quartos; Ctrl+A marca todos");
    }

    void abre(const Linha&) override { pesquisa(); }

    void pesquisa() {
        GradeQuartos.carrega(leFiltrada(*this,
            "SELECT M.COD, M.DESCRICAO, M.DATA_HORA_ABASTECIMENTO, P.NOME_PRO FROM MESAS_ADICIONAIS M "
            "JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO WHERE M.COD_EMP = :CODEMP AND M.IDFRIGOBAR > 0 AND {ONDE} ORDER BY M.DESCRICAO"));
        GradeQuartos.focaliza();
    }

    void mostraEstoque() {
        GradeItens.carrega(leTabela(
            estoqueDoFrigobar(ContasDoQuarto::Todas, "M.COD = :COD", bool(CheckConsumidos)), {{"COD", GradeQuartos.atual()["COD"]}}));
    }

    // Read anew: another station may have restocked it since the list was made.
    bool AbastecerNovamente(const Linha& quarto) {
        const Valor ultimo = leValor("SELECT DATA_HORA_ABASTECIMENTO FROM MESAS_ADICIONAIS WHERE COD_EMP = :CODEMP AND COD = :COD", quarto);
        return ultimo.data() != QDate::currentDate() ||
               pergunta("Quarto " + quarto["DESCRICAO"].texto() + " já foi abastecido hoje. \nDeseja abastecer novamente?", titulo);
    }

    void AtualizaAbastecimento(const Linha& quarto) {
        comErro("Erro ao reabastecer o quarto " + quarto["DESCRICAO"].texto(), [&] {
            escreve([&](Transacao& t) {
                const Linha chave{{"COD_EMP", sessao().iEmp}, {"COD", quarto["COD"]}};
                const int alterados = t.altera("MESAS_ADICIONAIS", {{"DATA_HORA_ABASTECIMENTO", QDateTime::currentDateTime()}}, chave);
                if (alterados == 0) throw Erro("O quarto foi excluído por outra estação.");
            });
        });
    }

    void reabastece() {
        int feitos = 0, falhas = 0;
        for (const Linha& quarto : GradeQuartos.selecionadas())
            if (AbastecerNovamente(quarto)) ++(acao([&] { AtualizaAbastecimento(quarto); }) ? feitos : falhas);
        pesquisa();
        if (feitos > 0)
            informa("Frigobar do(s) quarto(s) reabastecido. ", titulo);
        else if (falhas == 0)
            informa("Nenhum quarto selecionado!", titulo);
    }
};

static Tela tela = Tela::de<TfrmReabastecimento>();
