#include "UPagamento.h"
#include "core/forms/leitura_filtrada.h"
#include "lista_de_contas.h"

struct TFrmContasPagarPag : TForm {
    Janela janela{this, "Contas a Pagar - Pagamento", 12};
    Filtros filtros{this};
    TComboBox ComboCons{&filtros, "Consultar por", "", {{"DATA"}, {"FORNECEDOR"}}, {.colunas = 2}};
    TPeriodo Periodo{&filtros, "Vencimento", "C.DTVENCTO_CTP"};
    TUmOuTodos EdtCodFor{&filtros, "Fornecedor", "TFrmConsFor", "C.COD_FOR", {},
        {.falta = "Digite o código do fornecedor", .colunas = 6, .naoCadastrado = "Fornecedor não Cadastrado"}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP", {.inicial = "S", .novaLinha = true}};
    TCheckBox CheckPendente{&filtros, "Somente os Títulos Pendentes"};
    TDBGrid DBGrid{this,
        {{"CÓD.", "COD_CPT"}, {"SEQ", "SEQUENCIA_CTP"}, {"NÚM.DOC.", "NUM_DOC_CTP"}, {"VENCIMENTO", "DTVENCTO_CTP"},
            {"EMISSÃO", "DATA_CTP"}, {"VALOR", "VALOR_CTP"}, {"FORNECEDOR", "RAZAO_FOR"}, {"TIPO DOCUMENTO", "TIPO_DOC_CTP"},
            pagar::colunaDoCentroDeCusto(), {"CENTRO DE CUSTO", "CENTRO_CUSTO"}, {"OBS", "OBS_CTP"}, {"EMP", "COD_EMP"}},
        {.linhas = 11, .varias = true}};
    TFigura LTotal{this, "Total a Pagar:", TFigura::Escura};
    TBotao BtnPagar{this, "&Pagar", "", [this] { paga(); }, {.principal = true}};
    pagar::ListaDeContas lista{DBGrid, [this] { busca(); }, "&Itens Entradas"};
    TSair BtnSair{this};

    TFrmContasPagarPag() {
        ComboCons.aoMudar([this] { EdtCodFor.limpa(); });
        EdtCodFor.aoMudar([this] { DBGrid.esvazia(); });  // nobody pays one supplier's bills under another's name
        DBGrid.setStatusTip("Shift, Ctrl e Ctrl+A selecionam várias contas");
    }

    void abre(const Linha&) override { Periodo.inicio = pagar::inicioDasAbertas(); }

    void acerta() override {
        EdtCodFor.libera(ComboCons.indice() == 1);
        BtnPagar.libera(DBGrid.indice() >= 0);
        LTotal = DBGrid.linhas().soma("VALOR_CTP");
        lista.acerta();
    }

    void busca() {
        DBGrid.esvazia();
        confereCampos();
        exige(Periodo.inicio.data() <= Periodo.fim.data(), "A data final não pode ser menor que a data incial", Periodo.fim);
        DBGrid.carrega(leFiltrada(*this, QString(pagar::sqlDasContas) + " WHERE {ONDE} AND C.DTPAGTO_CTP IS NULL" +
                                             (CheckPendente ? " AND C.DUPLICATA_PENDENTE = 'S'" : "") +
                                             " ORDER BY C.DTVENCTO_CTP, C.COD_CPT, C.SEQUENCIA_CTP"));
        if (DBGrid.indice() >= 0) DBGrid.focaliza();
    }

    void paga() {
        const std::vector<Linha> contas = DBGrid.selecionadas();
        exige(!contas.empty(), "Selecione a(s) Contas");
        if (!TFrmPagamento(contas).executa().vazia()) busca();
    }

    void demonstra() override {
        Periodo.inicio = QDate::currentDate().addDays(-30);
        BtnOK.clica();
    }
};

static Tela tela = Tela::de<TFrmContasPagarPag>();
