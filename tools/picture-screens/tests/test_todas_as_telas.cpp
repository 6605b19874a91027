#include <QScrollArea>
#include <QScrollBar>

#include "core/forms/testing/usuario.h"

// A wrong table, column or condition in any screen's declaration fails here, so a plain registry needs no test of its own.
class TesteDeTodasAsTelas : public QObject {
    Q_OBJECT

private slots:
    void initTestCase() { qputenv("PASTA_PROVAS", artefato("reports").toUtf8()); }

    void abreEPreparaSuasConsultas_data() {
        QTest::addColumn<QString>("nome");
        for (const QString& nome : Tela::nomes()) QTest::newRow(qPrintable(nome)) << nome;
    }

    void abreEPreparaSuasConsultas() {
        QFETCH(QString, nome);
        Usuario u(BancoDeTeste::Vitrine);
        TForm* form = Tela::abreExemplo(nome);
        QCOMPARE(u.mensagens(), QStringList());
        QVERIFY(form);
        QCOMPARE(erroDe([&] { form->prova(); }), "");
        form->demonstra();
        QCOMPARE(u.mensagens(), QStringList());

        QCoreApplication::processEvents();
        QVERIFY2(form->width() <= 1366 && form->height() <= 768, "It does not fit the smallest screen");
        if (const auto* folha = form->findChild<QScrollArea*>({}, Qt::FindDirectChildrenOnly))
            QVERIFY2(folha->verticalScrollBar()->maximum() == 0, "Its sheet must be scrolled on the smallest screen");

        for (TCodigo* campo : form->membros<TCodigo>())
            if (!campo->consulta().isEmpty() && !Tela::consulta(campo->consulta())) semTela_ << campo->consulta();
        for (TBotao* botao : form->membros<TBotao>())
            if (!botao->tela().isEmpty() && !Tela::existe(botao->tela())) semTela_ << botao->tela();
    }

    void cleanupTestCase() {
        semTela_.removeDuplicates();
        if (!semTela_.isEmpty()) qInfo("Names that no screen bears: %s", qPrintable(semTela_.join(", ")));
    }

private:
    QStringList semTela_;
};

QTEST_MAIN(TesteDeTodasAsTelas)
#include "test_todas_as_telas.moc"
