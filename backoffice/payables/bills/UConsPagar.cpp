#include "core/forms/leitura_filtrada.h"
#include "lista_de_contas.h"

struct TFrmConsPagar : TForm {
    Janela janela{this, "Consulta de Contas a Pagar", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "C.DTVENCTO_CTP"};
    TRadioGroup RDG{&filtros, "Contas", "", {{"Pagas"}, {"A Pagar"}}, {.inicial = "A Pagar"}};
    TUmOuTodos EdtCodFor{
        &filtros, "Fornecedor", "TFrmConsFor", "C.COD_FOR", {}, {.colunas = 6, .naoCadastrado = "Fornecedor não Cadastrado"}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP", {.inicial = "S", .novaLinha = true}};
    TCheckBox CheckPendente{&filtros, "Somente os Títulos Pendentes"};
    TDBGrid DBGrid{this,
        {{"CÓD.", "COD_CPT"}, {"SEQ", "SEQUENCIA_CTP"}, {"NUM.DOC.", "NUM_DOC_CTP"}, {"EMISSÃO", "DATA_CTP"},
            {"VENCIMENTO", "DTVENCTO_CTP"}, {"DATA PAGTO.", "DTPAGTO_CTP"}, {"FORNECEDOR", "RAZAO_FOR"}, {"VALOR", "VALOR_CTP"},
            {"TIPO DOCUMENTO", "TIPO_DOC_CTP"}, {"VALOR PAGO", "VALOR_PAGO_CTP"}, {"DESCONTO", "DESCONTO_CTP"},
            {"ACRÉSCIMO", "ACRESCIMO_CTP"}, {"CONTA", "CODIGO_FORMA_PAGAMENTO"}, {"CHEQUE", "CHEQUE"},
            {"CENTRO CUSTO", "CODIGO_CENTRO_CUSTO"}, {"OBS", "OBS_CTP"}, {"EMP", "COD_EMP"}},
        {.linhas = 11}};
    TFigura LTotal{this, "Total:", TFigura::Escura};
    pagar::ListaDeContas lista{DBGrid, [this] { busca(); }};
    TSair BtnSair{this};
    QDate proposto = QDate::currentDate();

    TFrmConsPagar() {
        RDG.aoMudar([this] { propoeInicio(); });
    }

    void abre(const Linha&) override { propoeInicio(); }
    void acerta() override { lista.acerta(); }

    bool pagas() const { return RDG.indice() == 0; }

    void propoeInicio() {
        if (Periodo.inicio.data() != proposto) return;  // a day that was typed stays
        Periodo.inicio = proposto = pagas() ? QDate::currentDate() : pagar::inicioDasAbertas();
    }

    void busca() {
        const QString data = pagas() ? "C.DTPAGTO_CTP" : "C.DTVENCTO_CTP";
        Periodo.sobre(data);
        DBGrid.carrega(leFiltrada(*this, QString(pagar::sqlDasContas) + " WHERE {ONDE}" + (pagas() ? "" : " AND C.DTPAGTO_CTP IS NULL") +
                                             (CheckPendente ? " AND C.DUPLICATA_PENDENTE = 'S'" : "") + " ORDER BY " + data +
                                             ", C.COD_CPT, C.SEQUENCIA_CTP"));
        LTotal = DBGrid.linhas().soma(pagas() ? "VALOR_PAGO_CTP" : "VALOR_CTP");
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void demonstra() override {
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmConsPagar>();
