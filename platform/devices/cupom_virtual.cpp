/*
 * Keeps the sums of one coupon as items are sold, cancelled and paid. Apart from the opening, the
 * operations here get the coupon through aberto, which throws when there is none, and they check
 * their input before changing a figure.
 */
#include "cupom_virtual.h"

#include "platform/base/erro.h"

void CupomVirtual::semImpressora() { throw Erro("Operação indisponível: caixa sem impressora fiscal."); }

CupomVirtual::Cupom& CupomVirtual::aberto() {
    if (!cupom_) throw Erro("Não há cupom aberto.");
    return *cupom_;
}

void CupomVirtual::abre(const ConsumidorDoCupom&) {
    if (cupom_) throw Erro("Já existe um cupom aberto. Finalize-o ou cancele-o antes de abrir outro.");
    cupom_ = Cupom{};
}

void CupomVirtual::vende(const ItemDoCupom& item) {
    Cupom& cupom = aberto();
    const auto [bruto, desconto] = valoresDoItem(item);
    const Currency liquido = bruto - desconto;
    cupom.subtotal += liquido;
    cupom.itens.emplace_back(liquido);
}

void CupomVirtual::cancelaItem(int numero) {
    Cupom& cupom = aberto();
    if (numero < 1 || numero > std::ssize(cupom.itens)) throw Erro(QString("O item %1 não existe no cupom.").arg(numero));
    auto& item = cupom.itens[size_t(numero - 1)];
    if (!item) throw Erro(QString("O item %1 já está cancelado.").arg(numero));
    cupom.subtotal -= *item;
    // The emptied place stays in the list, so later items keep their numbers and a second
    // cancellation is recognised.
    item.reset();
}

void CupomVirtual::subtotaliza(Currency descontoOuAcrescimo) {
    Cupom& cupom = aberto();
    // The sign turns here: -5 is kept as a discount of 5, +2 as -2. A later call replaces the
    // earlier adjustment and does not add to it.
    const Currency desconto = -descontoOuAcrescimo.arredonda(2);
    if (desconto > cupom.subtotal) throw Erro("O desconto não pode ser maior que o total da venda.");
    cupom.desconto = desconto;
}

void CupomVirtual::paga(const QString&, Currency valor, const QString&) {
    Cupom& cupom = aberto();
    if (valor < 0) throw Erro("O valor do pagamento não pode ser negativo.");
    cupom.pago += valor;
}

void CupomVirtual::fecha(const RodapeDoCupom&) {
    aberto();
    cupom_.reset();
}
