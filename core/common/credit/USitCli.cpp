/*
 * Shows one customer's credit position in read-only fields and answers with the days late and the
 * credit left. Opening the window first reads the customer and his debt, then, unless the caller
 * left them out, his cheques. The second read builds on a field that the first one fills, and the
 * answer is taken from the fields, so the order of these steps matters.
 */
#include "core/common/money/juros.h"
#include "mostra_saldo.h"
#include "situacao_do_cliente.h"

namespace {

// A type that is not in the table, an empty one too, reads as "PROMISSÓRIA/CHEQUE".
QString textoDoCredito(const QString& tipo) {
    static const QMap<QString, QString> textos{{"DN", "A VISTA [DINHEIRO, CARTAO, TICKET]"}, {"BO", "BOLETO BANCÁRIO"},
        {"PR", "PROMISSÓRIA"}, {"CH", "CHEQUE"}, {"CC", "CONTAS CORRENTE"}};
    return textos.value(tipo, "PROMISSÓRIA/CHEQUE");
}

Op lido(int colunas, const QString& grupo = {}) { return {.soLeitura = true, .colunas = colunas, .grupo = grupo}; }

}  // namespace

// Takes COD_CLI, and SEM_CHEQUES at the counter. Gives back DIAS_ATRASO and SALDO, the credit that is left, however it is closed.
struct TFrmSitCli : TForm {
    Janela janela{this, "Situação do Cliente", 8};
    TEdit EdtCliente{this, "Cliente:", "", lido(8)};
    TEdit EdtSituacao{this, "Situação:", "", lido(4)};
    TEdit EdtTipoCredito{this, "Tipo Crédito:", "", lido(4)};
    TCurrencyEdit EdtLimite{this, "Limite Crédito:", "", lido(2, "Crédito")};
    TCurrencyEdit EdtDevedor{this, "Saldo Devedor:", "", lido(2)};
    TAlignEdit EdtDias{this, "Dias Atraso:", "", lido(2)};
    TCurrencyEdit EdtSaldo{this, "Saldo Atual:", "", lido(2)};
    TCurrencyEdit EdtLimiteCheque{this, "Limite Cheque:", "", lido(2, "Cheques")};
    TCurrencyEdit EdtDevedorCheque{this, "Saldo Devedor Cheque:", "", lido(2)};
    TCurrencyEdit EdtDevolvidos{this, "Cheques Devolvidos:", "", lido(2)};
    TCurrencyEdit EdtSaldoCheque{this, "Saldo Atual Cheque:", "", lido(2)};
    TSair BtnSair{this};

    // Set from SEM_CHEQUES when the window opens; acerta shows or hides the four cheque fields by
    // it.
    bool comCheques = true;

    void abre(const Linha& valores) override {
        const Linha chave{{"C", valores.ou("COD_CLI")}};
        comCheques = !valores.ou("SEM_CHEQUES").sim();
        acao([&] { comErro("Erro ao buscar os dados do cliente", [&] { buscaCliente(chave); }); });
        // Must follow buscaCliente, which fills the cheque limit that the cheque balance starts
        // from.
        if (comCheques) acao([&] { comErro("Erro ao buscar o dados dos cheques", [&] { buscaCheques(chave); }); });
        responde({{"DIAS_ATRASO", EdtDias.codigo()}, {"SALDO", EdtSaldo}});  // no credit when the debt could not be read
    }

    void acerta() override {
        for (Campo* campo : {&EdtLimiteCheque, &EdtDevedorCheque, &EdtDevolvidos, &EdtSaldoCheque}) campo->mostra(comCheques);
    }

    // Enter closes the window as well, since there is nothing to type here. For other keys false
    // is returned, so they are not taken here.
    bool tecla(QKeyEvent& evento) override {
        if (evento.key() != Qt::Key_Return && evento.key() != Qt::Key_Enter) return false;
        conclui();
        return true;
    }

    void buscaCliente(const Linha& chave) {
        const Linha cliente = leLinha(
            "SELECT C.NOME_CLI, C.LIMITE_CLI, C.LIMITE_CHEQUE, C.BLOQUEADO_CLI, C.TIPO_CREDITO_CLI, P.DIAS_NEGATIVACAO "
            "FROM CLIENTE C LEFT JOIN PARAMETROS P ON P.COD_EMP = :CODEMP WHERE C.COD_CLI = :C",
            chave);
        // Stops before any field is filled, so an unknown customer shows no figures of his own.
        exige(!cliente.vazia(), "Cliente não Cadastrado");
        EdtCliente = cliente["NOME_CLI"];
        EdtTipoCredito = textoDoCredito(cliente["TIPO_CREDITO_CLI"].texto());
        EdtLimite = cliente["LIMITE_CLI"];
        EdtLimiteCheque = cliente["LIMITE_CHEQUE"];

        const QDate hoje = QDate::currentDate();
        const Tabela abertas = parcelasDevidas(chave["C"].inteiro(), hoje);
        // The first row is taken as the oldest debt, so this relies on parcelasDevidas giving the
        // earliest due date first. With no debt the empty row gives 0 days and no due date, which
        // makes the situation "OK".
        const Linha maisAntiga = abertas.vazia() ? Linha() : abertas[0];
        EdtDevedor = abertas.soma("TOTAL");
        // An instalment due in four days must show 0 days late, not a negative number.
        EdtDias = std::max(maisAntiga["DIAS"].inteiro(), 0);
        // A limit of 1000 and a debt of 94.72 leave 905.28; this is the SALDO that the caller
        // gets.
        mostraSaldo(EdtSaldo, EdtLimite - EdtDevedor);

        const int diasParaNegativar = cliente["DIAS_NEGATIVACAO"].inteiro();
        const bool bloqueado = cliente["BLOQUEADO_CLI"].sim();
        // A block overrides whatever the due dates say, even when nothing is owed.
        EdtSituacao = bloqueado ? "BLOQUEADO" : situacaoDoCliente(maisAntiga["VENCTO_CTR"].data(), hoje, diasParaNegativar);
        destaca(EdtSituacao, bloqueado || EdtSituacao.texto() == "NEGATIVADO");
    }

    void buscaCheques(const Linha& chave) {
        const Linha cheques = leLinha(
            "SELECT D.TOTAL_CHEQUES DEVEDOR, V.TOTAL_CHEQUES DEVOLVIDOS "
            "FROM SP_SALDO_CHEQUE_CLIENTE(:C, 1) D CROSS JOIN SP_SALDO_CHEQUE_CLIENTE(:C, 2) V",
            chave);
        EdtDevedorCheque = cheques["DEVEDOR"];
        EdtDevolvidos = cheques["DEVOLVIDOS"];
        destaca(EdtDevolvidos, EdtDevolvidos > 0);
        // Returned cheques use up the limit just as open ones do: 300 - 250 - 70 gives -20, shown
        // in red.
        mostraSaldo(EdtSaldoCheque, EdtLimiteCheque - EdtDevedorCheque - EdtDevolvidos);
    }
};

static Tela tela = Tela::de<TFrmSitCli>().exemplo([] { return Linha{{"COD_CLI", 3}}; });
