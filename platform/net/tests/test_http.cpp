#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTest>

#include "platform/base/caminhos.h"
#include "platform/base/tarefas.h"
#include "platform/net/soap.h"
#include "platform/testing/teste.h"

// TLS and client certificates are tried against the tax authority's stand-in.
class TesteDeHttp : public QObject {
    Q_OBJECT

    QTcpServer servidor;
    QByteArrayList respostas;
    QByteArray ultimoPedido;

    QString endereco() const { return QString("http://127.0.0.1:%1/a").arg(servidor.serverPort()); }
    void prepara(const QByteArray& statusECabecalhos, const QByteArray& corpo = {}) {
        respostas << "HTTP/1.1 " + statusECabecalhos + "\r\nConnection: close\r\nContent-Length: " + QByteArray::number(corpo.size()) +
                         "\r\n\r\n" + corpo;
    }

private slots:
    void initTestCase() {
        QVERIFY(servidor.listen(QHostAddress::LocalHost));
        connect(&servidor, &QTcpServer::newConnection, [this] {
            QTcpSocket* cliente = servidor.nextPendingConnection();
            connect(cliente, &QTcpSocket::readyRead, [this, cliente] {
                ultimoPedido = cliente->peek(cliente->bytesAvailable());
                if (!ultimoPedido.endsWith(ultimoPedido.startsWith("GET") ? "\r\n\r\n" : "Envelope>")) return;
                cliente->write(respostas.takeFirst());
                cliente->disconnectFromHost();
            });
        });
    }

    void getSegueDesvioETrazCookies() {
        prepara("302 Found\r\nLocation: /b\r\nSet-Cookie: a=1; Path=/");
        prepara("404 Not Found\r\nSet-Cookie: b=2", "nada");
        const RespostaHttp resposta = aguarda([&] { return httpGet(endereco(), {.cookies = "c=3"}); });
        QVERIFY(ultimoPedido.startsWith("GET /b ") && ultimoPedido.contains("Cookie: c=3\r\n"));
        QCOMPARE(resposta.status, 404);
        QCOMPARE(resposta.corpo, "nada");
        QCOMPARE(resposta.cookies(), "a=1; b=2");
    }

    void downloadQueFalhaNaoEstragaOArquivo() {
        const QTemporaryDir pasta;
        const auto baixa = [&] { return erroDe([&] { aguarda([&] { baixaArquivo(endereco(), pasta.filePath("x")); }); }); };
        prepara("200 OK", "bom");
        QCOMPARE(baixa(), "");
        prepara("500 Error", "ruim");
        QCOMPARE(baixa(), "O servidor 127.0.0.1 respondeu com erro 500.");
        prepara("302 Found\r\nLocation: file:///etc/passwd");
        QVERIFY(!baixa().isEmpty());
        QCOMPARE(leArquivo(pasta.filePath("x")), "bom");
    }

    void soapAchaARespostaEscapada() {
        prepara("200 OK", envelopeSoap(campoXml("resultado", u"<?xml version='1.0'?><ret><v>é</v></ret>"), VersaoSoap::v11));
        const RespostaSoap resposta = aguarda([&] { return chamaSoap({endereco(), "urn:faz", "<faz/>", VersaoSoap::v11}); });
        QVERIFY(ultimoPedido.contains("SOAPAction: \"urn:faz\"\r\n"));
        QCOMPARE(resposta.elemento("ret"), "<ret><v>é</v></ret>");
        QCOMPARE(resposta.elemento("outro"), "");
    }
};

QTEST_GUILESS_MAIN(TesteDeHttp)
#include "test_http.moc"
