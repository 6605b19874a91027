#pragma once

#include "core/forms/campos.h"
#include "promocoes.h"

// What a promotion says besides its product. The price comes last: leaving it concludes.
struct CamposDaPromocao {
    static inline const char* const tipos[] = {"PANFLETO", "DA CASA", "VENCIMENTO"};

    TCodigo empresa;
    TComboBox tipo;
    TDateEdit inicio, termino;
    TCurrencyEdit preco;

    CamposDaPromocao(Lugar* lugar, const QString& rotuloDaEmpresa, const QString& rotuloDoPreco)
        : empresa(lugar, rotuloDaEmpresa, "COD_EMP", "TFrmConsEmp",
              {.colunas = 4, .dica = "Deixe em branco: a promoção de uma empresa vale em todas, até outra atualizar"}),
          tipo(lugar, "Tipo", "TIPO_PROMOCAO", {{tipos[0], 0}, {tipos[1], 1}, {tipos[2], Promocao::vencimento}},
              {.inicial = 0, .colunas = 2}),
          inicio(lugar, "Inicio", "DATA_INICIO"),
          termino(lugar, "Término", "DATA_TERMINO"),
          preco(lugar, rotuloDoPreco, "VALOR_PROMOCAO", {.colunas = 2}) {}

    Promocao conferida() {
        exige(preco > 0, "", preco);
        const QString recusa = recusaDoPeriodo(inicio.data(), termino.data(), QDate::currentDate());
        exige(recusa.isEmpty(), recusa, inicio);
        return {inicio.data(), termino.data(), preco, empresa, tipo.codigo()};
    }

    void mostra(const Linha& promocao) {
        for (Campo* campo : std::initializer_list<Campo*>{&empresa, &tipo, &inicio, &termino, &preco})
            campo->poe(promocao[campo->coluna()]);
    }

    Linha valores() const {
        Linha valores;
        for (const Campo* campo : std::initializer_list<const Campo*>{&empresa, &tipo, &inicio, &termino, &preco})
            valores.poe(campo->coluna(), *campo);
        return valores;
    }
};
