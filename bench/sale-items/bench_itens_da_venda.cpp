// What the database's rules cost for each item of a sale: the thousandth must be about as cheap as the first.
#include <cstdio>

#include "bench/tempo.h"
#include "database/testing/banco_de_teste.h"

namespace {

constexpr double limite = 1.5;

// A sale with a commit after each item as at the counter. The engine runs in this process.
class Venda {
public:
    explicit Venda(BancoDeTeste& loja) : t_(loja.banco, Transacao::Espera) { recomeca(); }

    void recomeca() {
        codigo_ = t_.valor(
            "SELECT CODVEN FROM SP_INICIA_VENDA(CURRENT_DATE, 1, 1, CURRENT_TIMESTAMP, 1, 0, 1, 1, 1, '2D', NULL, NULL, 0, 0, 0, 'N')");
        t_.confirma();
        ordem_ = 0;
    }

    // Gives the processor time, in microseconds.
    double vendeDezItens() {
        return 1e3 * milissegundos([this] {
            for (const int produto : {1, 2, 4, 21, 30, 33, 41, 52, 53, 55}) {  // a kit, one that moves another's stock, one without stock
                t_.procedimento("SP_GRAVA_ITEM_VENDA", {codigo_, produto, ++ordem_, 0, 1, 1, 5, "N", 1, 0, 0});
                t_.confirma();
            }
        });
    }

private:
    Transacao t_;
    Valor codigo_;
    int ordem_ = 0;
};

}  // namespace

// The long sale and the short ones take turns, ten items at a time, so that whatever else the machine does weighs on both alike.
// Each has its own database, and the short ones are taken out again: a rule that read a whole table would slow only the long one.
int main() {
    BancoDeTeste lojaDasCurtas, lojaDaLonga;
    Venda curta(lojaDasCurtas), longa(lojaDaLonga);
    for (Venda* venda : {&curta, &longa}) {  // loads the triggers and fills the cache
        venda->vendeDezItens();
        venda->recomeca();
    }

    double dez = 0, mil = 0;
    for (int rodada = 0; rodada < 100; ++rodada) {
        dez += curta.vendeDezItens() / 1000;
        mil += longa.vendeDezItens() / 1000;
        lojaDasCurtas.executa("DELETE FROM VENDAS WHERE DATA_VEN = CURRENT_DATE");
        curta.recomeca();
    }
    std::printf("sale of 10 items: %.0f us an item; of 1,000: %.0f us; ratio %.2f (limit %.1f)\n", dez, mil, mil / dez, limite);
    return mil / dez <= limite ? 0 : 1;
}
