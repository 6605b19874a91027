#include <QApplication>
#include <QTest>
#include <QThread>
#include <QTimer>

#include "core/shell/login/partida.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/lista_threads.h"
#include "platform/controls/mensagem.h"

class TestPartida : public QObject {
    Q_OBJECT

private slots:
    void falhaNumEventoNaoDerrubaEOFimEsperaOsTrabalhos() {
        const QTemporaryDir estacao;
        qputenv("PASTA_PROGRAMA", estacao.path().toUtf8());
        QString mostrada;
        std::atomic<bool> trabalhoParou = false;
        commitDoPrograma = "1a2b3c4d";
        char nome[] = "programa";
        char* argumentos[] = {nome, nullptr};

        const int resultado = executaPrograma(1, argumentos, "Programa", [&](const QStringList&) {
            auto janela = std::make_unique<QWidget>();
            ListaThreads().Start({[&] {
                while (!terminoPedido()) QThread::msleep(5);
                trabalhoParou = true;
            }});
            auto* falha = new QTimer(janela.get());
            falha->callOnTimeout([] { throw Erro("Disco cheio"); });
            falha->start(5);
            auto* usuario = new QTimer(janela.get());
            usuario->callOnTimeout([&mostrada, falha, principal = janela.get()] {
                auto* mensagem = dynamic_cast<TfrmDialog*>(QApplication::activeModalWidget());
                if (mensagem) mostrada += mensagem->texto, falha->stop(), mensagem->accept();
                if (!mensagem && !mostrada.isEmpty()) principal->close();
            });
            usuario->start(50);
            return janela;
        });

        QCOMPARE(resultado, 0);
        QCOMPARE(mostrada, "Disco cheio");
        const QByteArray diario = leArquivo(diarioDeErros);
        QVERIFY(diario.contains(" test_partida " + versaoDoPrograma().texto().toLatin1() + " 1a2b3c4d\r\n"));
        QVERIFY(diario.contains("Disco cheio"));
        QVERIFY(trabalhoParou);
    }
};

QTEST_APPLESS_MAIN(TestPartida)
#include "test_partida.moc"
