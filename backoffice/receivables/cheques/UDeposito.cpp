#include "cheques.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/telas.h"
#include "core/forms/tenta_escrever.h"

using namespace receber;

struct TFrmDeposito : TForm {
    Janela janela{this, "Depósito de Cheques", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Vencimento", ""};
    TUmOuTodos edtcodCli{&filtros, "Cliente", "TFrmConsCli", "C.COD_CLI"};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP", {.inicial = "S"}};
    TCheckBox CheckDev{&filtros, "Incluir os Devolvidos"};
    TBotao BtnOk{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"CÓD.", "COD_CHE"}, {"EMP", "COD_EMP"}, {"VALOR", "VALOR_CHE"}, {"C.CLIENTE", "COD_CLI"}, {"CLIENTE", "NOME_CLI"},
            {"EMITENTE", "EMITENTE"}, {"BANCO", "NOME_BAN"}, {"AGÊNCIA", "AGENCIA_CHE"}, {"CONTA", "CONTA_CHE"}, {"NÚMERO", "NUMERO_CHE"},
            {"EMISSÃO", "EMISSAO_CHE"}, {"VENCIMENTO", "VENCTO_CHE"}, {"PRI DEP.", "PRIDEP_CHE"}, {"PRI DEV.", "PRIDEV_CHE"},
            {"SEG DEP.", "SEGDEP_CHE"}, {"SEG DEV.", "SEGDEV_CHE"}, {"OBS.", "OBS_CHE"}},
        {.linhas = 10, .varias = true}};
    TFigura LSelecionados{this, "Selecionados"};  // these alone are deposited, and nothing asks before
    TFigura LTotalGeral{this, "Total Geral", TFigura::Escura};
    TCheckBox CheckSel{this, "Selecionar Todos", "", {.novaLinha = true}};
    TCodigo EdtCodConta{this, "Conta para Depósito", "", "TFrmConsConta", {.colunas = 4, .naoCadastrado = "Conta não Cadastrada"}};
    TDateEdit EdtDataDep{this, "Data do Depósito", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TBotao BtnConf{this, "&Confirmar", "", [this] { deposita(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmDeposito() {
        edtcodCli.aoMudar([this] { esvazia(); });  // nobody deposits one customer's cheques under another's name
        CheckSel.aoMudar([this] {
            DBGrid.vaiPara(0);
            CheckSel ? DBGrid.selectAll() : DBGrid.clearSelection();
        });
        connect(DBGrid.selectionModel(), &QItemSelectionModel::selectionChanged, this, [this] { acerta(); });
    }

    void abre(const Linha&) override {
        Periodo.inicio = inicioDosAbertos();
        LTotalGeral = 0;
    }
    void demonstra() override {
        Periodo.fim = QDate::currentDate().addDays(30);
        BtnOk.clica();
    }

    void acerta() override {
        Currency selecionados;
        for (const Linha& cheque : DBGrid.selecionadas()) selecionados += cheque["VALOR_CHE"].moeda();
        LSelecionados = selecionados;
    }

    void esvazia() {
        DBGrid.esvazia();
        CheckSel = "N";
        LTotalGeral = 0;
    }

    void busca() {
        esvazia();
        const QString candidatos = CheckDev ? abertosNoPeriodoOu({Devolvido, DevolvidoDuasVezes}) : abertosNoPeriodo;
        DBGrid.carrega(leFiltrada(*this, chequesOnde(candidatos)));
        LTotalGeral = DBGrid.linhas().soma("VALOR_CHE");
        DBGrid.indice() >= 0 ? DBGrid.focaliza() : Periodo.inicio.focaliza();
    }

    void deposita() {
        exige(!EdtCodConta.vazio(), "Digite Número da Conta", EdtCodConta);
        exige(EdtDataDep.data().isValid(), "Data Inválida", EdtDataDep);
        confereCampos();
        const std::vector<Linha> cheques = DBGrid.selecionadas();
        exige(!cheques.empty(), "Selecione o(s) Cheques");
        const Deposito deposito{EdtCodConta.codigo(), EdtCodConta.nome(), EdtDataDep.data()};
        tentaEscrever(*this, "Erro ao Depositar os Cheques", [&](Transacao& t) { depositaCheques(t, cheques, deposito); });
        busca();
        DBGrid.clearSelection();  // or a second click would deposit the cheque that has moved up
    }
};

static Tela tela = Tela::de<TFrmDeposito>();
