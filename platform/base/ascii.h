#pragma once

#include <QString>

// What the Unicode library gives for one character: "Ł" is "L", "½" is " 1/2". One that has no plain form comes back as it is.
QString transliterado(const QString& caractere);

// Each character beyond ASCII as its nearest plain text ("M²" is "M2"), or as `semEquivalente` where it has none.
QString emAscii(const QString& texto, QChar semEquivalente = u' ');
