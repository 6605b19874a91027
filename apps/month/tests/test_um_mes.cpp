#include <QApplication>

#include "mes.h"

// The first month of a new shop, by keys, in all three programs; then the owner asks every screen whether they agree.
// What is typed stands in caderno.h. SQL is used only to look.
class TesteDeUmMes : public QObject {
    Q_OBJECT

    Loja loja;
    Passos passos;
    bool interrompido = false;

    void anuncia(Passos novos) {
        passos = std::move(novos);
        QTest::addColumn<int>("passo");
        for (int i = 0; const Passo& passo : passos) QTest::newRow(passo.titulo) << i++;
    }

    // Every message must have been expected, and every expected window must have come.
    void executa() {
        QFETCH(int, passo);
        const QString erro = erroDe([&] { passos[passo].faz(loja); });
        const QStringList ditas = loja.mensagens();
        QVERIFY2(erro.isEmpty() && ditas.isEmpty(), qPrintable(erro + "\nSaid: " + ditas.join(" | ")));
        QCOMPARE(loja.naoVieram().join(" | "), "");
    }

    // A step stands on all before it.
    void vive() {
        if (interrompido) QSKIP("An earlier step has failed.");
        executa();
        interrompido = QTest::currentTestFailed();
    }

private slots:
    void primeiroDiaNoEscritorio_data() { anuncia(mes::primeiroDiaNoEscritorio()); }
    void primeiroDiaNoEscritorio() { vive(); }

    void primeiroDiaNoCaixa_data() { anuncia(mes::primeiroDiaNoCaixa()); }
    void primeiroDiaNoCaixa() { vive(); }

    void segundoDia_data() { anuncia(mes::segundoDia()); }
    void segundoDia() { vive(); }

    void terceiroDia_data() { anuncia(mes::terceiroDia()); }
    void terceiroDia() { vive(); }

    void diaDoContador_data() { anuncia(mes::diaDoContador()); }
    void diaDoContador() { vive(); }

    void conferencia_data() { anuncia(mes::conferencia()); }
    void conferencia() {
        if (interrompido) QSKIP("The month did not come to its end.");
        executa();
    }
};

int main(int argc, char** argv) {
    if (!relogio::falso()) return relogio::recomecaComRelogioFalso(argc, argv);
    qputenv("TZ", "BRT3");
    const QApplication aplicacao(argc, argv);
    relogio::amanhece(caderno::primeiroDia);  // before the server starts and the certificate is made
    TesteDeUmMes teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_um_mes.moc"
