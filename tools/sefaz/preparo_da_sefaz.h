#pragma once

#include <QString>

// The stand-in's folder holds its certification authority, the CSC (id 1) and all that it has authorised. Folders are absolute.

QString cscDaSefazLocal(const QString& pasta);  // "csc.txt", written when missing

// Puts the company's certificate (password "1234") into the station's folder "Certificados" and gives its serial number.
// It is issued once for each CNPJ, with an expired one and one in the old encryption, which stay in the stand-in's "certificados".
QString instalaCertificado(const QString& pasta, const QString& estacao, const QString& cnpj);

// Points every address of the station's "NFeConfig.ini" to the stand-in. Without schemas the station is told to do without them.
void apontaEstacao(const QString& pasta, const QString& estacao, quint16 porta, const QString& esquemas);
