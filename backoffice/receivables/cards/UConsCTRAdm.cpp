#include "cartoes_a_receber.h"

using namespace receber;

// The lookup of the manual entry: it gives back an open instalment.
struct TFrmConsCTRAdm : TForm {
    enum Por { Emissao, Vencimento, Codigo, Bandeira, Cliente };

    Janela janela{this, "Consulta de Contas a Receber Administradora", 12};
    Filtros filtros{this};
    TComboBox ComboCons{
        &filtros, "Consultar por", "", {{"DATA EMISSÃO"}, {"DATA VENCIMENTO"}, {"CÓDIGO"}, {"BANDEIRA"}, {"CLIENTE"}}, {.colunas = 2}};
    TAlignEdit EdtCodigo{&filtros, "Código", "", {.falta = "Digite o Código do Lançamento", .tamanho = 9, .colunas = 2}};
    TAdministradora EdtCodAdm{&filtros, "Digite o código da Administradora", "Banceira não cadastrada"};
    TBandeiraDaAdministradora ComboBandeira{&filtros, EdtCodAdm};
    TUmOuTodos EdtCodCli{&filtros, "Cliente", "TFrmConsCli", "C.COD_CLI", "",
        {.falta = "Digite o código do cliente", .naoCadastrado = "Cliente não cadastrado"}};
    TPeriodo Periodo{&filtros, "Emissão", ""};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP", {.inicial = "S"}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"CODIGO", "CODIGO"}, {"PARC.", "PARCELA"}, {"EMISSAO", "EMISSAO"}, {"VENCIMENTO", "VENCIMENTO"}, {"VALOR", "VALOR"},
            {"CLIENTE", "NOME_CLI"}, {"ADMINISTRADORA", "ADMINISTRADORA"}, {"BANDEIRA", "BANDEIRA"}, {"TAXA", "TAXA"},
            emDinheiro("LÍQUIDO", "LIQUIDO"), {"DOCUMENTO", "DOCUMENTO"}, {"DT PAGAMENTO", "DATA_PAGAMENTO"}, {"CAIXA", "COD_CAI"},
            {"EMP", "COD_EMP"}, {"COD.VENDA", "COD_VEN"}, {"VALOR PAGO", "VALOR_PAGO"}},
        {.linhas = 12}};
    TBotao BtnLocalizar{this, "&Localizar", "", [this] { escolhe(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmConsCTRAdm() {
        DBGrid.aoEscolher = [this] { BtnLocalizar.clica(); };
        ComboCons.aoMudar([this] {
            for (Campo* campo : std::initializer_list<Campo*>{&EdtCodigo, &EdtCodAdm, &EdtCodCli, &Periodo.inicio, &Periodo.fim})
                campo->limpa();
        });
    }

    void abre(const Linha&) override { Periodo.inicio.focaliza(); }
    void demonstra() override {
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }

    QString colunaDoPeriodo() const { return ComboCons.indice() == Vencimento ? "C.VENCIMENTO" : "C.EMISSAO"; }

    void acerta() override {
        const int por = ComboCons.indice();
        EdtCodigo.mostra(por == Codigo);
        EdtCodAdm.mostra(por == Bandeira);
        EdtCodCli.mostra(por == Cliente);
        Periodo.mostra(por != Codigo);
        Periodo.sobre(colunaDoPeriodo());
        Periodo.inicio.rotula(por == Vencimento ? "Vencimento" : "Emissão");
        BtnLocalizar.libera(DBGrid.indice() >= 0);
    }

    void busca() {
        const QString onde = EdtCodigo.visivel() ? "C.CODIGO = :CODIGO" : "TRUE";
        DBGrid.carrega(buscaCartoes(*this, onde, colunaDoPeriodo() + ", C.CODIGO", {{"CODIGO", EdtCodigo}}));
        DBGrid.focaliza();
    }

    void escolhe() {
        exige(DBGrid.atual()["DATA_PAGAMENTO"].nulo(), parcelaPaga);
        devolve(DBGrid.atual());
    }
};

// The menu's: one administrator in a period.
struct TFrmConsAdmCartaoCred : TForm {
    Janela janela{this, "Consulta do Contas a Receber [Adm.Cartão de Crédito]", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", ""};
    TAdministradora EdtCodAdm{&filtros};
    TRadioGroup RdgTipo{&filtros, "Tipo", "", {{"A Receber", "C.VENCIMENTO"}, {"Recebidas", "C.DATA_PAGAMENTO"}, {"Todas", "C.EMISSAO"}}};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"COD.", "CODIGO"}, {"EMISSÃO", "EMISSAO"}, {"VENCTO", "VENCIMENTO"}, {"PAGTO.", "DATA_PAGAMENTO"}, {"VALOR", "VALOR"},
            {"TAXA", "TAXA"}, emDinheiro("LIQUIDO", "LIQUIDO"), {"ACRÉSC.", "ACRESCIMO"}, {"DESCONTO", "DESCONTO"},
            {"VL.PAGO", "VALOR_PAGO"}, {"DOCUMENTO", "DOCUMENTO"}, {"CLIENTE", "NOME_CLI"}, {"TIPO VENDA", "NOME_TPV"},
            {"VENDA", "COD_VEN"}, {"EMP", "COD_EMP"}, {"CAIXA", "COD_CAI"}},
        {.linhas = 12}};
    TotaisDosCartoes totais{this};
    TSair BtnSair{this};

    void abre(const Linha&) override { totais.soma({}); }
    void acerta() override { Periodo.sobre(RdgTipo.texto()); }
    void demonstra() override {
        Periodo.fim = QDate::currentDate().addDays(30);
        EdtCodAdm = 1;
        BtnOK.clica();
    }

    void busca() {
        const QString onde = RdgTipo.indice() == 0 ? "C.DATA_PAGAMENTO IS NULL" : "TRUE";
        DBGrid.carrega(buscaCartoes(*this, onde, RdgTipo.texto() + ", C.CODIGO"));
        totais.soma(DBGrid.linhas());
    }
};

static Tela telas[] = {Tela::de<TFrmConsCTRAdm>(), Tela::de<TFrmConsAdmCartaoCred>()};
