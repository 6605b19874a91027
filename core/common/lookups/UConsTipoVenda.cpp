#include "core/forms/telas.h"

static Tela tela{"TFrmConsTipoVenda",
    {"Consulta de Tipo de Venda", "TIPO_VENDA", "COD_TPV", "NOME_TPV",
        {.naoCadastrado = "Tipo de Venda não Cadastrada",
            .cadastro = "TFrmCadTipoVenda",
            .colunas = {{"CÓD.", "COD_TPV"}, {"DESCRIÇÃO", "NOME_TPV"}, {"PARCELAS", "QTDPARCELAS_TPV"}, {"ENTRADA %", "PERC_ENTRADA"}},
            .largura = 6}}};
