#pragma once

#include <QDateTime>
#include <QStringList>

// After a restore: what the files of this machine say of the time since the backup, and the tables do not. A line for each model and
// series, such as "NFC-e série 1: 7 a 12, 15"; where there are several companies it begins with the CNPJ.
struct NotasSemRegistro {
    QStringList autorizadas;
    QStringList offline;     // printed by a till, and still to be sent
    QStringList canceladas;  // in the tables, but as valid
};
NotasSemRegistro notasSemRegistro(const QDateTime& backup);
