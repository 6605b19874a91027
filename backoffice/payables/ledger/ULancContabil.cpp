/*
 * Posts an instalment receivable to the ledger and holds the window open until both sides match
 * its net value. A pattern code fills the accounts and the history, the user may change value and
 * history, and lanca checks and writes them through a stored procedure. After a posting or a
 * deletion lista reads the rows again and takes the totals from them, and fecha compares those
 * totals with the instalment. So the totals follow the database, not what was typed.
 */
#include "core/forms/telas.h"

namespace {

constexpr int debito = 1;  // DC_LAN; the other way round than in a bank account

// Empty when the account is not in the chart, which is how confere below finds out.
QString nomeDaConta(const Valor& conta) { return leValor("SELECT NOME_CTA FROM PLANO_CONTAS WHERE COD_CTA = :C", {{"C", conta}}).texto(); }

// Accented letters keep their case.
QString emMaiusculas(QString texto) {
    // Only a to z change: "prestação" becomes "PRESTAçãO".
    for (QChar& letra : texto)
        if (letra >= u'a' && letra <= u'z') letra = letra.toUpper();
    return texto;
}

// One side of the posting, an account number with its name, both filled in by the pattern and
// never typed.
struct ContaContabil {
    ContaContabil(TForm* form, const QString& rotulo)
        : codigo(form, rotulo, "", {.soLeitura = true, .novaLinha = true}),
          nome(form, "Descrição", "", {.soLeitura = true, .colunas = 8}) {}

    void mostra(const Valor& conta) {
        // A 0 in the pattern means no account on this side, and is turned into an empty field for
        // the checks in lanca.
        codigo = conta.inteiro() > 0 ? conta : Valor();
        nome = nomeDaConta(codigo);
    }
    void confere() const {
        // A side without account passes; a number without a name in the chart, such as 9999, does
        // not.
        exige(codigo.vazio() || !nomeDaConta(codigo).isEmpty(),
            "Erro ao gravar o Lançamento: a conta " + codigo.texto() + " não está no plano de contas.");
    }

    TAlignEdit codigo;
    TEdit nome;
};

}  // namespace

// The postings of the instalment COD_CTR, SEQUENCIA_CTR. It closes when debits and credits both add up to its net value.
struct TFrmLancContabil : TForm {
    Janela janela{this, "Lançamentos Contábeis - Contas a Receber", 9};
    TDateEdit EdtData{this, "Data", "", {.soLeitura = true, .grupo = "Dados"}};
    TCurrencyEdit EdtTotal{this, "Valor Total", "", {.soLeitura = true, .colunas = 2}};
    TAlignEdit EdtCodigo{this, "Codigo", "", {.soLeitura = true}};
    TAlignEdit EdtSeq{this, "Seq.", "", {.soLeitura = true}};
    TCurrencyEdit EdtTotalDeb{this, "Total Débito", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtTotalCred{this, "Total Crédito", "", {.soLeitura = true, .colunas = 2}};
    TCodigo EdtCod{this, "Lançamento Padrão", "", "TFrmConsLancPadrao", {.colunas = 7, .grupo = "Lançamento"}};
    TCurrencyEdit EdtValor{this, "Valor", "", {.colunas = 2}};
    ContaContabil Debito{this, "Conta Débito"};
    ContaContabil Credito{this, "Conta Crédito"};
    TMemo MemoHist{this, "Histórico", "", {.tamanho = 200, .linhas = 2}};
    TBotao BtnOK{this, "&Gravar", "", [this] { lanca(); }, {.principal = true, .naFolha = true}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_LAN"}, {"DATA", "DATA_LAN"}, {"CONTA", "COD_CTA"}, {"CLASSIF.", "NUMERO_CTA"},
            {.titulo = "DEB/CRED", .texto = [](const Linha& lado) { return lado["DC_LAN"] == debito ? "DÉBITO" : "CRÉDITO"; }},
            {"VALOR", "VALOR_LAN"}, {"DESCRIÇÃO DA CONTA", "NOME_CTA"}},
        {.linhas = 4}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }, {.desiste = true}};
    TSair BtnSair{this};

    TFrmLancContabil() {
        // The code exists but its history does not, so it gets the same message as an unknown
        // code.
        EdtCod.aceita([](const Linha& padrao) { return padrao["NOME_HIS"].nulo() ? "Lançamento Padrão não Cadastrado" : ""; });
        // A changed code first clears the accounts and history of the previous one, so that they
        // cannot be posted under the new code; the lookup then fills them again.
        EdtCod.aoMudar([this] { mostraPadrao({}); });
        EdtCod.aoAchar([this](const Linha& padrao) { mostraPadrao(padrao); });
        MemoHist.aoSair([this] { MemoHist = emMaiusculas(MemoHist.texto()); });
    }

    // The key must bring COD_CTR and SEQUENCIA_CTR, which together name one instalment.
    void abre(const Linha& chave) override {
        const Linha parcela =
            leLinha("SELECT * FROM PARCELAS_A_RECEBER WHERE COD_CTR = :COD_CTR AND SEQUENCIA_CTR = :SEQUENCIA_CTR", chave);
        exige(!parcela.vazia(), "O registro foi excluído por outra estação.");
        EdtCodigo = parcela["COD_CTR"];
        EdtSeq = parcela["SEQUENCIA_CTR"];
        EdtData = parcela["DATA_CTR"];
        EdtTotal = parcela["LIQUIDO"];
        // Has to come after EdtTotal is set, since limpa offers that total as the value to post.
        limpa();
        lista();
    }

    void acerta() override { BtnExcluir.libera(DBGrid.indice() >= 0); }
    // Escape is taken here while the history has the keyboard; from other fields it goes on to
    // close the window.
    bool tecla(QKeyEvent& evento) override { return evento.key() == Qt::Key_Escape && MemoHist.temFoco(); }

    void fecha() override {
        // Each side must reach the total by itself. With a total of 90, posting 60 to both sides
        // keeps the window open, and 30 more lets it close.
        exige(EdtTotalDeb.quantia() == EdtTotal.quantia() && EdtTotalCred.quantia() == EdtTotal.quantia(),
            "O Valor dos Lançamentos difere do Total");
    }

    void mostraPadrao(const Linha& padrao) {
        Debito.mostra(padrao["CONTA_DEBITO"]);
        Credito.mostra(padrao["CONTA_CREDITO"]);
        MemoHist = padrao["NOME_HIS"];
    }

    void limpa() {
        EdtCod.limpa();
        mostraPadrao({});
        // Proposes the whole net value every time, not what is left: after 60 of 90 it shows 90
        // again and the user types 30.
        EdtValor = EdtTotal;
    }

    void lista() {
        // The inner join lists and sums only rows whose account is in the chart.
        const Tabela lados = leTabela(
            "SELECT L.*, P.NUMERO_CTA, P.NOME_CTA FROM LANCAMENTOS_CONTABEIS L JOIN PLANO_CONTAS P ON P.COD_CTA = L.COD_CTA "
            "WHERE L.COD_CONTAS_RECEBER = :C AND L.COD_SEQ_CONTAS_RECEBER = :S ORDER BY L.COD_LAN",
            {{"C", EdtCodigo}, {"S", EdtSeq}});
        EdtTotalDeb = lados.filtra([](const Linha& lado) { return lado["DC_LAN"] == debito; }).soma("VALOR_LAN");
        // Whatever is not a debit counts as credit, the same rule the grid uses for its label.
        EdtTotalCred = lados.filtra([](const Linha& lado) { return lado["DC_LAN"] != debito; }).soma("VALOR_LAN");
        DBGrid.carrega(lados);
        EdtCod.focaliza();
    }

    void lanca() {
        // One account is enough, as a posting may have a single side; the other can follow in a
        // posting of its own.
        exige(!Debito.codigo.vazio() || !Credito.codigo.vazio(), "Digite ao menos uma conta", EdtCod);
        exige(!MemoHist.vazio(), "Digite o Histórico", MemoHist);
        Debito.confere();
        Credito.confere();
        // The procedure takes its arguments by position. These eleven put the contract at the
        // eighth place and its sequence at the eleventh, and the resize below adds seven empty
        // ones to reach 18.
        std::vector<Valor> argumentos{EdtData, Debito.codigo, Credito.codigo, EdtValor.valor(), MemoHist, sessao().iEmp, Valor(), EdtCodigo,
            Valor(), Valor(), EdtSeq};
        argumentos.resize(18);  // the other origins
        comErro("Erro ao gravar o Lançamento:",
            [&] { escreve([&](Transacao& t) { t.procedimento("INSERT_LANCAMENTOS_CONTABEIS", argumentos); }); });
        limpa();
        lista();
    }

    void exclui() {
        if (!pergunta("Confirma a Exclusão do Lançamento?", "Atenção", Resposta::Nao)) return;
        comErro("Erro ao Excluir o Lançamento", [this] {
            // Deletes by the posting code alone; lista then brings the totals down.
            escreve([this](Transacao& t) { t.exclui("LANCAMENTOS_CONTABEIS", {{"COD_LAN", DBGrid.atual()["COD_LAN"]}}); });
        });
        lista();
    }
};

// For demonstration any row of CONTAS_RECEBER will do, as it carries both key columns.
static Tela tela = Tela::de<TFrmLancContabil>().exemplo([] { return leLinha("SELECT * FROM CONTAS_RECEBER"); });
