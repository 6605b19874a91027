/*
 * Offers the card brands in two lookups that share one query and the red marking of brands out of
 * use. They differ only when a row is chosen: the counter's lookup refuses such a brand first.
 */
#include "core/forms/telas.h"

// Whether a brand that is out of use may be chosen is each caller's business.
struct TFrmConsBandeiraCartao : TFrmConsNovo {
    TLegenda legenda{this, {{.texto = "Desativada", .letra = vermelho}}};
    QColor cor(const Linha& bandeira) const override { return bandeira["ATIVO"].sim() ? tinta : vermelho; }
};

// At the counter it never may.
struct TFrmConsBandeiraPDV : TFrmConsBandeiraCartao {
    void escolhe(const Linha& bandeira) override {
        // The refusal comes before the base class takes the choice, so the list stays open for
        // another brand.
        exige(bandeira["ATIVO"].sim(), "Bandeira desativada");
        TFrmConsBandeiraCartao::escolhe(bandeira);
    }
};

// CODIGO and DESCRICAO exist in both joined tables, hence the B. in front. A brand whose
// administrator is not found drops out of the list.
static const Consulta bandeiras{"Consulta Bandeiras de Cartão", "BANDEIRAS_CARTAO", "B.CODIGO", "B.DESCRICAO",
    {.naoCadastrado = "Bandeira não cadastrada",
        .colunas = {{"COD.", "CODIGO"}, {"DESCRIÇÃO", "DESCRICAO"}, {"ADMINISTRADORA", "ADMINISTRADORA"}, {"TIPO CARTÃO", "CALC_TIPO"},
            {"TX CRÉDITO", "TAXA_CREDITO"}, {"TX DÉBITO", "TAXA_DEBITO"}, {"DIAS CRÉDITO", "DIAS_CREDITO"}, {"DIAS DÉBITO", "DIAS_DEBITO"},
            {"TEF", "CODIGO_TEF"}},
        .sql = "SELECT B.*, A.DESCRICAO ADMINISTRADORA, "
               "TRIM(DECODE(B.TIPO_CARTAO, 'C', 'CRÉDITO', 'D', 'DÉBITO', 'A', 'CRÉDITO/DÉBITO')) CALC_TIPO "
               "FROM BANDEIRAS_CARTAO B JOIN ADMINISTRADORA_CARTAO A ON A.CODIGO = B.CODIGO_ADMINISTRADORA"}};

static Tela telas[] = {Tela::de<TFrmConsBandeiraCartao>(bandeiras), Tela::de<TFrmConsBandeiraPDV>(bandeiras)};
