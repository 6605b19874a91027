#include "duvidas_do_preco.h"

namespace {

QString custoNaoMenor(Currency custo) { return "O custo, de R$ " + custo.formata() + ", não é menor que o preço."; }

}  // namespace

// Prices end so, and hardly a margin.
QString duvidaDaMargem(Currency margem, Currency custo, Currency preco) {
    const Currency centavos = margem - margem.inteiro();
    if (margem < custo || margem > custo * 3 || (centavos != 0.9_c && centavos != 0.99_c)) return {};
    return QString("Com a margem de %1%, o preço fica R$ %2. Confirma?").arg(margem.formata(), preco.formata());
}

QString avisoDoCusto(const Linha& produto, const Linha& mudados) {
    const Currency custo = produto["PRECO_CUSTO"].moeda(), preco = produto["VALOR_PRO"].moeda();
    const bool mudou = mudados.tem("PRECO_CUSTO") || mudados.tem("VALOR_PRO");
    return mudou && preco > 0 && preco < custo.arredonda(2) ? custoNaoMenor(custo) : QString();
}

QString avisoDoCustoDigitado(const Linha& antes, const Linha& produto, const Linha& mudados) {
    const Currency custo = produto["PRECO_CUSTO"].moeda(), preco = produto["VALOR_PRO"].moeda(), anterior = antes["PRECO_CUSTO"].moeda();
    if (!mudados.tem("PRECO_CUSTO") || custo == 0) return avisoDoCusto(produto, mudados);
    if (custo >= preco) return custoNaoMenor(custo);
    const bool maisPertoDoPreco = custo - anterior > preco - custo;
    if (mudados.tem("VALOR_PRO") || anterior == 0 || !maisPertoDoPreco) return {};
    return QString("O custo passa de R$ %1 para R$ %2, e o preço continua R$ %3.")
        .arg(anterior.formata(), custo.formata(), preco.formata());
}
