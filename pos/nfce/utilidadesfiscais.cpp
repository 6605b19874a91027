#include "utilidadesfiscais.h"

#include "accesskey.h"
#include "digitos.h"
#include "servicos_nfe.h"
#include "texto.h"

namespace pos {

QString CompletaEAN13(const QString& codigo) {
    const QString digito = ValidarNumeros(codigo) ? QString::number(digitoGtin(enchePelaEsquerda(codigo, 12, u'0'))) : QString();
    return enchePelaEsquerda(codigo + digito, 13, u'0');
}

QString ExtraiChaveAcesso(const QString& mensagem) { return chaveCitadaEm(mensagem); }

QString RetiraPontoVirgula(QString texto) { return texto.remove(u'.').remove(u','); }

}  // namespace pos
