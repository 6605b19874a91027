#include "core/common/money/juros.h"
#include "core/forms/telas.h"
#include "core/reports/lista_impressa.h"
#include "platform/base/datas.h"
#include "selecao.h"

using namespace pessoas;

static void poePorCliente(Relatorio& cartas, const Tabela& parcelas) {
    Tabela clientes(parcelas.colunas());
    std::map<int, Tabela> dividas;
    for (const Linha& parcela : parcelas) {
        const auto [dele, primeira] = dividas.try_emplace(parcela["COD_CLI"].inteiro(), parcelas.colunas());
        if (primeira) clientes.acrescenta(parcela);
        dele->second.acrescenta(parcela);
    }
    cartas.dados("CLIENTES", std::move(clientes));
    cartas.dados("PARCELAS", [dividas](const Linha& cliente) { return dividas.at(cliente["COD_CLI"].inteiro()); });
}

// Opened with the values of `parcelasACobrar`.
struct TFrmMalaSel : TForm {
    Janela janela{this, "Mala Direta [Registros Selecionados]", 9};
    Filtros filtros{this};
    TCodigo EdtCodCarta{&filtros, "Cod.Carta", "", "TFrmConsCartas", {.colunas = 4}};
    TRadioGroup RdgOrdem{&filtros, "Ordem para Impressão", "", {{"Código"}, {"Nome"}}};
    TCheckBox CheckParcelas{&filtros, "Imprimir as Parcelas", "", {.inicial = "S"}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_CLI"}, {"NOME", "NOME_CLI"}, {"ENDEREÇO", "ENDRES_CLI"}, {"BAIRRO", "BAIRES_CLI"}, {"CIDADE", "CIDRES_CLI"}},
        {.linhas = 12, .chave = {"COD_CLI"}, .busca = "NOME_CLI"}};

    TCodigo EdtCodCli{this, "Cod.Cliente", "", "TFrmConsCli", {.colunas = 6}};
    TBotao BtnOK{this, "&OK", "", [this] { inclui(); }, {.naFolha = true}};
    TBotao BtnVolta{this, "Vol&ta", "", [this] { volta(); }, {.desiste = true, .naFolha = true}};

    TBotao BtnIncluir{this, "&Incluir", "", [this] {
                          incluindo = true;
                          EdtCodCli.focaliza();
                      }};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TBotao BtnLimpar{this, "&Limpar", "", [this] { limpa(); }};
    TBotao BtnVis{this, "&Visualizar", "", [this] { imprimeRelatorio(cartas(), ListaImpressa::NaTela); }, {.principal = true}};
    TSair BtnSair{this};

    Linha cobranca;
    bool incluindo = false;

    TFrmMalaSel() {
        RdgOrdem.aoMudar([this] { lista(); });
    }
    void abre(const Linha& valores) override {
        cobranca = valores;
        lista();
    }
    void acerta() override {
        DBGrid.mostra(!incluindo);
        for (Peca* peca : std::vector<Peca*>{&EdtCodCli, &BtnOK, &BtnVolta}) peca->mostra(incluindo);
        BtnIncluir.libera(!incluindo);
        BtnLimpar.libera(!incluindo);
        BtnExcluir.libera(!incluindo && DBGrid.indice() >= 0);
    }

    // Namesakes are told apart by their codes: each gets his own letter.
    QString ordem() const { return RdgOrdem.indice() == 0 ? " ORDER BY C.COD_CLI" : " ORDER BY C.NOME_CLI, C.COD_CLI"; }

    void lista() {
        DBGrid.carrega(
            leTabela("SELECT COD_CLI, NOME_CLI, ENDRES_CLI, BAIRES_CLI, CIDRES_CLI FROM CLIENTE C WHERE SELECIONADO_CLI = 'S'" + ordem()));
    }

    void mudaSelecao(const QString& erro, const std::function<void(Transacao&)>& mudanca) {
        comErro(erro, [&] { escreve(mudanca); });
        lista();
    }
    void inclui() {
        exige(!EdtCodCli.vazio(), "Digite o Código do Cliente", EdtCodCli);
        mudaSelecao("Erro ao incluir o cliente", [this](Transacao& t) { Seleciona(t, EdtCodCli); });
        EdtCodCli.limpa();
        EdtCodCli.focaliza();
    }
    void volta() {
        incluindo = false;
        EdtCodCli.limpa();
        lista();
        DBGrid.focaliza();
    }
    void exclui() {
        mudaSelecao("Erro ao excluir o cliente da lista", [this](Transacao& t) { Seleciona(t, DBGrid.atual()["COD_CLI"], false); });
    }
    void limpa() {
        if (pergunta("Limpar a Seleção?", "Atenção")) mudaSelecao("Erro ao limpar a seleção", LimpaSelecao);
    }

    Relatorio cartas() {
        exige(!EdtCodCarta.vazio(), "Digite o código da carta", EdtCodCarta);
        const QDate hoje = QDate::currentDate();
        Tabela parcelas = leTabela(
            "SELECT R.COD_CTR, R.DATA_CTR, R.VENCTO_CTR, R.VALOR_CTR, R.LIQUIDO, R.JUROS_ATRASO, R.DIAS_CARENCIA, C.COD_CLI, C.NOME_CLI, "
            "C.ENDRES_CLI, C.NUMRES_CLI, C.BAIRES_CLI, C.CIDRES_CLI, C.ESTRES_CLI, C.CEPRES_CLI "
            "FROM PARCELAS_A_RECEBER R JOIN CLIENTE C ON C.COD_CLI = R.COD_CLI WHERE C.SELECIONADO_CLI = 'S' AND " +
                QString(parcelasACobrar) + ordem() + ", R.VENCTO_CTR, R.COD_CTR",
            cobranca);
        comJuros(parcelas, hoje);

        Relatorio impresso("Report\\Carta.fr3");
        poePorCliente(impresso, parcelas);
        comErro("Erro ao buscar os dados da empresa", [&] {
            impresso.registro("EMPRESA",
                leLinha("SELECT FANTASIA_EMP, END_EMP, BAI_EMP, CEP_EMP, CID_EMP, EST_EMP FROM EMPRESA WHERE COD_EMP = :CODEMP"));
        });
        comErro("Erro ao buscar o conteúdo da carta", [&] {
            const Linha carta = leLinha("SELECT CONTEUDO_CARTA FROM CARTAS WHERE COD_CARTA = :C", {{"C", EdtCodCarta}});
            exige(!carta.vazia(), "Carta não Cadastrada", EdtCodCarta);
            impresso.variavel("conteudo", carta["CONTEUDO_CARTA"]);
        });
        impresso.variavel("hoje", formataData(hoje, u"d 'de' mmmm 'de' yyyy")).variavel("comParcelas", CheckParcelas.valor());
        return impresso;
    }
};

static Tela tela = Tela::de<TFrmMalaSel>();
