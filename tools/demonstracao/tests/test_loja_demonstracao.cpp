#include <QDir>
#include <QProcess>

#include "core/forms/testing/usuario.h"
#include "database/installer/instalador.h"
#include "platform/base/caminhos.h"

// One visit to the station of "./run": what its rows and its partners offer can be done.
class TesteDaLojaDeDemonstracao : public QObject {
    Q_OBJECT

    std::unique_ptr<Usuario> u;
    QProcess loja;

private slots:
    void initTestCase() {
        u = std::make_unique<Usuario>(BancoDeTeste::Novo);
        loja.start(programaCompilado("loja-demonstracao"), {u->estacao.path(), pastaDosEsquemas()});
        QVERIFY2(loja.waitForReadyRead(300'000) && loja.readLine() == "pronto\n", loja.readAllStandardError());
        sessao().banco = std::make_shared<Banco>(Conexao{.endereco = caminho("loja.fdb"), .aoConectar = marcaDaSessao});
        sessao().entraNaEmpresa(1);
    }

    void cleanupTestCase() {
        loja.kill();
        loja.waitForFinished();
        u.reset();
    }

    void oBancoRespondeARemessa() {
        u->abre("TfrmGerenciaRemessas");
        u->clica("Gerar Remessa");
        VERIFICA_TEXTO(u->mensagem(), "Gerado com sucesso");
        QTRY_VERIFY_WITH_TIMEOUT(!QDir(caminho("Boletos/Retornos")).entryList({"*.RET"}).isEmpty(), 60'000);
        u->na("Importação de Retorno", [this] { u->clica("Abrir"), u->clica("Importar"); });
        u->clica("Importar Retorno");
        QCOMPARE(u->mensagens(), {"Importado com exito"});
        QCOMPARE(leValor("SELECT SUM(VALOR_RECEBIDO) FROM BOLETOS").moeda(), 240);
    }

    void oManifestoEAutorizado() {
        u->abre("TfrmMDFe");
        u->clica("Validar/Enviar");
        QCOMPARE(u->mensagens(), QStringList());
        QCOMPARE(leValor("SELECT RET_STATUS FROM MDFE_NEW").inteiro(), 100);
    }

    void aNotaDoFornecedorVemPelaChave() {
        u->abre("TfrmBuscarXML", {{"CHAVE", QDir(caminho("xml-do-fornecedor")).entryList(QDir::Files).value(0).left(44)}});
        u->tecla(Key_F5);
        VERIFICA_TEXTO(u->mensagem(), "gerado com sucesso");
        u->tecla(Key_F6);
        QCOMPARE(u->mensagens(), QStringList());
        u->fotografa("nota-do-fornecedor");
    }
};

QTEST_MAIN(TesteDaLojaDeDemonstracao)
#include "test_loja_demonstracao.moc"
