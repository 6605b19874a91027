#pragma once

#include "tools/https/servidor_https.h"

// The company register and the postal-code service, for tests and demonstration. It knows the companies and streets of
// registros_de_exemplo.h, and listens on a free port from the start.
class ServidorDeEnderecos : public ServidorHttps {
public:
    explicit ServidorDeEnderecos(const QString& pasta);  // of its certification authority

    void apontaEstacao(const QString& estacao) const;
    QString ultimoCaptcha() const { return ultimoCaptcha_; }

    QString foraDoAr;  // addresses that begin so answer 503: "/cep", "/receita"
    int pedidos = 0;

private:
    void atende(QTcpSocket* cliente, const PedidoHttp& pedido) override;
    QByteArray resposta(const PedidoHttp& pedido);
    QByteArray novoCaptcha();
    QByteArray valida(const QString& sessao, const QByteArray& formulario);
    QByteArray respondeCep(const PedidoHttp& pedido) const;

    QString raiz_, senha_, ultimoCaptcha_;
    QMap<QString, QString> captchas_, liberados_;  // by session: the text to type; the number that may be seen
};
