#pragma once

#include <QString>

// Who is asking; 0 while it has no code.
struct DonoDaBarra {
    int produto = 0;
    int embalagem = 0;
};

// A barcode belongs to one product or one packaging. The refusal names the other holder; empty when the barcode is free or blank.
QString barraEmUso(const QString& barra, DonoDaBarra dono);
