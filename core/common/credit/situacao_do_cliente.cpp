/*
 * Grades a customer by the days since his earliest unpaid due date; a debt due today is still
 * pending.
 */
#include "situacao_do_cliente.h"

QString situacaoDoCliente(QDate primeiroVencimento, QDate hoje, int diasParaNegativar) {
    if (!primeiroVencimento.isValid()) return "OK";
    const qint64 atraso = primeiroVencimento.daysTo(hoje);
    if (atraso <= 0) return "PENDENTE";
    return atraso > diasParaNegativar ? "NEGATIVADO" : "ATRASADO";
}
