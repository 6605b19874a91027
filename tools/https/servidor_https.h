#pragma once

#include <QMap>
#include <QSslServer>

struct PedidoHttp {
    QString metodo, endereco;
    QMap<QString, QString> cabecalhos;  // names in lower case
    QByteArray corpo;
};

// `cabecalhos` are whole lines, each with its line break.
QByteArray respostaHttp(int status, const QByteArray& corpo, const char* tipo, const QString& cabecalhos = {});

// What the stand-ins of web services share: a port of this machine, and one whole request for each connection.
class ServidorHttps : public QSslServer {
public:
    void abre(quint16 porta);  // 0: a free one

protected:
    ServidorHttps();
    virtual void atende(QTcpSocket* cliente, const PedidoHttp& pedido) = 0;  // answers and hangs up

private:
    void acompanha(QTcpSocket* cliente);
};
