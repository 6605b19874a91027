/*
 * Lists the 15 rows of FICHA_CV with the highest IDFICHACV, the highest first, whatever values the
 * caller passes.
 */
#include "core/forms/telas.h"

struct TFrmConsFicha : TForm {
    Janela janela{this, "Consulta de Fichas", 4};
    TDBGrid DBGrid{this, {{"Sequência", "IDFICHACV"}, {"Data", "DATA"}, {"Código", "CODIGO"}}, {.linhas = 15}};
    TSair BtnSair{this};

    void abre(const Linha&) override { DBGrid.carrega(leTabela("SELECT FIRST 15 * FROM FICHA_CV ORDER BY IDFICHACV DESC")); }
};

static Tela tela = Tela::de<TFrmConsFicha>();
