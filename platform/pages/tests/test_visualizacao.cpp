#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QPainter>
#include <QTimer>

#include "platform/base/caminhos.h"
#include "platform/controls/entrada_pendente.h"
#include "platform/controls/estilo.h"
#include "platform/pages/visualizacao.h"
#include "platform/report/impresso.h"
#include "platform/testing/impressos.h"
#include "platform/testing/teste.h"

class TestVisualizacao : public QObject {
    Q_OBJECT

private slots:
    void folheiaAmpliaImprimeESalva() {
        aplicaEstilo();
        const Impressos impressos;
        Tabela itens;
        for (int i = 1; i <= 130; ++i)
            itens.acrescenta({{"SECAO", "Mercearia"}, {"CODIGO", i}, {"NOME", "Café torrado"}, {"ESTOQUE", i - 3}, {"PRECO", 12.5_c}});
        Relatorio relatorio("Report\\Exemplo.fr3");
        relatorio.dados("ITENS", itens).variavel("empresa", "Mercado Boa Praça");

        Visualizacao janela(relatorio, {});
        janela.show();
        QVERIFY(QTest::qWaitForWindowActive(&janela));
        const auto estado = [&] { return janela.findChild<QLabel*>()->text().simplified(); };
        QCOMPARE(estado(), "Página 1 de 3 Zoom 100%");
        QVERIFY(janela.width() <= 1366);
        janela.grab().save(artefato("report/visualizacao.png"));

        QTest::keyClick(&janela, Qt::Key_End);
        QTest::keyClick(&janela, Qt::Key_PageUp, Qt::ControlModifier);
        QTest::keyClick(&janela, Qt::Key_Minus);
        QCOMPARE(estado(), "Página 2 de 3 Zoom 75%");
        QVERIFY(!janela.saiu());

        QTest::keyClick(&janela, Qt::Key_P, Qt::ControlModifier);
        QVERIFY(impressos.ultimo().contains("Página: 3 de 3") && estado().endsWith("Enviado para a impressora"));
        QVERIFY(janela.saiu());

        const QTemporaryDir pasta;
        QTimer::singleShot(0, [&] {
            auto* escolha = janela.findChild<QFileDialog*>();
            escolha->findChild<QLineEdit*>()->setText(pasta.filePath("estoque"));
            static_cast<QDialog*>(escolha)->accept();
        });
        QTest::keyClick(&janela, Qt::Key_T, Qt::ControlModifier);
        QVERIFY(leArquivo(pasta.filePath("estoque.txt")).simplified().contains("130 Café torrado 127,000 12,50 1.587,50"));

        // Keys that waited for the printer: they print nothing more, and Esc still leaves.
        janela.activateWindow();
        QVERIFY(QTest::qWaitForWindowActive(&janela));
        QCoreApplication::postEvent(&janela, new QKeyEvent(QEvent::KeyPress, Qt::Key_P, Qt::ControlModifier));
        QCoreApplication::postEvent(&janela, new QKeyEvent(QEvent::KeyPress, Qt::Key_Escape, {}));
        descartaEntradaPendente();
        QTRY_VERIFY(!janela.isVisible());
        QCOMPARE(impressos.arquivos().size(), 1);
    }

    void paginaGuardadaPintaComoAOriginal() {
        using namespace papel;
        const Pagina pagina{{60, 40},
            {{{0, 0, 60, 8}, Fundo{0xFFEEDD00}}, {{1, 1, 20, 4}, Texto{"Café", {}}}, {{1, 6, 20, 4}, Texto{"Pão", {.negrito = true}}},
                {{1, 11, 20, 4}, Texto{"Leite", {}, 0xFFFF0000}}, {{1, 16, 20, 4}, Texto{"Açúcar", {}}},
                {{1, 21, 20, 6}, Texto{"Sal", {.corpo = 5}}}, {{40, 1, 4, 20}, Texto{"De pé", {}}, true}, {{0, 30, 60, 0}, Traco{}},
                {{1, 32, 20, 6}, Barras{{4, 1}, {{0, 0, 1, 1}, {2, 0, 1, 1}}}}}};
        const auto pintada = [](const Pagina& qual) {
            QImage imagem((qual.tamanho * 4).toSize(), QImage::Format_RGB32);
            imagem.fill(Qt::white);
            QPainter pintor(&imagem);
            pinta(pintor, qual, 4);
            pintor.end();
            return imagem;
        };
        QCOMPARE(pintada(PaginaGuardada(pagina).inteira()), pintada(pagina));
    }
};

QTEST_MAIN(TestVisualizacao)
#include "test_visualizacao.moc"
