#include "backoffice/receivables/instalments/duplicatas_da_venda.h"

// After the slash stands the count of all card instalments of the sale, of whatever card.
static QString referencia(const Linha&, const Linha& parcela, const Tabela& todas) {
    return parcela["DOCUMENTO"].texto() + '-' + parcela["PARCELA"].texto() + '/' + QString::number(todas.tamanho()) + "-C";
}

struct TFrmDuplicataADM : TForm {
    Janela janela{this, "Contas a Receber Cartão [Duplicata]", 9};
    receber::DuplicatasDaVenda daVenda{
        this, {"CONTAS_RECEBER_ADM_CARTAO", {"CODIGO"}, "DOCUMENTO",
                  "SELECT C.*, B.DESCRICAO FROM CARTOES_A_RECEBER C LEFT JOIN BANDEIRAS_CARTAO B ON B.CODIGO = C.CODIGO_BANDEIRA "
                  "WHERE C.COD_VEN = :COD_VEN ORDER BY C.CODIGO",
                  "BANDEIRA", "SP_DUPLICATA_CARTAO", "TFrmAlteraParcelaADM", referencia}};
    TSair BtnSair{this};

    void acerta() override {
        daVenda.acerta();
        daVenda.EdtTipoVenda.mostra(false);
    }

    void demonstra() override {
        acao([this] { daVenda.carrega(leValor("SELECT MIN(COD_VEN) FROM CONTAS_RECEBER_ADM_CARTAO").inteiro()); });
    }
};

static Tela tela = Tela::de<TFrmDuplicataADM>();
