#pragma once

#include <QString>
#include <optional>

// Whole numbers that stand for decimals: what Currency, Decimal and Valor share.
namespace escalas {

inline constexpr int maximoDeCasas = 18;

qint64 potenciaDeDez(int expoente);
std::optional<qint64> muda(qint64 n, int deCasas, int paraCasas);  // halves to even; nothing when it does not fit
QString comPonto(qint64 n, int casas);

// A number as its digits without the separator, `casas` of them decimals.
struct Digitos {
    QByteArray digitos;
    int casas = 0;
    bool negativo = false;
};
std::optional<Digitos> deTexto(QStringView digitado);
std::optional<Digitos> deArquivo(QStringView comPonto);

}  // namespace escalas
