#include "confirmacao.h"

QString confirmacaoDoValor(const QString& ato, Currency valor, const QString& forma, Currency desconto) {
    const QString nome = forma.mid(forma.indexOf('-') + 1).trimmed();
    return "Confirma " + ato + " de R$ " + valor.formata() + (nome.isEmpty() ? "" : " em " + nome) +
           (desconto > 0 ? ", com R$ " + desconto.formata() + " de desconto" : "") + '?';
}
