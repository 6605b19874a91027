/*
 * Runs real sales in a second process that dies midway, then checks that the next start finds out
 * what became of the note. The test launches its own executable with "--vende"; the child uses the
 * same notes folder, so what it leaves on disk is all the parent has to go by. The parent then
 * lists the pending keys and calls Recuperar, while the test server plays the scenario of each
 * row.
 */
#include <QProcess>

#include "bancada_nfe.h"

namespace {

// The program that dies: by itself at a phase, or killed by the test while it waits.
int vende(const QString& pastaDasNotas, int morreEm) {
    TFiscNFe nfe;
    nfe.Configuracoes.Geral.ModeloDF = moNFCe;
    nfe.Configuracoes.Certificados.Senha = SefazDeTeste::senha;
    nfe.Configuracoes.Arquivos.PathNFe = pastaDasNotas;
    nfe.Configuracoes.Arquivos.SepararPorAno = true;
    // Long enough for the child to be still waiting when the parent kills it, rather than giving
    // up by itself.
    nfe.Configuracoes.WebServices.TimeOut = 600000;
    QObject::connect(&nfe, &TFiscNFe::OnStatusChange, [&](TStatusFiscNFe fase) {
        // _Exit runs no destructors and flushes nothing, so the folder is left as a crash would
        // leave it.
        if (fase == morreEm) std::_Exit(9);
    });
    preencheNotaDeTeste(nfe.NotasFiscais.Add().NFe, 1);
    return nfe.WebServices.Envia("1", true) ? 0 : 1;
}

}  // namespace

class TesteDeQueda : public QObject, BancadaNFe {
    Q_OBJECT

    void iniciaVenda(QProcess& programa, int morreEm) {
        // The parent's own PathNFe is passed on, or the parent would look for pending notes in
        // another folder.
        programa.start(QCoreApplication::applicationFilePath(), {"--vende", nfe.Configuracoes.Arquivos.PathNFe, QString::number(morreEm)});
    }

private slots:
    void init() { recomeca(); }

    void proximaPartidaDescobre_data() {
        QTest::addColumn<QString>("cenario");
        QTest::addColumn<int>("morreEm");
        QTest::addColumn<bool>("autorizada");
        QTest::newRow("as it leaves") << "normal" << int(stNFeRecepcao) << false;
        // A phase of -1 means that the child does not stop by itself and the parent kills it.
        QTest::newRow("waiting for the answer") << "NFeAutorizacao4 lento 600" << -1 << true;
        QTest::newRow("holding a receipt") << "NFeAutorizacao4 fila" << int(stNFeRetRecepcao) << true;
        QTest::newRow("asking about a lost answer") << "NFeAutorizacao4 mudo" << int(stNFeConsulta) << true;
    }

    void proximaPartidaDescobre() {
        QFETCH(QString, cenario);
        QFETCH(int, morreEm);
        QFETCH(bool, autorizada);
        sefaz.diz(cenario);
        QProcess programa;
        iniciaVenda(programa, morreEm);
        if (morreEm < 0) {
            // The kill must wait until the server has counted the request, or the note might never
            // have left.
            QTRY_COMPARE_WITH_TIMEOUT(sefaz.pedidos(), 1, 120000);
            programa.kill();
        }
        QVERIFY(programa.waitForFinished(120000));

        QCOMPARE(nfe.ChavesPendentes().size(), 1);
        const QString chave = nfe.ChavesPendentes()[0];
        sefaz.diz("NFeConsultaProtocolo4 108");
        // An answer of 108 settles nothing, so Recuperar must fail and keep the key pending for a
        // later try.
        QVERIFY(erroDe([&] { nfe.Recuperar(chave); }).startsWith("108-"));
        QCOMPARE(nfe.ChavesPendentes(), QStringList(chave));
        sefaz.diz("normal");
        QCOMPARE(nfe.Recuperar(chave), autorizada ? DestinoDaNota::Autorizada : DestinoDaNota::NaoConsta);
        QCOMPARE(guardadaComProtocolo(chave), autorizada);
        QCOMPARE(nfe.ChavesPendentes(), QStringList());
        if (!autorizada) QCOMPARE(envia(), "");
        // Even after the second send of a note that never arrived, the server has seen one key:
        // the sale did not get a new one.
        QCOMPARE(sefaz.chaves(), QStringList(chave));
    }

    void depoisDeGuardadaNemPrecisaPerguntar() {
        QProcess programa;
        iniciaVenda(programa, stIdle);
        QVERIFY(programa.waitForFinished(120000));
        // With the server off, the answer can come only from what the child stored before it went
        // idle.
        sefaz.desliga();
        QCOMPARE(nfe.Recuperar(sefaz.chaves().value(0)), DestinoDaNota::Autorizada);
        QVERIFY(nfe.NotasFiscais[0].Confirmada());
    }

    void semOArquivoNaoInventaOutro() {
        const NotaFiscal& nota = novaNota();
        QCOMPARE(envia(), "");
        QVERIFY(QFile::remove(nota.NomeArq));
        QCOMPARE(nfe.Recuperar(nota.Chave()), DestinoDaNota::OutroArquivo);
        QCOMPARE(ws.Consulta.Protocolo.size(), 15);
    }
};

int main(int argc, char** argv) {
    const QCoreApplication aplicacao(argc, argv);
    const QStringList argumentos = QCoreApplication::arguments();
    // Decided before TesteDeQueda exists, so the child does not set up a test bench of its own.
    if (argumentos.value(1) == "--vende") return vende(argumentos[2], argumentos[3].toInt());
    TesteDeQueda teste;
    return QTest::qExec(&teste, argc, argv);
}

#include "test_queda_no_envio.moc"
