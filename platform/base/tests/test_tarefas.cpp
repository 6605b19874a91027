#include <QSemaphore>
#include <QTemporaryDir>
#include <QTest>
#include <QThread>
#include <QTimer>
#include <QWidget>
#include <thread>

#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/erro.h"
#include "platform/base/lista_threads.h"
#include "platform/base/tarefas.h"
#include "platform/testing/teste.h"

namespace {

std::atomic<int> inteiros = 0;

struct Objeto {
    Objeto() { valores.fill(7); }
    ~Objeto() { inteiros += std::ranges::count(valores, 7) == qsizetype(valores.size()); }
    std::array<int, 64> valores;
};
thread_local Objeto daThread;

}  // namespace

class TestTarefas : public QObject {
    Q_OBJECT

    QTemporaryDir pasta_;

    static bool naPrincipal() { return QThread::currentThread() == qApp->thread(); }
    static void esperaOPedidoDeParada() {
        while (!terminoPedido()) QThread::msleep(1);
    }

private slots:
    void initTestCase() { qputenv("PASTA_PROGRAMA", pasta_.path().toLocal8Bit()); }

    void aguardaDevolveResultadoOuErro() {
        QWidget janela;
        QVERIFY(!aguarda(naPrincipal));
        QCOMPARE(aguarda([] { return aguarda([] { return 7; }); }), 7);
        QCOMPARE(erroDe([&] { aguarda([&] { naTela(&janela, [] { throw Erro(naPrincipal() ? "na tela" : "fora"); }); }); }), "na tela");
    }

    void esperaLongaMostraOPonteiroESeguraOsTimersDaJanela() {
        QWidget janela;
        QTimer daJanela(&janela), relogio(&janela);
        int disparos = 0, tiques = 0;
        daJanela.setSingleShot(true);
        daJanela.callOnTimeout([&] { ++disparos; });
        relogio.callOnTimeout([&] { ++tiques; });
        continuaDuranteEspera(relogio);
        daJanela.start(10);
        relogio.start(10);

        QSemaphore sinalizou;
        QList<bool> sinais;
        defineSinalDeEspera([&](bool esperando) {
            sinais << esperando;
            sinalizou.release();
        });
        aguarda([&] { sinalizou.acquire(); });
        defineSinalDeEspera({});
        QCOMPARE(sinais, (QList<bool>{true, false}));
        QCOMPARE(disparos, 0);
        QVERIFY(tiques > 0);
        QCoreApplication::sendPostedEvents();
        QCOMPARE(disparos, 1);
    }

    void objetosDeUmaThreadSaoDestruidosAntesDaMemoria() {
        const auto usa = [] { daThread.valores[0] = 7; };
        std::thread(usa).join();
        aguarda(usa);
        QTRY_COMPARE(inteiros.load(), 2);  // the second thread may outlive the wait
    }

    void listaContaOsTrabalhadoresEAnotaFalhas() {
        TListaMultiThread lista;
        QList<int> contagens;
        lista.OnStatus = [&](int quantos) { contagens << quantos; };
        lista.Start({[] {}, [] { throw Erro("deu errado"); }, [] {}});
        QTRY_COMPARE_WITH_TIMEOUT(contagens, (QList<int>{1, 2, 3, 2, 1, 0}), 60'000);
        QVERIFY(leArquivo(diarioDeErros).contains("deu errado"));
    }

    void terminarTodosAtendeQuemAindaPrecisaDaTela() {
        QWidget janela;
        int atendidos = 0;
        const auto trabalhador = [&] {
            esperaOPedidoDeParada();
            naTela(&janela, [&] { ++atendidos; });
        };
        ListaThreads().Start({trabalhador, trabalhador});
        ListaThreads().TerminarTodos();
        QCOMPARE(atendidos, 2);
        QCOMPARE(ListaThreads().Count(), 0);
    }

    void progressoEErroChegamAQuemIniciou() {
        QWidget janela;
        qint64 ultimoPasso = 0;
        QString erroRecebido;
        const auto executa = [](Andamento& andamento) {
            for (int passo = 1; passo <= 1000; ++passo) andamento.informa({"Lendo", passo, 1000});
            esperaOPedidoDeParada();
            throw Erro("interrompido");
        };
        const auto andamento = ListaThreads().Start(&janela, {executa, [&](const Progresso& progresso) { ultimoPasso = progresso.passo; },
                                                                 [&](const QString& erro) { erroRecebido = erro; }});
        andamento->pedeParada();
        QTRY_COMPARE_WITH_TIMEOUT(erroRecebido, "interrompido", 60'000);
        QCOMPARE(ultimoPasso, 1000);
    }

    void janelaDestruidaParaOTrabalhoENaoEChamada() {
        const QPointer<QWidget> janela = new QWidget;
        bool chamada = false;
        const auto executa = [&](Andamento&) {
            esperaOPedidoDeParada();
            naTela(janela, [&] { chamada = true; });
        };
        ListaThreads().Start(janela, {.executa = executa, .aoTerminar = [&](const QString&) { chamada = true; }});
        delete janela;
        QTRY_COMPARE_WITH_TIMEOUT(ListaThreads().Count(), 0, 60'000);
        QVERIFY(!chamada);
    }

    // Left running on purpose: the test program would hang or crash at its end if the list did not stop it.
    void fimDoProgramaEsperaPeloTrabalhador() {
        ListaThreads().Start({[] {
            esperaOPedidoDeParada();
            naTela(qApp, [] {});
        }});
    }
};

QTEST_MAIN(TestTarefas)
#include "test_tarefas.moc"
