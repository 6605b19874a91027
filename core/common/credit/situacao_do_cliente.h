#pragma once

#include <QDate>

// "OK", "PENDENTE", "ATRASADO" or "NEGATIVADO", by the earliest due date among what the customer has not paid.
QString situacaoDoCliente(QDate primeiroVencimento, QDate hoje, int diasParaNegativar);
