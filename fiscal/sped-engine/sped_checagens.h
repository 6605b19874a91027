#pragma once

#include <QString>

// Whether the value of a field is acceptable. They only feed warnings.
namespace sped {

bool funChecaUF(const QString& UF);  // "EX" is one too
bool funChecaCEP(const QString& CEP, const QString& UF);
bool funChecaCNPJ(const QString& CNPJ);  // or empty
bool funChecaCPF(const QString& CPF);    // or empty
bool funChecaIE(const QString& IE, const QString& UF);
bool funChecaMUN(qint64 COD_MUN);  // one that exists; 9999999 is abroad
bool funChecaGENERO(const QString& COD_GEN);
bool funChecaCOD_CONS(const QString& COD_MOD, const QString& COD_CONS);

bool ehNumero(const QString& texto);                     // digits only, and at least one
bool constaEm(const QString& texto, QStringView lista);  // any substring of the list but the empty one

}  // namespace sped
