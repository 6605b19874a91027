#pragma once

#include "cedente.h"

namespace receber {

// What the bank reports of one title.
struct Ocorrencia {
    QString sequencia;  // as the file has it, with its zeros
    QString descricao;
    bool pagamento = false;
    bool semCobranca = false;  // the bank refuses it, or has given it up
    QDate data;
    Currency valor, pago;
};

// The file says which layout it is in. One that is damaged, no return, or of another bank or issuer fails as a whole.
std::vector<Ocorrencia> leRetorno(const QByteArray& arquivo, const Cedente& cedente);

}  // namespace receber
