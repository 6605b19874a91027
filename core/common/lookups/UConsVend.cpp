#include "core/forms/telas.h"

// Whether an inactive seller may be chosen is each caller's business.
struct TFrmConsVend : TFrmConsNovo {
    TLegenda legenda{this, {{.texto = "Inativo", .letra = vermelho}}};
    QColor cor(const Linha& vendedor) const override { return vendedor["ATIVO_VEND"].sim() ? tinta : vermelho; }
};

static Tela tela = Tela::de<TFrmConsVend>({"Consulta de Vendedor", "VENDEDOR", "COD_VEND", "NOME_VEND",
    {.naoCadastrado = "Vendedor não Cadastrado",
        .cadastro = "TFrmCadVend",
        .colunas = {{"CÓD.", "COD_VEND"}, {"NOME", "NOME_VEND"}, {"COMISSÃO", "COMISSAO_VEND"}}}});
