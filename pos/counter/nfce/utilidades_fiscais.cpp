#include "utilidades_fiscais.h"

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-services/servicos_nfe.h"
#include "platform/base/digitos.h"
#include "platform/base/texto.h"

namespace pos {

QString CompletaEAN13(const QString& codigo) {
    const QString digito = ValidarNumeros(codigo) ? QString::number(digitoGtin(enchePelaEsquerda(codigo, 12, u'0'))) : QString();
    return enchePelaEsquerda(codigo + digito, 13, u'0');
}

QString ExtraiChaveAcesso(const QString& mensagem) { return chaveCitadaEm(mensagem); }

QString RetiraPontoVirgula(QString texto) { return texto.remove(u'.').remove(u','); }

}  // namespace pos
