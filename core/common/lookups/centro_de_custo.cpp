/*
 * A cost-centre field that refuses summary accounts and, when asked for, numbers above the third
 * level.
 */
#include "centro_de_custo.h"

TCentroDeCusto::TCentroDeCusto(Lugar* lugar, QString rotulo, const QString& coluna, Nivel nivel, Op op)
    : TCodigo(
          lugar, std::move(rotulo), coluna, nivel == TerceiroNivel ? "TFrmConsCentroCustoNivel3" : "TFrmConsCentroCusto", std::move(op)),
      nivel_(nivel) {
    // Only TIPO "A" takes postings.
    aceita([](const Linha& conta) { return conta["TIPO"] == "A" ? "" : "Conta Sintética"; });
}

// A category has one digit and a group three.
void TCentroDeCusto::assenta() {
    const auto digitos = static_cast<Edicao*>(controle())->valorMascarado().size();
    // An empty field passes; "305" is refused, and "305007" goes on to the usual lookup.
    exige(nivel_ == QualquerNivel || digitos == 0 || digitos > 3, "Permitido somente lançamento de 3º nível!", *this);
    TCodigo::assenta();
}
