#include "core/forms/ficha.h"

struct TFrmCadTipoProduto : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Tipo de Produto", "TIPO_PRODUTO", "C035"};
    TAlignEdit codigo{this, "Código", "CODIGO"};
    TEdit EdtNome{this, "Descrição", "DESCRICAO", {.falta = "Digite a Descrição"}};
    TEdit edtCodEFD{this, "Cod. EFD", "EFD_TIPO"};
    TCheckBox CheckServico{this, "Serviço", "SERVICO"};
};

static Tela telas[] = {Tela::de<TFrmCadTipoProduto>(),
    {"TFrmConsTipoProduto", {"Consulta de Tipo de Produto", "TIPO_PRODUTO", "CODIGO", "DESCRICAO",
                                {.naoCadastrado = "Tipo de Produto não Cadastrado", .cadastro = "TFrmCadTipoProduto"}}}};
