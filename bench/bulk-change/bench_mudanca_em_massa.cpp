// While 10,000 products are changed, a register sells the first of them again and again: its longest scan against the whole change.
#include <QApplication>
#include <QElapsedTimer>
#include <future>

#include "bench/tempo.h"
#include "catalog/prices/selecao_de_produtos.h"
#include "core/forms/testing/muitos_produtos.h"
#include "core/forms/testing/usuario.h"

namespace {

constexpr double limite = 0.3;

// What the user waits for, and not processor time: most of it is waiting.
template <class Trabalho>
double segundosDoRelogio(Trabalho&& trabalho) {
    QElapsedTimer decorrido;
    decorrido.start();
    trabalho();
    return double(decorrido.nsecsElapsed()) / 1e9;
}

class Registradora {
public:
    double passa() {
        return segundosDoRelogio([this] {
            Transacao t(banco_, Transacao::Espera);
            t.procedimento("SP_GRAVA_ITEM_VENDA", {1, 1001, ++ordem_, 0, 1, 1, 5, "N", 1, 0, 0});
            t.confirma();
        });
    }

private:
    Banco banco_{sessao().banco->conexao()};
    int ordem_ = 1000;
};

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    const Usuario u;
    const SelecaoDeProdutos produtos(SelecaoDeProdutos::entrega(copiaOProduto(10'000)));
    Registradora registradora;
    registradora.passa();  // the first one prepares its statements
    std::atomic<bool> mudou = false;
    auto maisLonga = std::async(std::launch::async, [&] {
        double segundos = 0;
        while (!mudou) segundos = std::max(segundos, registradora.passa());
        return segundos;
    });
    const double mudanca = segundosDoRelogio([&] { produtos.altera({{"COD_SEC", 3}, {"COD_GRUPO", Valor()}, {"SUB_GRUPO", Valor()}}); });
    mudou = true;
    return relata("longest scan / change of 10,000 products, s", maisLonga.get(), mudanca, limite) ? 0 : 1;
}
