#pragma once

#include "core/reports/relatorio.h"

namespace receber {

// In place of a period: what fell due at least that many days ago.
struct TDiasDeAtraso : TAlignEdit, Restricao {
    explicit TDiasDeAtraso(Lugar* lugar)
        : TAlignEdit(lugar, "Dias", "", {.falta = "Digite o número de dias", .tamanho = 5, .colunas = 2}) {}
    CAMPO_ATRIBUIVEL(TDiasDeAtraso)

    QDate limite() const { return QDate::currentDate().addDays(-codigo()); }

    void restringe(QStringList& onde, Linha& valores) override {
        if (!visivel()) return;
        onde << "R.VENCTO_CTR <= :LIMITE";
        valores.poe("LIMITE", limite());
    }
};

}  // namespace receber
