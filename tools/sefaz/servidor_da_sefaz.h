#pragma once

#include <functional>

#include "atendimento.h"
#include "tools/https/servidor_https.h"

// The authority's web services on a port of this machine, for clients with a certificate of the folder's authority.
// Addresses are "/producao/" or "/homologacao/" and the operation.
class ServidorDaSefaz : public ServidorHttps {
public:
    ServidorDaSefaz(const QString& pasta, const QString& esquemas);

    std::function<void(const QString& operacao, const QString& desfecho)> aoAtender;  // before the answer leaves

private:
    void atende(QTcpSocket* cliente, const PedidoHttp& pedido) override;
    QByteArray resposta(const PedidoHttp& pedido, const Cena& cena, QString& desfecho);

    QString pasta_;
    EsquemasDaSefaz esquemas_;
};
