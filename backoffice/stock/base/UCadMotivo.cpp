#include "core/forms/ficha.h"

struct TFrmCadMotivo : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Motivo de Acerto de Estoque", "MOTIVO_ACERTO", "C012", {.erro = "Erro ao Gravar o Motivo"}};
    TAlignEdit cod_mot{this, "Código", "COD_MOT"};
    TEdit EdtNome{this, "Descrição", "NOME_MOT", {.falta = "Digite o Nome do Motivo"}};
    TComboBox ComboTipo{this, "Entrada/Saída", "ENTSAI_MOT", {{"ENTRADA", "E"}, {"SAÍDA", "S"}}, {.inicial = "S", .colunas = 2}};
};

static Tela telas[] = {Tela::de<TFrmCadMotivo>(),
    {"TFrmConsMotivo", {"Consulta de Motivo de Acerto", "MOTIVO_ACERTO", "COD_MOT", "NOME_MOT",
                           {.naoCadastrado = "Motivo de Acerto não Cadastrado",
                               .cadastro = "TFrmCadMotivo",
                               .colunas = {{"CÓD.", "COD_MOT"}, {"DESCRIÇÃO", "NOME_MOT"}, {"ENT/SAI", "ENTSAI_MOT"}}}}}};
