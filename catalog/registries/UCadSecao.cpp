#include "core/forms/ficha.h"

struct TFrmCadSecao : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Seção", "SECAO", "C006", {.erro = "Erro ao Gravar a Seção"}};
    TAlignEdit cod_sec{this, "Código", "COD_SEC", {.chaveDigitada = true}};
    TEdit EdtNome{this, "Descrição", "NOME_SEC", {.falta = "Digite o Nome da Seção"}};
    TCheckBox CheckBebidas{this, "Bebidas Alcoólicas / Fumo", "BEBIDAS_FUMO_SEC"};
    TImage Image{this, "Foto", "CAMINHO_FOTO_SEC"};

    void gravado() override { Tela::executa("TFrmSecaoGrupo", ficha.lida); }
};

static Tela telas[] = {Tela::de<TFrmCadSecao>(),
    {"TFrmConsSecao",
        {"Consulta de Seção", "SECAO", "COD_SEC", "NOME_SEC", {.naoCadastrado = "Seção não Cadastrada", .cadastro = "TFrmCadSecao"}}}};
