#include <QFileDialog>
#include <QLabel>
#include <QLineEdit>
#include <QTimer>

#include "platform/base/caminhos.h"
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

        QTest::keyClick(&janela, Qt::Key_P, Qt::ControlModifier);
        QVERIFY(impressos.ultimo().contains("Página: 3 de 3") && estado().endsWith("Enviado para a impressora"));

        const QTemporaryDir pasta;
        QTimer::singleShot(0, [&] {
            auto* escolha = janela.findChild<QFileDialog*>();
            escolha->findChild<QLineEdit*>()->setText(pasta.filePath("estoque"));
            static_cast<QDialog*>(escolha)->accept();
        });
        QTest::keyClick(&janela, Qt::Key_T, Qt::ControlModifier);
        QVERIFY(leArquivo(pasta.filePath("estoque.txt")).simplified().contains("130 Café torrado 127,000 12,50 1.587,50"));
    }
};

QTEST_MAIN(TestVisualizacao)
#include "test_visualizacao.moc"
