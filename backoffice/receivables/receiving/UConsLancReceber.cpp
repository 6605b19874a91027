#include "backoffice/receivables/instalments/parcela.h"
#include "core/forms/filtros.h"
#include "core/forms/leitura_filtrada.h"
#include "listas.h"

using namespace receber;

// Gives an open instalment back; with CANCELAR "S" it lists received ones, and cancels their receipt.
struct TFrmConsLancReceber : TForm {
    enum Modo { Emissao, Vencimento, Codigo, Cliente, Documento };

    Janela janela{this, "Consulta de Lançamento do Contas a Receber", 12};
    Filtros filtros{this};
    TComboBox ComboCons{&filtros, "Consultar por", "",
        {{"DATA EMISSÃO"}, {"DATA VENCIMENTO"}, {"CÓDIGO"}, {"CLIENTE"}, {"NÚMERO DOCUMENTO"}}, {.colunas = 2}};
    TAlignEdit EdtCodigo{&filtros, "Código", "", {.tamanho = 9, .colunas = 4}};
    TUmOuTodos EdtCodCli{&filtros, "Cliente", "TFrmConsCli", "R.COD_CLI", {}, {.falta = "Digite o código do cliente", .colunas = 4}};
    TEdit EdtDocumento{&filtros, "Documento", "", {.tamanho = 20, .colunas = 4}};
    TPeriodo Periodo{&filtros, "Emissão", "R.DATA_CTR"};
    TEmpresas CheckEmp{&filtros, "R.COD_EMP + 0", {.colunas = 2}};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this,
        {{"CÓD.", "COD_CTR"}, {"PARC", "PARCELA_CTR"}, {"SEQ.", "SEQUENCIA_CTR"}, {"EMP", "COD_EMP"}, {"TIPO", "DESCRICAO"},
            {"EMISSÃO", "DATA_CTR"}, {"VENCTO.", "VENCTO_CTR"}, {"DATA PAGTO.", "DTPAGTO_CTR"}, {"VLR. BRUTO", "VALOR_CTR"},
            {"DEVOL.", "DEVOLUCAO_CTR"}, {"CLIENTE", "NOME_CLI"}, {"ACRÉSCIMO", "ACRESCIMO_CTR"}, {"DESCONTO", "DESCONTO_CTR"},
            {"ACRÉS.REC.", "ACRESCIMO_RECEBIDO_CTR"}, {"DESC.CONCEDIDO", "DESCONTO_CONCEDIDO_CTR"}, {"VALOR PAGO", "VLRPAGO_CTR"},
            {"DOCUMENTO", "NUMDOCUMENTO_CTR"}, {"VENDA", "COD_VENDA"}, {"OBSERVAÇÃO", "OBS_CTR"}, {"TIPO COBRANÇA", "NOME_COB"}},
        {.linhas = 14, .chave = {"COD_CTR", "SEQUENCIA_CTR"}}};
    TBotao BtnAcao{this, "&Localizar", "", [this] { cancela ? cancelaRecebimento() : localiza(); }, {.principal = true}};
    TSair BtnSair{this};

    bool cancela = false;
    FiltrosDaLista buscados;

    TFrmConsLancReceber() {
        DBGrid.aoEscolher = [this] { BtnAcao.clica(); };
        ComboCons.aoMudar([this] {
            EdtCodigo.limpa();
            EdtCodCli.limpa();
            EdtDocumento.limpa();
            if (comPeriodo()) {
                Periodo.inicio.limpa();
                Periodo.fim.limpa();
            }
        });
    }

    int modo() const { return ComboCons.indice(); }
    bool comPeriodo() const { return modo() == Emissao || modo() == Vencimento || modo() == Cliente; }

    void abre(const Linha& valores) override {
        ComboCons.escolhe(-1);
        cancela = valores.ou("CANCELAR").sim();
        if (cancela) {
            setWindowTitle("Cancelamento de Recebimento");
            BtnAcao.rotula("&Cancelar");
        }
    }

    void acerta() override {
        EdtCodigo.mostra(modo() != Cliente && modo() != Documento);
        EdtCodigo.libera(modo() == Codigo);
        EdtCodCli.mostra(modo() == Cliente);
        EdtDocumento.mostra(modo() == Documento);
        Periodo.libera(comPeriodo());
        Periodo.inicio.rotula(modo() == Vencimento ? "Vencimento" : "Emissão");
        Periodo.sobre(modo() == Vencimento ? "R.VENCTO_CTR" : "R.DATA_CTR");
        BtnAcao.libera(DBGrid.indice() >= 0);
    }

    void demonstra() override {
        ComboCons.escolhe(Emissao);
        Periodo.inicio = QDate::currentDate().addDays(-60);
        BtnOK.clica();
    }

    void busca() {
        exige(modo() >= 0, "Escolha o tipo de consulta", ComboCons);
        exige(modo() != Codigo || !EdtCodigo.vazio(), "Digite o Código do Lançamento", EdtCodigo);
        buscados = filtrosDe(*this);
        if (modo() == Codigo) buscados.onde << "R.COD_CTR = :CODIGO";
        if (modo() == Documento) buscados.onde << "R.NUMDOCUMENTO_CTR = :DOCUMENTO";
        if (cancela) buscados.onde << "R.DTPAGTO_CTR + 0 IS NOT NULL";
        buscados.valores.junta({{"CODIGO", EdtCodigo}, {"DOCUMENTO", EdtDocumento.texto().trimmed()}});
        buscados.ordem = QStringList{modo() == Codigo ? "R.COD_CTR" : modo() == Vencimento ? "R.VENCTO_CTR" : "R.DATA_CTR"};
        DBGrid.esvazia();
        lista();
    }

    void lista() {
        DBGrid.carrega(leParaALista(
            "SELECT R.*, C.NOME_CLI, B.NOME_COB, L.DESCRICAO FROM PARCELAS_A_RECEBER R LEFT JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI "
            "LEFT JOIN TIPO_COBRANCA B ON B.COD_COB = R.COD_COB "
            "LEFT JOIN CLASSIFICACAO_CONTAS_RECEBER L ON L.CODIGO = R.CODIGO_CLASSIFICACAO" +
                clausulaOnde(buscados) + " ORDER BY " + buscados.ordem[0] + ", R.COD_CTR, R.SEQUENCIA_CTR",
            buscados.valores));
        DBGrid.focaliza();
    }

    void localiza() {
        exigeEmAberto(DBGrid.atual());
        devolve(DBGrid.atual());
    }

    void cancelaRecebimento() {
        Tela::executa("TFrmCancelaRecebimento", DBGrid.atual());
        lista();
    }
};

static Tela tela = Tela::de<TFrmConsLancReceber>();
