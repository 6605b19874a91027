#include "periodo_de_aniversario.h"

namespace pessoas {

static int mesEDia(QDate data) { return data.month() * 100 + data.day(); }

QString TPeriodoDeAniversario::condicao(Linha& valores) {
    if (fim.data().addDays(1) >= inicio.data().addYears(1)) return filtrada_ + " IS NOT NULL";
    const int primeiro = mesEDia(inicio.data()), ultimo = mesEDia(fim.data());
    valores.poe("PRIMEIRO_DIA", primeiro).poe("ULTIMO_DIA", ultimo);
    const QString dia = QString("EXTRACT(MONTH FROM %1) * 100 + EXTRACT(DAY FROM %1)").arg(filtrada_);
    const bool viraOAno = primeiro > ultimo;
    return QString("(%1 >= :PRIMEIRO_DIA %2 %1 <= :ULTIMO_DIA)").arg(dia, viraOAno ? "OR" : "AND");
}

}  // namespace pessoas
