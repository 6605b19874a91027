#include "backoffice/receivables/instalments/parcela.h"
#include "listas.h"

using namespace receber;

namespace {

void cancelaRecebimento(Transacao& t, const Linha& parcela) {
    const QString posteriores = " FROM CONTAS_RECEBER WHERE COD_CTR = :COD_CTR AND SEQUENCIA_CTR > :SEQUENCIA_CTR";
    // Goods that came back since then were taken off what the receipt had left.
    Currency devolvido = parcela["DEVOLUCAO_CTR"].moeda();
    comErro("Erro ao cancelar o recebimento",
        [&] { devolvido += t.consulta("SELECT DEVOLUCAO_CTR" + posteriores + " WITH LOCK", parcela).soma("DEVOLUCAO_CTR"); });
    Linha emAberto{{"DEVOLUCAO_CTR", std::min(devolvido, parcela["VALOR_CTR"].moeda())}};
    for (const char* coluna : {"DTPAGTO_CTR", "VLRPAGO_CTR", "ACRESCIMO_CTR", "DESCONTO_CTR", "ACRESCIMO_RECEBIDO_CTR",
             "DESCONTO_CONCEDIDO_CTR", "CODIGO_FORMA_PAGAMENTO"})
        emAberto.poe(coluna, {});
    comErro("Erro ao cancelar o recebimento", [&] { alteraParcela(t, parcela, emAberto); });
    comErro("Erro ao excluir as sequências posteriores", [&] { t.executa("DELETE" + posteriores, parcela); });
}

}  // namespace

// Takes the listed row of a received stage, with NOME_CLI. The caller reads its list again.
struct TFrmCancelaRecebimento : TFrmDialogo {
    Janela janela{this, "Cancelamento de Recebimento", 6};
    TAlignEdit EdtCod{this, "Código", "COD_CTR", soLido()};
    TAlignEdit EdtSeq{this, "Seq.", "SEQUENCIA_CTR", soLido()};
    TDateEdit EdtEmissao{this, "Emissão", "DATA_CTR", soLido()};
    TDateEdit EdtVencimento{this, "Vencimento", "VENCTO_CTR", soLido()};
    TDateEdit EdtRecebimento{this, "Recebimento", "DTPAGTO_CTR", soLido(2)};
    TEdit EdtDocumento{this, "Documento", "NUMDOCUMENTO_CTR", soLido(2)};
    TCurrencyEdit EdtBruto{this, "Valor Bruto", "VALOR_CTR", soLido(2)};
    TCurrencyEdit EdtRecebido{this, "Valor Recebido", "VLRPAGO_CTR", soLido(2)};
    TAlignEdit EdtCodCli{this, "Cód.Cliente", "COD_CLI", soLido()};
    TEdit EdtNomeCli{this, "Descrição do Cliente", "NOME_CLI", soLido(5)};

    Linha parcela;

    void abre(const Linha& listada) override { TFrmDialogo::abre(parcela = listada); }

    Linha confirma() override {
        QString duvida = "Confirma o Cancelamento do Recebimento desta Parcela?";
        const Currency depois = recebidoDepois();
        if (depois > 0) duvida += "\nSerão cancelados também os seus recebimentos posteriores, de R$ " + depois.formata() + '.';
        if (pergunta(duvida, "Atenção", depois > 0 ? Resposta::Nao : Resposta::Sim))
            acao([this] { escreve([this](Transacao& t) { cancelaRecebimento(t, parcela); }); });
        return {};
    }

    Currency recebidoDepois() const {
        return leValor(
            "SELECT SUM(VLRPAGO_CTR) FROM CONTAS_RECEBER "
            "WHERE COD_CTR = :COD_CTR AND SEQUENCIA_CTR > :SEQUENCIA_CTR AND DTPAGTO_CTR IS NOT NULL",
            parcela)
            .moeda();
    }
};

static Tela tela = Tela::de<TFrmCancelaRecebimento>().exemplo(
    [] { return leLinha("SELECT * FROM CONTAS_RECEBER JOIN CLIENTE USING (COD_CLI) WHERE DTPAGTO_CTR IS NOT NULL"); });
