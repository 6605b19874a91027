#pragma once

#include <QString>

// By the check digits of that state, whose letters are given in capitals. Punctuation is passed over; "ISENTO" is valid, an empty text is
// not.
bool inscricaoEstadualValida(const QString& inscricao, QStringView estado);

// The seven digits of the statistics institute, by state and check digit; 9999999 is abroad.
bool municipioValido(qint64 codigo);
