#include "core/forms/ficha.h"

struct TFrmCadTipoDoc : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Tipo de Documento", "TIPO_DOCUMENTO", "C022", {.erro = "Erro ao Gravar o Tipo de Documento"}};
    TAlignEdit cod_doc{this, "Código", "COD_DOC"};
    TEdit EdtNome{this, "Descrição", "NOME_DOC", {.falta = "Digite o Nome do Tipo de Documento"}};
};

static Tela tela = Tela::de<TFrmCadTipoDoc>();
