#pragma once

#include <QString>

// Filling, accents, digits and masks in general: texto.h. Check digits in general: digitos.h.

bool cpf(const QString& texto);          // eleven digits, without punctuation
bool cnpj(const QString& texto);         // with or without punctuation; an empty text or mask passes
bool VerificaCST(const QString& texto);  // origin and ICMS situation

QString InverteValor(QString texto);     // points and commas change places
QString RetiraCaracter(QString texto);   // . - , / : go; of two in a row the second stays
QString EliminaCaracter(QString texto);  // . - , / ( ) go
QString RetiraCR(QString texto);
QString PrimeiraLetraMaiuscula(QString texto);

QString FormataCEP(const QString& texto);
QString FormataDocumento(const QString& texto);  // as CPF or CNPJ when it has exactly their length, else empty

// For numbers that lost their leading zeros; what is too short to be one gives the empty text.
QString FormataCPF(const QString& texto);
QString FormataCNPJ(const QString& texto);
QString FormataCNPJ_CPF(const QString& texto);
