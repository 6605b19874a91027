#pragma once

// The 44 digits that identify a fiscal document. Whatever takes a key passes over "NFe", blanks and punctuation.

#include <QDate>
#include <QString>

// A numeric code of 0 (or -1) draws one; -2 stands for a real 0.
QString GerarChaveAcesso(int cUF, QDate emissao, const QString& CNPJCPF, int serie, int numero, int tpEmis, int codigoNumerico,
    int modelo = 55, int siteAutorizador = -1);
int GerarCodigoDFe(int numero, int digitos = 8);
bool ValidarCodigoDFe(int codigoNumerico, int numero, int digitos = 8);
bool GerarDigito(int& digito, QStringView chaveSemDigito);  // false unless it has 43 digits

// The numeric code that follows from series and number, so that each attempt to send a document bears the same key.
int codigoDoNumero(int serie, int numero);

bool ValidarChave(QStringView chave);
bool ValidarCodigoUF(int cUF);
bool ValidarAAMM(QStringView AAMM);
bool ValidarNumeros(QStringView texto);  // digits only, and at least one

// The digits, for a key that is printed or names a file. One with letters fails: without them it would be another key.
QString ExigeChaveSemLetras(QStringView chave);

QString FormatarChaveAcesso(QStringView chave);                // groups of four
QString FormatarNumeroDocumentoFiscal(const QString& numero);  // "000.001.234"

// A number that cannot be read is 0.
int ExtrairUFChaveAcesso(QStringView chave);
QString ExtrairModeloChaveAcesso(QStringView chave);
QString ExtrairCNPJCPFChaveAcesso(QStringView chave);  // 14 digits, or 11 where series or emission type say it is a CPF
int ExtrairSerieChaveAcesso(QStringView chave);
int ExtrairTipoEmissaoChaveAcesso(QStringView chave);
int ExtrairCodigoChaveAcesso(QStringView chave);
int ExtrairDigitoChaveAcesso(QStringView chave);
