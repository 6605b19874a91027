#pragma once

#include <QDateTime>
#include <QStringList>

// After a restore: the invoices that the authority took since the backup, lie on this machine and are in no table. A line for each
// model and series, such as "NFC-e série 1: 7 a 12, 15".
QStringList notasSemRegistro(const QDateTime& backup);
