#include "core/common/credit/mostra_saldo.h"
#include "core/common/release/liberacao.h"
#include "core/routines/rotinas_de_busca.h"
#include "credito_do_cliente.h"
#include "dialogo_da_venda.h"
#include "pos/counter/sale/venda_de_exemplo.h"
#include "pos/counter/sale/venda_em_curso.h"

namespace pos {

struct TFrmConsChequePDV : TFrmDaVenda {
    Janela janela{this, "Consulta de Cheque", 12};
    TCodigo EdtCodCli{this, "Cliente", "", "TFrmConsCliCheque", {.colunas = 5}};
    TEdit LTipoCredito{this, "Tipo Crédito", "", {.soLeitura = true, .colunas = 1}};
    TCurrencyEdit EdtLimite{this, "Limite de Cheque", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtChequesOK{this, "Cheques OK", "", {.soLeitura = true}};
    TCurrencyEdit EdtChequesAberto{this, "Cheques Aberto", "", {.soLeitura = true}};
    TCurrencyEdit EdtChequesDev{this, "Ch. Devolvidos", "", {.soLeitura = true}};
    TCurrencyEdit EdtSaldo{this, "Saldo Atual", "", {.soLeitura = true}};
    TEdit MemoObs{this, "Observação", "", {.soLeitura = true, .colunas = 10}};
    TRotulo LAtivo{this, "", {.colunas = 2}};
    TDBGrid DBGrid{this,
        {{"CLIENTE", "NOME_CLI"}, {"EMITENTE", "NOME_EMITENTE", 25}, {"VALOR", "VALOR_CHE"},
            {.titulo = "STATUS", .texto = [](const Linha& cheque) { return statusDoCheque(cheque).texto; }}, {"EMISSÃO", "EMISSAO_CHE"},
            {"VENCTO", "VENCTO_CHE"}, {"1º DEP.", "PRIDEP_CHE"}, {"1ª DEV.", "PRIDEV_CHE"}, {"2º DEP.", "SEGDEP_CHE"},
            {"2ª DEV.", "SEGDEV_CHE"}, {"PAGTO.", "PAGTODEV_CHE"}, {"NÚMERO", "NUMERO_CHE"}, {"AGÊNCIA", "AGENCIA_CHE"},
            {"BANCO", "NOME_BAN", 10}},
        {.linhas = 12}};
    TLegenda legenda{this, {{.texto = "Devolvido", .letra = vermelho}}};
    TBotao BtnSelecionar{this, "&Selecionar Cliente", "", [this] { seleciona(); }, {.principal = true}};
    TBotao BtnLocalizar{this, "&Localizar", "", "TFrmDadosCheque", [this] { return DBGrid.atual(); }};
    TBotao BtnCliente{this, "&Cliente", "", "TFrmDadosCadCliente", [this] { return cliente; }};
    TBotao BtnCancelar{this, "C&ancelar", "", [this] { desiste(); }, {.desiste = true}};
    TSair BtnSair{this, "Sai&r"};
    Linha cliente;

    TFrmConsChequePDV() {
        EdtCodCli.aoMudar([this] { mostra({}); });
        EdtCodCli.aoSair([this] { BuscaCheques(); });
        EdtCodCli.tecla("Return", "", [this] {
            assenta();
            if (cliente.vazia()) BuscaCheques();
        });
        DBGrid.aoEscolher = [this] { BtnLocalizar.clica(); };
        DBGrid.corDoTexto = [](const Linha& cheque) {
            return statusDoCheque(cheque).conta == StatusDoCheque::Devolvido ? vermelho : tinta;
        };
    }
    void abre(const Linha&) override { EdtCodCli = venda.iCodClienteVenda; }
    void demonstra() override {
        acao([this] { BuscaCheques(); });
    }
    void acerta() override {
        BtnSelecionar.libera(!cliente.vazia());
        BtnCliente.libera(!cliente.vazia());
        BtnLocalizar.libera(DBGrid.indice() >= 0);
    }
    Acao comoVoltar() override {
        return [this, achado = cliente] { mostra(achado); };
    }
    bool tecla(QKeyEvent& evento) override {
        if (evento.key() != Qt::Key_F2 || EdtCodCli.temFoco()) return TFrmDaVenda::tecla(evento);
        EdtCodCli.focaliza();
        return true;
    }

    void BuscaCheques() {
        if (EdtCodCli.vazio()) return;
        comErro("Erro ao buscar o cliente", [this] {
            mostra(leLinha("SELECT * FROM CLIENTE WHERE COD_CLI = :C AND TIPO_CREDITO_CLI IN ('CH', 'PC')", {{"C", EdtCodCli}}));
        });
        exige(!cliente.vazia(), "Cliente não Cadastrado", EdtCodCli);
        DBGrid.focaliza();
    }

    void mostra(const Linha& achado) {
        if (achado.vazia())
            DBGrid.esvazia();
        else
            DBGrid.carrega(leTabela(
                "SELECT H.*, C.NOME_CLI, E.NOME_CLI NOME_EMITENTE, B.NOME_BAN FROM CHEQUE H JOIN CLIENTE C ON C.COD_CLI = H.COD_CLI "
                "JOIN CLIENTE E ON E.COD_CLI = H.COD_EMITENTE JOIN BANCO B ON B.COD_BAN = H.COD_BANCO "
                "WHERE H.COD_CLI = :C OR H.COD_EMITENTE = :C ORDER BY H.EMISSAO_CHE DESC",
                {{"C", achado["COD_CLI"]}}));
        cliente = achado;
        const TotaisDeCheques totais = totalizaCheques(DBGrid.linhas());
        LAtivo.escreve(cliente["BLOQUEADO_CLI"].sim() ? "CLIENTE BLOQ." : "", vermelho);
        LTipoCredito = cliente["TIPO_CREDITO_CLI"];
        MemoObs = cliente["OBS_VENDA"].texto().simplified();
        EdtLimite = cliente["LIMITE_CHEQUE"];
        EdtChequesOK = totais.bons;
        EdtChequesAberto = totais.abertos;
        EdtChequesDev = totais.devolvidos;
        mostraSaldo(EdtSaldo, totais.saldo(EdtLimite));
    }

    void seleciona() {
        const bool controla = cliente["CONTROLAR_LIMITE"].sim(), aLiberar = precisaDeLiberacao(controla, EdtLimite, EdtSaldo);
        if (aLiberar) exige(pedeSenhaDeLiberacao(MotivoDaLiberacao::Credito));
        venda.preselecionaForma(BuscaFormaPagamento("CH"));
        // A sale that was released earlier stays so.
        poeClienteNaVenda(venda, {cliente["COD_CLI"].inteiro(), EdtSaldo, controla, aLiberar || venda.bVendaLiberada});
        venda.cPercDescontoCliente = 0;  // the agreement of a client chosen before
        devolve({{"NOME_CLI", cliente["NOME_CLI"]}, {"NOME_TPV", "CHEQUE"}});
    }

    void desiste() {
        DM.BuscaPadroes();
        EdtCodCli.limpa();
        mostra({});
        EdtCodCli.focaliza();
    }
};

static Tela tela = Tela::de<TFrmConsChequePDV>().exemplo([] {
    caixaDeExemplo();
    DM.vendaParaMudar().iCodClienteVenda = 9;
    return Linha();
});

}  // namespace pos
