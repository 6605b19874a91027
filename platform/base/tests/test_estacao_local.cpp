#include <QTemporaryDir>
#include <QTest>
#include <QThread>
#include <thread>

#include "platform/base/caminhos.h"
#include "platform/base/diario.h"
#include "platform/base/ini.h"
#include "platform/base/segredos.h"
#include "platform/testing/teste.h"

// What a station keeps in its folder: settings, files, the key of its secrets, logs.
class TestEstacaoLocal : public QObject {
    Q_OBJECT

    std::optional<QTemporaryDir> pasta_;

private slots:
    void init() { qputenv("PASTA_PROGRAMA", pasta_.emplace().path().toLocal8Bit()); }

    void iniGuardaValoresComoEstao() {
        QCOMPARE(LeIni(iniDaEstacao, "SKIN", "LIGA"), "");
        const QString valor = R"(\\srv\a,b;c="d" ç)";
        GravaIni(iniDaEstacao, "ConfiguracaoLocal", "CaminhoBanco", valor);
        QCOMPARE(LeIni("\\radiduzidav.ini", "configuracaolocal", "CAMINHOBANCO"), valor);
        QCOMPARE(leArquivo(iniDaEstacao), "[ConfiguracaoLocal]\r\nCaminhoBanco=\\\\srv\\a,b;c=\"d\" \xE7\r\n");
    }

    void iniConservaComentariosOrdemECodificacao() {
        gravaArquivo("a.ini", "; ação\n[A]\n;x=0\nx = 1 \nx=2\n\n[B]\ny=3\n");
        QCOMPARE(LeIni("a.ini", "A", "x"), "1");
        QCOMPARE(LeIni("a.ini", "A", "y", "padrão"), "padrão");
        GravaIni("a.ini", "b", "Y", "");
        GravaIni("a.ini", "a", "z", "é\r\n[C]");
        QCOMPARE(leArquivo("a.ini"), "; ação\n[A]\n;x=0\nx = 1 \nx=2\nz=é [C]\n\n[B]\ny=\n");
    }

    void gravacoesSimultaneasNaoSePerdem() {
        {
            // Windows replaces no file while somebody reads it.
            const std::jthread leitor([](const std::stop_token& fim) {
                for (; !fim.stop_requested(); QThread::msleep(1)) LeIni("a.ini", "A", "0");
            });
            std::vector<std::jthread> programas;
            for (int i = 0; i < 4; ++i) programas.emplace_back([i] { GravaIni("a.ini", "A", QString::number(i), "S"); });
        }
        QCOMPARE(TextoIni(leArquivo("a.ini")).chaves("A").size(), 4);
    }

    void caminhosDeOutraMaquina() {
#ifdef Q_OS_WIN
        QCOMPARE(caminho("C:\\BVNFCe\\XML\\"), "C:/BVNFCe/XML/");
        QCOMPARE(caminho("\\\\srv\\copias\\a"), "//srv/copias/a");
#else
        gravaArquivo("report/Vale.fr3", "x");
        QCOMPARE(caminho("Report\\vale.fr3"), pasta_->filePath("report/Vale.fr3"));
        gravaArquivo("report/3226-NFE.xml", "x");
        QCOMPARE(caminho("Report\\3226-nfe.xml"), pasta_->filePath("report/3226-nfe.xml"));  // a document's folder is not searched
        QCOMPARE(caminho("c:\\BVNFCe\\XML\\"), pasta_->filePath("C/BVNFCe/XML/"));
        QVERIFY(erroDe([] { caminho("\\\\srv\\copias\\a"); }).contains("[Pastas]"));
#endif
        GravaIni(iniDaEstacao, "Pastas", "D", pasta_->filePath("dados"));
        GravaIni(iniDaEstacao, "Pastas", "\\\\srv\\copias", "rede");
        QCOMPARE(caminho("d:\\a.txt"), pasta_->filePath("dados/a.txt"));
        QCOMPARE(caminho("\\\\SRV\\copias\\a"), pasta_->filePath("rede/a"));
    }

    void nomeDeForaNaoSaiDaPasta() {
        QCOMPARE(caminhoDentroDe("xml", "2024\\a.xml"), pasta_->filePath("xml/2024/a.xml"));
        for (const QString nome : {"../a", "a\\..\\..\\b", "/etc/passwd", "c:\\a", "\\a", "", "a/.."})
            QVERIFY2(!erroDe([&] { caminhoDentroDe("xml", nome); }).isEmpty(), qPrintable(nome));
    }

    void falhasDeArquivoDizemQual() {
        QVERIFY(erroDe([] { leArquivo("falta.txt"); }).contains("falta.txt"));
        gravaArquivo("comum", "x");
        QVERIFY(erroDe([] { gravaArquivo("comum/a.txt", "x"); }).contains("comum"));
    }

    void senhas() {
        const QString resumo = resumoDaSenha("segredo");
        QCOMPARE(resumo.size(), 45);
        QVERIFY(resumo != resumoDaSenha("segredo"));
        QVERIFY(senhaConfere("segredo", resumo) && !senhaConfere("Segredo", resumo) && !senhaConfere(resumo, resumo));
        QVERIFY(senhaConfere("antiga", "antiga") && !senhaConfere("", ""));
    }

    void segredosSoAbremComAChaveDaInstalacao() {
        const QString guardado = protege("senha do certificado ç");
        QVERIFY(ehProtegido(guardado) && !guardado.contains("certificado"));
        QCOMPARE(revela(guardado), "senha do certificado ç");
        QCOMPARE(revela("antiga"), "antiga");
        QCOMPARE(protege(""), "");

        const QString primeira = arquivoDaChave();
        GravaIni(iniDaEstacao, "Seguranca", "ArquivoChave", "outra.chave");
        QVERIFY(erroDe([&] { revela(guardado); }).contains("outra chave"));
        protege("cria a segunda chave");
        QVERIFY(erroDe([&] { revela(guardado); }).contains("outra chave"));
        gravaArquivo("outra.chave", leArquivo(primeira));
        QCOMPARE(revela(guardado), "senha do certificado ç");
    }

    void umSegredoDigitadoNumIniValeMesmoSemProtecao() {
        GravaIni("b.ini", "Contato", "Token", "claro");
        QCOMPARE(leSegredo("b.ini", "Contato", "Token"), "claro");
        QVERIFY(ehProtegido(LeIni("b.ini", "Contato", "Token")));
        GravaIni("b.ini", "Contato", "Token", "outro");
        GravaIni(iniDaEstacao, "Seguranca", "ArquivoChave", "b.ini/sem.chave");  // no folder, and nothing can be written there
        QCOMPARE(leSegredo("b.ini", "Contato", "Token"), "outro");
        QCOMPARE(LeIni("b.ini", "Contato", "Token"), "outro");
    }

    void diarioAcrescentaENaoCresceSemFim() {
        gravaArquivo("a.log", QByteArray(6 << 20, 'x'));
        anota("um\ndois", "a.log");
        anota("três", "a.log");
        const QByteArrayList linhas = leArquivo("a.log").trimmed().split('\n');
        QCOMPARE(linhas.size(), 2);
        QVERIFY(linhas[0].endsWith("um | dois\r") && linhas[1].endsWith("três"));
        QVERIFY(existeArquivo("a.log.1"));
    }
};

QTEST_GUILESS_MAIN(TestEstacaoLocal)
#include "test_estacao_local.moc"
