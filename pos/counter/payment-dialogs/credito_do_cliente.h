#pragma once

#include "platform/base/tabela.h"

namespace pos {

struct Divida {
    Currency saldoDevedor;  // with the interest of what is overdue beyond the days of grace
    int diasEmAtraso = 0;   // 0 within them
};
Divida dividaDoCliente(const Tabela& devidas, int vendaEmCurso);  // of `parcelasDevidas`; those of the sale itself do not count

// The maximum delay that these days reach, the company's before the client's; 0 when none.
int atrasoUltrapassado(int diasEmAtraso, int maximoDaEmpresa, int maximoDoCliente);

inline bool precisaDeLiberacao(bool controlaLimite, Currency limite, Currency saldo) {
    return controlaLimite && (limite == 0 || saldo <= 0);
}

// By the client's TIPO_CREDITO_CLI and the form's TIPO.
bool creditoPermite(const QString& tipoDeCredito, const QString& tipoDaForma);

struct StatusDoCheque {
    enum Conta { Bom, Devolvido, Aberto };
    QString texto;
    Conta conta;
};
StatusDoCheque statusDoCheque(const Linha& cheque);

struct TotaisDeCheques {
    Currency bons, devolvidos, abertos;
    Currency saldo(Currency limite) const { return limite - devolvidos - abertos; }
};
TotaisDeCheques totalizaCheques(const Tabela& cheques);

}  // namespace pos
