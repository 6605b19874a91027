// A sale of 500 items: from Enter to the item painted and committed, against the bare stored-procedure call with its commit.
// The two alternate, so that both meet the same load and the same disk.
#include <QApplication>
#include <QElapsedTimer>

#include "bench/tempo.h"
#include "pos/counter/sale/grava_venda.h"
#include "pos/counter/screen/UVendasCaixa.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

namespace {

constexpr int totalDeItens = 500, trecho = 100;
constexpr double limiteDoItem = 2, limiteDoCrescimento = 1.2;

struct Tempos {
    std::vector<double> relogio, processador;  // milliseconds

    void mede(const Acao& trabalho) {
        QElapsedTimer decorrido;
        decorrido.start();
        processador.push_back(milissegundos(trabalho));
        relogio.push_back(double(decorrido.nsecsElapsed()) / 1e6);
    }
};

}  // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QApplication aplicacao(argc, argv);
    CaixaDeTeste u;
    DM.ocupaCaixa();
    const int outraVenda = GravaVenda({.tipoDeVenda = 1, .cancelada = true});
    auto* tela = u.abre<TFrmVendasCaixa>();
    const Tabela produtos = leTabela("SELECT COD_PRO, CODIGO_BARRA_PRO FROM PRODUTO WHERE COD_PRO <= 28");

    Tempos naTela, direto;
    for (int i = 0; i < totalDeItens; ++i) {
        const Linha& produto = produtos[i % produtos.tamanho()];
        u.digita(produto["CODIGO_BARRA_PRO"].texto());
        QCoreApplication::processEvents();
        naTela.mede([&] {
            QTest::keyPress(tela->EdtCodBarra.controle(), Key_Return);
            QCoreApplication::processEvents();
        });
        direto.mede([&] {
            Transacao t(*sessao().banco, Transacao::Espera);
            t.procedimento("SP_GRAVA_ITEM_VENDA", {outraVenda, produto["COD_PRO"], i + 1, 0, 1, 1, 5, "N", 1, 0, 0});
            t.confirma();
        });
    }
    if (DM.venda.itens.size() != totalDeItens) return std::puts("Not every item was sold"), 1;

    const bool emTempo = relata("item / bare call, elapsed ms", mediana(naTela.relogio), mediana(direto.relogio), limiteDoItem);
    // The limit is on what the cashier waits for, but a busy disk flatters that figure; this one has no waiting in it.
    relata("  processor ms, painting included (not judged)", mediana(naTela.processador), mediana(direto.processador), limiteDoItem);
    // Each stretch against the bare calls of its own moment, or a change of the machine's load would pass for growth.
    const auto doTrecho = [](const Tempos& tempos, int de) {
        return mediana({tempos.processador.begin() + de, tempos.processador.begin() + de + trecho});
    };
    const auto custo = [&](int de) { return doTrecho(naTela, de) / doTrecho(direto, de); };
    const bool semCrescer = relata("last / first hundred, in bare calls each", custo(totalDeItens - trecho), custo(0), limiteDoCrescimento);
    return emTempo && semCrescer ? 0 : 1;
}
