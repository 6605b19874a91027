/*
 * Works out and checks the amounts of an item, names tax rates, and creates the driver entered for
 * a model. A driver must be registered before its model is opened.
 */
#include "impressora_fiscal.h"

#include <map>

#include "platform/base/erro.h"
#include "total_item.h"

ValoresDoItem valoresDoItem(const ItemDoCupom& item) {
    if (item.quantidade <= 0) throw Erro("A quantidade do item deve ser maior que zero.");
    if (item.preco < 0) throw Erro("O preço do item não pode ser negativo.");
    // A percentage applies to the unrounded product: 0.333 x 2.99 x -10 / 100 = -0.099567, which
    // becomes a surcharge of 0.10.
    const Decimal desconto = item.descontoPercentual ? item.quantidade * item.preco * item.desconto / 100 : Decimal(item.desconto);
    const ValoresDoItem valores{totalItem(item.quantidade, item.preco, item.truncado), desconto.arredonda(2)};
    // Compared after rounding to cents. A discount equal to the gross value passes and gives an
    // item of zero.
    if (valores.desconto > valores.bruto) throw Erro("O desconto não pode ser maior que o valor do item.");
    return valores;
}

QString AliquotaECF::totalizador() const {
    // Takes the fewest decimals that keep the rate: 18 gives "18T", 12.25 gives "12,25T".
    const int casas = percentual == percentual.trunca(0) ? 0 : percentual == percentual.trunca(1) ? 1 : 2;
    return percentual.comPonto(casas).replace('.', ',') + (iss ? 'S' : 'T');
}

Currency TotaisECF::total(const QString& indice) const {
    const auto achado = std::ranges::find(totalizadores, indice, &TotalizadorECF::indice);
    return achado == totalizadores.end() ? 0 : achado->valor;
}

// The map is made at the first call, so drivers may register during static initialisation,
// whatever the order of the source files.
static std::map<int, DriverDeImpressoraFiscal>& drivers() {
    static std::map<int, DriverDeImpressoraFiscal> porModelo;
    return porModelo;
}

// Registering a model again replaces its driver.
void registraImpressoraFiscal(int modelo, DriverDeImpressoraFiscal driver) { drivers()[modelo] = std::move(driver); }

std::unique_ptr<ImpressoraFiscal> abreImpressoraFiscal(int modelo) {
    if (!drivers().contains(modelo)) throw Erro(QString("Este programa não comanda a impressora fiscal de modelo %1.").arg(modelo));
    std::unique_ptr<ImpressoraFiscal> impressora = drivers()[modelo]();
    if (!impressora->ativa()) throw Erro("A impressora fiscal não responde.");
    return impressora;
}
