#include "cheques.h"
#include "core/common/money/confirmacao.h"
#include "core/forms/leitura_filtrada.h"
#include "core/forms/telas.h"
#include "core/forms/tenta_escrever.h"
#include "lista_de_cheques.h"

using namespace receber;

static void imprimeRepasse(int repasse, const QString& destino) {
    emLista({.titulo = QString("Relatório de Cheques - Repasse: %1").arg(repasse, 6, 10, QChar('0')),
                .filtros = {"Repassados para: " + destino},
                .colunas = colunasDosCheques(),
                .total = "Total:"},
        leTabela(QString(sqlDosCheques) + " WHERE C.COD_REPASSE = :REPASSE ORDER BY " + porVencimento, {{"REPASSE", repasse}}));
}

static bool marcado(const Linha& cheque) { return cheque["SELECIONADO_CHE"].sim(); }
static std::vector<Icone> sinalDaMarca(const Linha& cheque) { return {marcado(cheque) ? Icone::Visto : Icone::Nenhum}; }

struct TFrmRepasseCheque : TForm {
    Janela janela{this, "Repasse de Cheques", 12};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Vencimento", ""};
    TCheckBox CheckDev{&filtros, "Incluir Cheques Devolvidos", "", {.inicial = "S"}};
    TEmpresas CheckEmp{&filtros, "C.COD_EMP"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid1{this,
        {{.titulo = "", .sinais = sinalDaMarca}, {"COD.", "COD_CHE"}, {"AGÊNCIA", "AGENCIA_CHE"}, {"CONTA", "CONTA_CHE"},
            {"NÚMERO", "NUMERO_CHE"}, {"VALOR", "VALOR_CHE"}, {"BANCO", "NOME_BAN"}, {"CLIENTE", "NOME_CLI"}, {"EMITENTE", "EMITENTE"},
            {"EMISSÃO", "EMISSAO_CHE"}, {"VENCTO", "VENCTO_CHE"}, {"PRI DEP.", "PRIDEP_CHE"}, {"PRI DEV.", "PRIDEV_CHE"},
            {"SEG DEP", "SEGDEP_CHE"}, {"SEG DEV", "SEGDEV_CHE"}, {"PAGTO", "PAGTODEV_CHE"}, {"EMP", "COD_EMP"},
            {"OSBSERVAÇÃO", "OBS_CHE"}},
        {.linhas = 10, .chave = {"COD_CHE"}}};
    TEdit EdtDestino{this, "Destino", "", {.tamanho = 60, .colunas = 5}};
    TCurrencyEdit EdtTotal{this, "Total", "", {.soLeitura = true, .colunas = 2}};
    TDateEdit EdtDataRepasse{this, "Data p/Repasse", "", {.inicial = QDate::currentDate(), .colunas = 2}};
    TAlignEdit EdtCod{this, "Cód.Repasse", "", {.soLeitura = true, .colunas = 2}};
    TBotao BtnGrava{this, "O&K", "", [this] { repassa(); }, {.principal = true}};
    TSair BtnSair{this};
    TLegenda legenda{this, {{.texto = "Marcado para o repasse", .letra = vermelho}}};

    TFrmRepasseCheque() {
        DBGrid1.aoEscolher = [this] { alternaMarca(); };
        DBGrid1.corDoTexto = [](const Linha& cheque) { return marcado(cheque) ? vermelho : tinta; };
        DBGrid1.setStatusTip("Enter ou duplo clique marca e desmarca; Tab vai ao destino");
    }

    void abre(const Linha&) override { Periodo.inicio = inicioDosAbertos(); }
    void demonstra() override {
        Periodo.fim = QDate::currentDate().addDays(30);
        BtnOK.clica();
    }

    void acerta() override {
        for (Peca* peca : std::initializer_list<Peca*>{&EdtDestino, &EdtDataRepasse, &BtnGrava}) peca->libera(DBGrid1.indice() >= 0);
    }

    void busca() {
        EdtDestino.limpa();
        EdtCod.limpa();
        DBGrid1.carrega(leFiltrada(*this, chequesOnde(CheckDev ? abertosNoPeriodoOu({Devolvido}) : abertosNoPeriodo)));
        EdtTotal = DBGrid1.linhas().filtra(marcado).soma("VALOR_CHE");
        DBGrid1.indice() >= 0 ? DBGrid1.focaliza() : Periodo.inicio.focaliza();
    }

    void alternaMarca() {
        const Linha cheque = DBGrid1.atual();
        escreve([&](Transacao& t) {
            t.altera("CHEQUE", {{"SELECIONADO_CHE", marcado(cheque) ? "N" : "S"}}, {{"COD_CHE", cheque["COD_CHE"]}});
        });
        busca();
    }

    void repassa() {
        exige(!EdtDestino.vazio(), "Digite o destino dos cheques", EdtDestino);
        exige(EdtDataRepasse.data().isValid(), "Data Inválida", EdtDataRepasse);
        confereCampos();
        const Tabela cheques = DBGrid1.linhas().filtra(marcado);
        exige(!cheques.vazia(), "Selecione o(s) Cheques", DBGrid1);
        const QString ato = QString("o Repasse de %1 cheque(s),").arg(cheques.tamanho());
        if (!pergunta(confirmacaoDoValor(ato, EdtTotal, {}, {}, EdtDataRepasse.data()), "Atenção")) return;
        acao([&] {
            int repasse = 0;
            comErro("Erro ao Gravar o Repasse",
                [&] { escreve([&](Transacao& t) { repasse = repassaCheques(t, cheques, EdtDestino.texto(), EdtDataRepasse.data()); }); });
            EdtCod = repasse;
            imprimeRepasse(repasse, EdtDestino.texto());
        });
        busca();
    }
};

struct TFrmConsRepasse : TForm {
    Janela janela{this, "Consulta de Repasse de Cheques"};
    Filtros filtros{this};
    TPeriodo Periodo{&filtros, "Período", "PRIDEP_CHE"};
    TBotao BtnOK{&filtros, "&OK", "", [this] { busca(); }};
    TDBGrid DBGrid{this, {{"COD.", "COD_REPASSE"}, {"DATA", "PRIDEP_CHE"}, {"TOTAL", "TOTAL"}, {"DESTINO", "DESTINO_CHE"}}};
    TBotao BtnImprimir{
        this, "&Imprimir", "", [this] { imprimeRepasse(repasse(), DBGrid.atual()["DESTINO_CHE"].texto()); }, {.principal = true}};
    TBotao BtnCancelar{this, "&Cancelar", "", [this] { cancela(); }};
    TSair BtnSair{this};

    int repasse() const { return DBGrid.atual()["COD_REPASSE"].inteiro(); }
    void demonstra() override { BtnOK.clica(); }

    void acerta() override {
        for (TBotao* botao : {&BtnImprimir, &BtnCancelar}) botao->libera(DBGrid.indice() >= 0);
    }

    void busca() {
        DBGrid.carrega(leFiltrada(*this,
            "SELECT COD_REPASSE, PRIDEP_CHE, DESTINO_CHE, SUM(VALOR_CHE) TOTAL FROM CHEQUE WHERE COD_REPASSE IS NOT NULL "
            "AND {ONDE} GROUP BY 1, 2, 3 ORDER BY 2, 1"));
        DBGrid.indice() >= 0 ? DBGrid.focaliza() : Periodo.inicio.focaliza();
    }

    void cancela() {
        if (!pergunta("Confirma o cancelamento do Repasse?", "Atenção")) return;
        tentaEscrever(*this, "Erro ao cancelar o repasse", [this](Transacao& t) { cancelaRepasse(t, repasse()); });
        busca();
    }
};

static Tela telas[] = {Tela::de<TFrmRepasseCheque>(), Tela::de<TFrmConsRepasse>()};
