#include <QApplication>

#include "campos_do_cheque.h"
#include "cheques.h"
#include "core/common/money/como_listado.h"
#include "core/common/money/titulos.h"
#include "core/forms/conferencias.h"
#include "core/forms/tenta_escrever.h"

using namespace receber;

// The cheques given for the sale COD_VEN, VALOR in all, typed while it is being closed. Each is stored at once.
struct TFrmLancCheques : TForm {
    Janela janela{this, "Lançamento dos Cheques", 9};
    Ficha ficha{"CHEQUE"};
    CamposDoCheque cheque{this};
    TEdit EdtEmitente{this, "Emitente", "EMITENTE_CHE", {.colunas = 4}};
    TEdit EdtObs{this, "Obs", "OBS_CHE", {.colunas = 4}};
    TBotao BtnOK{this, "&OK", "", [this] { grava(); }, {.principal = true, .naFolha = true}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_CHE"}, {"COD.BANCO", "COD_BANCO"}, {"BANCO", "NOME_BAN"}, {"AGÊNCIA", "AGENCIA_CHE"}, {"CONTA", "CONTA_CHE"},
            {"NÚMERO", "NUMERO_CHE"}, {"EMITENTE", "EMITENTE_CHE"}, {"VALOR", "VALOR_CHE"}, {"EMISSÃO", "EMISSAO_CHE"},
            {"VENCTO", "VENCTO_CHE"}, {"CLIENTE", "NOME_CLI"}},
        {.linhas = 6, .chave = {"COD_CHE"}}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }, {.desiste = true}};
    TSair BtnSair{this};

    Linha venda;
    Currency total;
    QObject ouvinte;  // goes before the fields: the focus still moves while the window is destroyed

    TFrmLancCheques() {
        connect(qApp, &QApplication::focusChanged, &ouvinte, [this](QWidget*, QWidget* agora) {
            if (agora == EdtEmitente.controle()) acao([this] { propoeEmitente(); });
        });
    }

    Ficha* fichaDoLugar() override { return &ficha; }
    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }

    void abre(const Linha& valores) override {
        venda = leLinha(
            "SELECT V.COD_VEN, V.COD_CLI, C.NOME_CLI FROM VENDAS V JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE V.COD_VEN = :COD_VEN",
            valores);
        exige(!venda.vazia(), "Venda não encontrada");
        total = valores["VALOR"].moeda();
        lista();
    }

    void fecha() override {
        const QString aviso = avisoDaSoma(PartesDaVenda::Cheques, DBGrid.linhas().soma("VALOR_CHE"), total);
        exige(aviso.isEmpty() || pergunta(aviso, "Atenção", Resposta::Nao));
    }

    void propoeEmitente() {
        if (!EdtEmitente.vazio()) return;
        EdtEmitente = venda["NOME_CLI"].texto().left(EdtEmitente.edicao().maximo);
        EdtEmitente.edicao().selectAll();
    }

    void lista() { DBGrid.carrega(leTabela(QString(sqlDosCheques) + " WHERE C.COD_VENDA = :COD_VEN ORDER BY C.COD_CHE", venda)); }

    void grava() {
        ficha.confere();
        exigeVencimentoEmOrdem(cheque.EdtDataEmi, cheque.EdtDataVenc);
        const Linha novo =
            ficha.valores().junta({{"COD_CLI", venda["COD_CLI"]}, {"COD_EMITENTE", venda["COD_CLI"]}, {"COD_CAIXA", Valor()}});
        comErro(CamposDoCheque::erro, [&] { escreve([&](Transacao& t) { gravaCheque(t, venda["COD_VEN"].inteiro(), novo); }); });
        cheque.EdtCodBanco.focaliza();
        ficha.limpa();
        lista();
    }

    void exclui() {
        if (!pergunta("Confirma a Exclusão do Cheque?", "Atenção")) return;
        const auto apaga = [this](Transacao& t) {
            const Linha chave = ficha.chaveDe(DBGrid.atual());
            if (jaExcluido(t, "CHEQUE", chave)) return;
            exigeChequeComoListado(t, DBGrid.atual());
            t.exclui("CHEQUE", chave);
        };
        tentaEscrever(*this, "Erro ao Excluir o Cheque", apaga);
        lista();
    }
};

static Tela tela = Tela::de<TFrmLancCheques>().exemplo(
    [] { return leLinha("SELECT FIRST 1 COD_VENDA COD_VEN, VALOR_CHE VALOR FROM CHEQUE WHERE COD_VENDA > 0"); });
