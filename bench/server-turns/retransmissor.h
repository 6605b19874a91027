#pragma once

#include <QTcpServer>
#include <QTcpSocket>
#include <QThread>
#include <atomic>

#include "platform/database/banco.h"

// Hands connections on to a server, and counts how often the first of them speaks and waits: on a line each time is a whole journey.
class Retransmissor {
public:
    explicit Retransmissor(const Conexao& destino) : conexao_(destino) {
        const qsizetype inicio = destino.endereco.indexOf('/') + 1, fim = destino.endereco.indexOf(':');
        porta_ = destino.endereco.mid(inicio, fim - inicio).toUShort();
        QObject::connect(&entrada_, &QTcpServer::newConnection, &entrada_, [this] { liga(entrada_.nextPendingConnection()); });
        if (!entrada_.listen(QHostAddress::LocalHost)) qFatal("%s", qPrintable(entrada_.errorString()));
        conexao_.endereco.replace(inicio, fim - inicio, QString::number(entrada_.serverPort()));
        entrada_.moveToThread(&linha_);
        linha_.start();
    }
    ~Retransmissor() {
        QMetaObject::invokeMethod(
            &entrada_, [this] { qDeleteAll(entrada_.findChildren<QTcpSocket*>()), entrada_.close(); }, Qt::BlockingQueuedConnection);
        linha_.quit();
        linha_.wait();
    }

    const Conexao& conexao() const { return conexao_; }
    int conversas() const { return conversas_; }

private:
    void liga(QTcpSocket* programa) {
        auto* servidor = new QTcpSocket(&entrada_);
        servidor->connectToHost(QHostAddress::LocalHost, porta_);
        for (QTcpSocket* ponta : {programa, servidor}) ponta->setSocketOption(QAbstractSocket::LowDelayOption, 1);
        const bool conta = !std::exchange(ligada_, true);
        auto espera = std::make_shared<bool>(false);
        QObject::connect(programa, &QTcpSocket::readyRead, servidor, [=, this] {
            if (!std::exchange(*espera, true) && conta) ++conversas_;
            servidor->write(programa->readAll());
        });
        QObject::connect(servidor, &QTcpSocket::readyRead, programa, [=] {
            *espera = false;
            programa->write(servidor->readAll());
        });
        QObject::connect(programa, &QTcpSocket::disconnected, servidor, &QTcpSocket::disconnectFromHost);
        QObject::connect(servidor, &QTcpSocket::disconnected, programa, &QTcpSocket::disconnectFromHost);
    }

    Conexao conexao_;
    quint16 porta_ = 0;
    QTcpServer entrada_;
    QThread linha_;
    bool ligada_ = false;
    std::atomic<int> conversas_ = 0;
};
