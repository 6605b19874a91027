#pragma once

#include "core/forms/telas.h"
#include "mapa_de_teclas.h"

// Whether the product is weighed, and what the scales are told of it.
class PaginaDaBalanca : public Pagina {
public:
    PaginaDaBalanca(TForm* form, const Campo& produto);

    TComboBox ComboPeso{this, "Produto Pesado", "PRODUTO_PESADO_PRO",
        {{"NÃO PESADO", "N"}, {"PESADO POR PESO", "P"}, {"PESADO POR UNIDADE", "U"}}, {.colunas = 2}};
    TCodigo cod_set{this, "Cod.Setor(*)", "COD_SETOR", "TFrmConsSetor"};
    TAlignEdit EdtTecla{this, "Tecla de Atalho", "TECLA_ATALHO_PRO", {.tamanho = 3}};
    TCodigo EdtCodReceita{this, "Índice da Receita", "INDICE_RECEITA_PRO", "TFrmConsReceitas", {.colunas = 5}};
    TAlignEdit EdtDiasValidade{this, "Validade(Dias)", "DIAS_VALIDADE_PRO"};
    Controle<MapaDeTeclas> Teclas{this, {.colunas = 0, .grupo = "Teclas da Balança"}};

    void mostrado();
    void acerta();
    void confere();

private:
    std::array<Campo*, 4> soDePesados() { return {&cod_set, &EdtTecla, &EdtCodReceita, &EdtDiasValidade}; }
    QString recusaDaTecla() const;
    void marcaTeclas();

    const Campo& produto_;
    Valor setorDoMapa_;
};
