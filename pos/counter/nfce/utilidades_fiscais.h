#pragma once

#include <QString>

namespace pos {

QString CompletaEAN13(const QString& codigo);        // with its check digit and zeros before it: "123" gives "0000000001236"
QString ExtraiChaveAcesso(const QString& mensagem);  // the key that an answer of the authority quotes; empty when it quotes none
QString RetiraPontoVirgula(QString texto);

}  // namespace pos
