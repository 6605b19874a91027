#pragma once

#include <QTcpServer>
#include <QTcpSocket>

#include "core/forms/testing/usuario.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"

// The scale of register 1. It answers each request with the next of these, and goes on with the last; an empty one is silence.
struct BalancaDeTeste : QTcpServer {
    explicit BalancaDeTeste(QByteArrayList respostas) {
        listen(QHostAddress::LocalHost);
        GravaIni(iniDaEstacao, "Portas", "COM1", "127.0.0.1:" + QString::number(serverPort()));
        sql("UPDATE CAIXA SET INDICE_BALANCA = 2, PORTA_BALANCA = 1, BAUD_BALANCA = 9600");
        connect(this, &QTcpServer::newConnection, this, [this, respostas]() mutable {
            const QByteArray resposta = respostas.size() > 1 ? respostas.takeFirst() : respostas.first();
            nextPendingConnection()->write(resposta.isEmpty() ? "" : '\x02' + resposta + '\x03');
        });
    }
};
