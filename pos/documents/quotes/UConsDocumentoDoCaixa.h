#pragma once

#include "core/forms/consulta_por_periodo.h"

namespace pos {

// A query of documents. Its second mode goes by a period; those that take a text take a number.
struct TFrmConsDocumentoDoCaixa : TFrmConsNovo {
    TPeriodo Periodo;

    explicit TFrmConsDocumentoDoCaixa(const QString& colunaDaData) : Periodo(this, "Data", colunaDaData) {
        enterPassaPeloPeriodo(*this, Periodo);
        ComboCons.tecla("Return", "", [this] { Periodo.visivel() ? Periodo.inicio.focaliza() : avanca(); });
    }

    void acertaBase() override {
        TFrmConsNovo::acertaBase();
        Periodo.mostra(ComboCons.indice() == 1);
        EdtCons.edicao().entrada = Edicao::Digitos;
        EdtCons.edicao().maximo = 10;
    }

    void demonstra() override {
        acao([this] { ComboCons.escolhe(1); });
        TFrmConsNovo::demonstra();
    }

    void nadaAchado() override {
        if (EdtCons.visivel()) EdtCons.focaliza();
    }
};

}  // namespace pos
