#include "dialogo_da_venda.h"

namespace pos {

struct TFrmConsBandeiraPDV : TFrmConsNovo {
    TLegenda legenda{this, {{.texto = "Desativada", .letra = vermelho}}};

    QColor cor(const Linha& bandeira) const override { return bandeira["ATIVO"].sim() ? tinta : vermelho; }
    bool tecla(QKeyEvent& evento) override { return teclaDoMenuFiscal(evento) || TFrmConsNovo::tecla(evento); }
    void escolhe(const Linha& bandeira) override {
        exige(bandeira["ATIVO"].sim(), "Bandeira desativada");
        TFrmConsNovo::escolhe(bandeira);
    }
};

static Tela tela = Tela::de<TFrmConsBandeiraPDV>({"Consulta Bandeiras de Cartão", "BANDEIRAS_CARTAO", "B.CODIGO", "B.DESCRICAO",
    {.naoCadastrado = "Bandeira não cadastrada",
        .colunas = {{"COD.", "CODIGO"}, {"DESCRIÇÃO", "DESCRICAO"}, {"ADMINISTRADORA", "ADMINISTRADORA"}, {"TIPO CARTÃO", "CALC_TIPO"},
            {"TX CRÉDITO", "TAXA_CREDITO"}, {"TX DÉBITO", "TAXA_DEBITO"}, {"DIAS CRÉDITO", "DIAS_CREDITO"}, {"DIAS DÉBITO", "DIAS_DEBITO"},
            {"TEF", "CODIGO_TEF"}},
        .sql = "SELECT B.*, A.DESCRICAO ADMINISTRADORA, "
               "TRIM(DECODE(B.TIPO_CARTAO, 'C', 'CRÉDITO', 'D', 'DÉBITO', 'A', 'CRÉDITO/DÉBITO')) CALC_TIPO "
               "FROM BANDEIRAS_CARTAO B JOIN ADMINISTRADORA_CARTAO A ON A.CODIGO = B.CODIGO_ADMINISTRADORA"}});

}  // namespace pos
