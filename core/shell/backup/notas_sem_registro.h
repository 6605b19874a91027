#pragma once

#include <QDateTime>
#include <QStringList>

// After a restore: the invoices since the backup that lie on this machine and are in no table. A line for each model and series, such
// as "NFC-e série 1: 7 a 12, 15".
struct NotasSemRegistro {
    QStringList autorizadas;
    QStringList offline;  // printed by a till, and still to be sent
};
NotasSemRegistro notasSemRegistro(const QDateTime& backup);
