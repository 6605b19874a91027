#include "servidor_https.h"

#include "platform/base/erro.h"

namespace {

std::optional<PedidoHttp> pedidoCompleto(const QByteArray& recebido) {
    const qsizetype fim = recebido.indexOf("\r\n\r\n");
    if (fim < 0) return {};
    const QStringList linhas = QString::fromLatin1(recebido.left(fim)).split("\r\n");
    QMap<QString, QString> campos;
    for (const QString& linha : linhas) campos[linha.section(':', 0, 0).toLower()] = linha.section(':', 1).trimmed();
    if (recebido.size() - fim - 4 < campos["content-length"].toLongLong()) return {};
    return PedidoHttp{linhas[0].section(' ', 0, 0), linhas[0].section(' ', 1, 1), campos, recebido.mid(fim + 4)};
}

}  // namespace

QByteArray respostaHttp(int status, const QByteArray& corpo, const char* tipo, const QString& cabecalhos) {
    const QString comuns = "HTTP/1.1 %1 %2\r\nContent-Type: %3; charset=utf-8\r\nContent-Length: %4\r\nConnection: close\r\n";
    return (comuns.arg(status).arg(status == 200 ? "OK" : "Error", tipo).arg(corpo.size()) + cabecalhos + "\r\n").toLatin1() + corpo;
}

ServidorHttps::ServidorHttps() {
    setHandshakeTimeout(60000);
    connect(this, &QTcpServer::pendingConnectionAvailable, this, [this] { acompanha(nextPendingConnection()); });
}

void ServidorHttps::abre(quint16 porta) {
    if (!listen(QHostAddress::LocalHost, porta)) throw Erro(QString("Não foi possível abrir a porta %1: %2").arg(porta).arg(errorString()));
}

void ServidorHttps::acompanha(QTcpSocket* cliente) {
    cliente->setSocketOption(QAbstractSocket::LowDelayOption, 1);
    connect(cliente, &QTcpSocket::disconnected, cliente, &QObject::deleteLater);
    const auto le = [this, cliente] {
        const auto pedido = pedidoCompleto(cliente->peek(cliente->bytesAvailable()));
        if (!pedido) return;
        cliente->readAll();
        atende(cliente, *pedido);
    };
    connect(cliente, &QTcpSocket::readyRead, this, le);
    le();
}
