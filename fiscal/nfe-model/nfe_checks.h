#pragma once

// Checks of fiscal codes. CNPJ, CPF and GTIN are in digitos.h, the access key in access_key.h.

#include <QDate>
#include <QString>

bool ValidarUF(QStringView UF);  // a state, or "EX"
bool ValidarMunicipio(int cMun);
int ValidarCodigoPais(int cPais);  // 1: listed; 0: not listed, but its check digit agrees; -1: neither
bool ValidarCListServ(int item);
bool ValidarMod(int modelo, double versao);  // of a referenced paper invoice
bool ValidarIE(QStringView inscricao, QStringView UF);
bool ValidarISUF(QStringView inscricao);
bool ValidarPrefixoGTIN(QStringView gtin);
bool ValidaRE(QStringView registro, QDate hoje = QDate::currentDate());
bool ValidaDrawback(QStringView ato, QDate hoje = QDate::currentDate());
bool ValidaRECOPI(QStringView numero);
bool ValidaNVE(QStringView NVE);

QString ExecutarAjusteTagNro(bool corrige, const QString& nro);  // "5" becomes "005"
