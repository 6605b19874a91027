#include "core/forms/ficha.h"

struct TFrmCadTipoES : TFrmCadastroNovo {
    Cadastro cadastro{
        this, "Cadastro de Classificação de Entradas/Saídas", "TIPO_ES", "C021", {.erro = "Erro ao Gravar a Conta", .colunas = 9}};
    TAlignEdit cod_es{this, "Código", "COD_ES"};
    TEdit EdtNome{this, "Descrição", "NOME_ES", {.falta = "Digite o Nome do Tipo de Entrada/Saída", .colunas = 5}};
    TRadioGroup RdgTipo{this, "Tipo", "TIPO_ES", {{"Entrada", "E"}, {"Saída", "S"}}, {.inicial = "E", .colunas = 3}};
    TCodigo EdtCFOPEstadoTrib{
        this, "CFOP Tributados/Isentos", "CFOP_ESTADO_TRIBUTADO", "TFrmConsCFOP", {.colunas = 4, .grupo = "CFOP [ESTADO]"}};
    TCodigo EdtCFOPEstadoSub{this, "CFOP Substituição Tributária", "CFOP_ESTADO_SUBSTITUICAO", "TFrmConsCFOP", {.colunas = 5}};
    TCodigo EdtCFOPForaTrib{
        this, "CFOP Tributados/Isentos", "CFOP_FORA_TRIBUTADO", "TFrmConsCFOP", {.colunas = 4, .grupo = "CFOP [FORA DO ESTADO]"}};
    TCodigo EdtCFOPForaSub{this, "CFOP Substituição Tributária", "CFOP_FORA_SUBSTITUICAO", "TFrmConsCFOP", {.colunas = 5}};
    TRadioGroup RdgPreco{this, "Preço", "TIPO_PRECO", {{"Venda", "V"}, {"Custo", "C"}}, {.inicial = "V", .colunas = 2, .grupo = "Itens"}};
    TCodigo EdtCodGRP{this, "Grupo de ICMS Específico", "COD_GRP_ESPECIFICO", "TFrmConsGRP",
        {.colunas = 4, .naoCadastrado = "Grupo de ICMS não Cadastrado"}};
    TCodigo EdtCodLocal{this, "Local de Estoque", "CODIGO_LOCAL_ESTOQUE", "TFrmConsLocaisEstoque",
        {.falta = "Erro ao Gravar a Conta\nInforme o Local de Estoque"}};
    TCheckBox CheckEstoque{this, "Controlar Estoque", "CONTROLA_ESTOQUE"};
    TCheckBox CheckCusto{this, "Atualiza Custo nas Entradas", "ATUALIZA_CUSTO_ENTRADAS"};
};

static Tela telas[] = {Tela::de<TFrmCadTipoES>(),
    {"TFrmConsTipoES", {"Consulta de Classificação de Entradas/Saídas", "TIPO_ES", "COD_ES", "NOME_ES",
                           {.naoCadastrado = "Tipo não Cadastrado",
                               .cadastro = "TFrmCadTipoES",
                               .colunas = {{"COD.", "COD_ES"}, {"DESCRIÇÃO", "NOME_ES"}, {"TIPO", "TIPO_ES"}}}}}};
