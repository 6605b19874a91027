#pragma once

#include <QDate>
#include <algorithm>

namespace relatorios {

struct PeriodoDoConvenio {
    QDate inicio, fim;
};

// It ends on the reference day of this month, also when that lies ahead. Without a day (0) it is today alone.
inline PeriodoDoConvenio periodoDoConvenio(int dia, QDate hoje) {
    if (dia <= 0) return {hoje, hoje};
    const QDate fim(hoje.year(), hoje.month(), std::min(dia, hoje.daysInMonth()));
    return {fim.addDays(-30), fim};
}

}  // namespace relatorios
