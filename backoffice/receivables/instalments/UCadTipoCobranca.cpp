#include "core/forms/ficha.h"

struct TFrmCadTipoCobranca : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Tipo de Cobrança", "TIPO_COBRANCA", "C023", {.erro = "Erro ao Gravar o Tipo de Cobrança"}};
    TAlignEdit cod_cob{this, "Código", "COD_COB"};
    TEdit EdtNome{this, "Descrição", "NOME_COB", {.falta = "Digite o Nome do Tipo de Cobrança"}};
};

static Tela tela = Tela::de<TFrmCadTipoCobranca>();
