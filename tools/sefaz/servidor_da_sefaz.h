#pragma once

#include <QSslServer>
#include <functional>

#include "atendimento.h"

// The authority's web services on a port of this machine, for clients with a certificate of the folder's authority.
// Addresses are "/producao/" or "/homologacao/" and the operation.
class ServidorDaSefaz : public QSslServer {
public:
    ServidorDaSefaz(const QString& pasta, const QString& esquemas);
    void abre(quint16 porta);  // 0: a free one

    std::function<void(const QString& operacao, const QString& desfecho)> aoAtender;  // before the answer leaves

private:
    struct PedidoHttp {
        QString metodo, endereco, tipo;
        QByteArray corpo;
    };
    static std::optional<PedidoHttp> pedidoCompleto(const QByteArray& recebido);
    void acompanha(QTcpSocket* cliente);
    void atende(QTcpSocket* cliente, const PedidoHttp& pedido);
    QByteArray resposta(const PedidoHttp& pedido, const Cena& cena, QString& desfecho);

    QString pasta_;
    EsquemasDaSefaz esquemas_;
};
