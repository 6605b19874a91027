#pragma once

#include <QString>

inline constexpr char arquivoDaChavePAF[] = "ChavePAF.pem";  // in the program's folder: a private RSA key of 1024 bits

// Ends a fiscal text file with its "EAD" line, in place of an earlier one. On any failure the file stays as it was.
void AssinaturaDigital(const QString& arquivo);

void criaChavePAF();           // for the demonstration shop and for tests; an existing key stays
QByteArray chavePublicaPAF();  // as PEM
