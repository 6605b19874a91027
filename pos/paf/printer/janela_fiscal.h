#pragma once

#include "core/forms/conferencias.h"
#include "core/forms/telas.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/venda_de_exemplo.h"

namespace pos {

// Two dates, both today at first.
struct PeriodoFiscal {
    explicit PeriodoFiscal(Lugar* lugar, const QString& primeira = "Data Inicial", const QString& grupo = {})
        : inicio(lugar, primeira, "", {.inicial = QDate::currentDate(), .colunas = 2, .grupo = grupo, .novaLinha = true}),
          fim(lugar, "Data Final", "", {.inicial = QDate::currentDate(), .colunas = 2}) {
        fim.terminaOPeriodoDe(inicio);
    }

    void confere() {
        inicio.janela().assenta();
        exige(inicio.data().isValid(), "Digite a Data Inicial", inicio);
        exige(fim.data().isValid(), "Digite a Data Final", fim);
        exigeDatasEmOrdem(inicio.data(), fim.data(), inicio);
    }

    TDateEdit inicio, fim;
};

template <class T>
Tela telaFiscal() {
    return Tela::de<T>().exemplo([] {
        caixaDeExemplo();
        return Linha();
    });
}

}  // namespace pos
