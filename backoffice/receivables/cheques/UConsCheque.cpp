#include "cheques.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/telas.h"

using namespace receber;

// The registry's lookup. It reads every row that it finds, because it totals them.
struct TFrmConsCheque : TForm {
    enum Por { Codigo, Cliente, CodigoDoBanco, Emissao, Vencimento, Numero };

    Janela janela{this, "Consulta de Cheques", 12};
    Filtros filtros{this};
    TComboBox ComboCons{&filtros, "Consultar por", "",
        {{"CÓDIGO"}, {"CLIENTE"}, {"BANCO"}, {"DATA EMISSÃO"}, {"DATA VENCIMENTO"}, {"NUM.CHEQUE"}}, {.colunas = 2}};
    TAlignEdit EdtCodigo{&filtros, "Código", "", {.tamanho = 9, .colunas = 2}};
    TEdit EdtNumero{&filtros, "Número do Cheque", "", {.tamanho = 10, .colunas = 2}};
    TUmOuTodos EdtCliente{&filtros, "Cliente", "TFrmConsCli", ":CLIENTE", "", {.falta = "Digite o Código do Cliente"}};
    TUmOuTodos EdtBanco{&filtros, "Banco", "TFrmConsBanco", "C.COD_BANCO", "", {.falta = "Digite o Código do Banco"}};
    TPeriodo Periodo{&filtros, "Período", ""};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"CÓD.", "COD_CHE"}, {"BANCO", "NOME_BAN"}, {"CLIENTE", "NOME_CLI"}, {"EMITENTE", "EMITENTE"}, {"AGÊNCIA", "AGENCIA_CHE"},
            {"CONTA", "CONTA_CHE"}, {"NUMERO", "NUMERO_CHE"}, {"EMISSÃO", "EMISSAO_CHE"}, {"VENCIMENTO", "VENCTO_CHE"},
            {"VALOR", "VALOR_CHE"}, {"PRI DEP.", "PRIDEP_CHE"}, {"PRI DEV.", "PRIDEV_CHE"}, {"SEG.DEP", "SEGDEP_CHE"},
            {"SEG.DEV.", "SEGDEV_CHE"}, {"PAGAMENTO", "PAGTODEV_CHE"}, {"OBSERVAÇÃO", "OBS_CHE"}, {"CONTA DEPOSITO", "NOME_CONTA"}},
        {.linhas = 12}};
    TFigura Ladepositar{this, "A Depositar"}, LDepositados{this, "Depositados"}, Ldevolvidos{this, "Devolvidos"}, LPagos{this, "Pagos"};
    TFigura LTotal{this, "Total", TFigura::Escura};
    TBotao BtnLocalizar{this, "&Localizar", "", [this] { devolve(DBGrid.atual()); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmConsCheque() {
        DBGrid.aoEscolher = [this] { BtnLocalizar.clica(); };
        ComboCons.aoMudar([this] {
            for (Campo* campo :
                std::initializer_list<Campo*>{&EdtCodigo, &EdtNumero, &EdtCliente, &EdtBanco, &Periodo.inicio, &Periodo.fim})
                campo->limpa();
        });
    }

    void abre(const Linha&) override {
        ComboCons.lembra("ComboCons");
        totaliza();
    }
    void demonstra() override { BtnOK.clica(); }

    void acerta() override {
        const int por = ComboCons.indice();
        EdtCodigo.mostra(por == Codigo);
        EdtNumero.mostra(por == Numero);
        EdtCliente.mostra(por == Cliente);
        EdtBanco.mostra(por == CodigoDoBanco);
        Periodo.mostra(por == Emissao || por == Vencimento);
        Periodo.sobre(colunaDoPeriodo());
        Periodo.inicio.rotula(por == Emissao ? "Emissão" : "Vencimento");
        BtnLocalizar.libera(DBGrid.indice() >= 0);
    }

    QString colunaDoPeriodo() const { return ComboCons.indice() == Emissao ? "C.EMISSAO_CHE" : "C.VENCTO_CHE"; }

    void busca() {
        QString onde = "TRUE";
        if (EdtCodigo.visivel() && !EdtCodigo.vazio()) onde = "C.COD_CHE = :CODIGO";
        if (EdtNumero.visivel()) onde = "C.NUMERO_CHE = :NUMERO";
        if (EdtCliente.visivel()) onde = doClienteOuEmitente;
        const QString ordem = Periodo.visivel() ? colunaDoPeriodo() + ", C.COD_CHE" : "C.COD_CHE";
        DBGrid.carrega(leFiltrada(*this, chequesOnde(onde, ordem), {{"CODIGO", EdtCodigo}, {"NUMERO", EdtNumero}}));
        totaliza();
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void totaliza() {
        Currency doGrupo[DevolvidoDuasVezes + 1], total;
        for (const Linha& cheque : DBGrid.linhas()) {
            doGrupo[cheque["GRUPO"].inteiro()] += cheque["VALOR_CHE"].moeda();
            total += cheque["VALOR_CHE"].moeda();
        }
        Ladepositar = doGrupo[EmAberto];
        LDepositados = doGrupo[Depositado] + doGrupo[Redepositado];
        Ldevolvidos = doGrupo[Devolvido] + doGrupo[DevolvidoDuasVezes];
        LPagos = doGrupo[Pago];
        LTotal = total;
    }
};

// The menu's: what happened in a period.
struct TFrmConsCheques : TForm {
    Janela janela{this, "Consulta de Cheques", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", ""};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP"};
    TFiltro RDG{&filtros, "Cheques",
        {{"Em aberto", abertosNoPeriodo}, {"Devolvidos", devolvidosNoPeriodo}, {"Pagos", pagosNoPeriodo},
            {"Depositados", depositadosNoPeriodo}},
        {.colunas = 2}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.EMP", "COD_EMP"}, {"COD.CHE", "COD_CHE"}, {"VALOR", "VALOR_CHE"}, {"CLIENTE", "NOME_CLI"}, {"EMITENTE", "EMITENTE"},
            {"BANCO", "NOME_BAN"}, {"AGÊNCIA", "AGENCIA_CHE"}, {"CONTA", "CONTA_CHE"}, {"NÚMERO", "NUMERO_CHE"}, {"EMISSÃO", "EMISSAO_CHE"},
            {"VENCIMENTO", "VENCTO_CHE"}, {"PRI.DEP", "PRIDEP_CHE"}, {"PRI.DEV", "PRIDEV_CHE"}, {"SEG.DEP", "SEGDEP_CHE"},
            {"SEG.DEV", "SEGDEV_CHE"}, {"PAGTO.DEV", "PAGTODEV_CHE"}, {"CONTA DEPOSITO", "NOME_CONTA"}, {"OBS", "OBS_CHE"}},
        {.linhas = 12}};
    TFigura LTotal{this, "Total", TFigura::Escura};
    TSair BtnSair{this};

    void abre(const Linha&) override { LTotal = 0; }
    void demonstra() override {
        Periodo.fim = QDate::currentDate().addDays(30);
        BtnOK.clica();
    }

    void busca() {
        DBGrid.carrega(leFiltrada(*this, chequesOnde("TRUE", RDG.sql() == pagosNoPeriodo ? "C.PAGTODEV_CHE, C.COD_CHE" : porVencimento)));
        LTotal = DBGrid.linhas().soma("VALOR_CHE");
    }
};

static Tela telas[] = {Tela::de<TFrmConsCheque>(), Tela::de<TFrmConsCheques>()};
