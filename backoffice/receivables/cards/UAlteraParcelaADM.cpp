#include "cartoes_a_receber.h"
#include "core/common/money/como_listado.h"
#include "core/forms/conferencias.h"
#include "core/forms/ficha.h"
#include "core/forms/tenta_escrever.h"

// Opened with the instalment as its caller lists it. It closes after a failure too, so that the caller reads its list again.
struct TFrmAlteraParcelaADM : TFrmDialogo {
    Janela janela{this, "Alterar Parcelas [Cartão]", 5};
    TAlignEdit EdtCodigo{this, "Código", "", {.soLeitura = true}};
    TDateEdit EdtEmissao{this, "Data Emissão", "EMISSAO", {.falta = "Digite a data de emissão"}};
    TDateEdit EdtVencimento{this, "Data Venc.", "VENCIMENTO", {.falta = "Digite a data de vencimento"}};
    TCurrencyEdit EdtValor{this, "Valor", "VALOR", {.falta = "Digite o valor", .colunas = 2, .semNegativo = true}};

    Linha listada;

    TFrmAlteraParcelaADM() : TFrmDialogo("CONTAS_RECEBER_ADM_CARTAO") {
        BtnOK.rotula("&Ok");
        BtnCancelar.rotula("&Sair");
    }

    void abre(const Linha& parcela) override {
        exige(parcela["DATA_PAGAMENTO"].nulo(), receber::parcelaPaga);
        TFrmDialogo::abre(parcela);
        EdtCodigo = parcela["CODIGO"];
        listada = ficha.valores().poe("DATA_PAGAMENTO", Valor());
    }

    void confere() override { exigeVencimentoEmOrdem(EdtEmissao, EdtVencimento, listada); }

    Linha confirma() override {
        const auto altera = [this](Transacao& t) {
            alteraSeComoListado(t, ficha.tabela, {{"CODIGO", EdtCodigo}}, listada, ficha.valores());
        };
        tentaEscrever(*this, "erro ao alterar a parcela", altera);
        return {};
    }
};

static Tela tela = Tela::de<TFrmAlteraParcelaADM>().exemplo(
    [] { return leLinha("SELECT FIRST 1 * FROM CONTAS_RECEBER_ADM_CARTAO WHERE DATA_PAGAMENTO IS NULL"); });
