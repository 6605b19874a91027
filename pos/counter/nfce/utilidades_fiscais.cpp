#include "utilidades_fiscais.h"

#include "fiscal/nfe-services/servicos_nfe.h"

namespace pos {

QString ExtraiChaveAcesso(const QString& mensagem) { return chaveCitadaEm(mensagem); }

QString RetiraPontoVirgula(QString texto) { return texto.remove(u'.').remove(u','); }

}  // namespace pos
