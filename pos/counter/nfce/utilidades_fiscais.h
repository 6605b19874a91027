#pragma once

#include <QString>

namespace pos {

QString ExtraiChaveAcesso(const QString& mensagem);  // the key that an answer of the authority quotes; empty when it quotes none
QString RetiraPontoVirgula(QString texto);

}  // namespace pos
