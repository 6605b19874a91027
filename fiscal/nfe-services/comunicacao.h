#pragma once

#include "fisc_nfe.h"
#include "fiscal/nfe-component/enderecos_sefaz.h"

struct ServicoDaSefaz {
    TLayOut layout;
    const char *operacao, *metodo, *pedido, *versao, *resposta;
    TStatusFiscNFe status;
};

const ServicoDaSefaz& servicoDaSefaz(TLayOut layout);

// One use of the authority by a caller, however many requests it takes. It fires stIdle at its end, also after an error.
class Comunicacao {
public:
    explicit Comunicacao(TFiscNFe& nfe);
    ~Comunicacao();
    Q_DISABLE_COPY_MOVE(Comunicacao)

    struct Pedido {
        TLayOut servico;
        Autorizador autorizador;
        QByteArray xml;
        QString cnpj{};      // on whose behalf
        int msNoMaximo = 0;  // shortens the time-out of the settings
    };
    // Checks the request against its schema, posts it and reads the status of the answer into `resposta`.
    // A request that has left is never posted again.
    DocumentoXml pergunta(const Pedido& pedido, RespostaDoServico& resposta);
    static QByteArray xmlDoPedido(TLayOut servico, const QByteArray& conteudo);

    // After a request without answer: calls `consulta(msNoMaximo)` a few times, while a cashier can be kept waiting, until it says true.
    bool insiste(const std::function<bool(int)>& consulta, bool esperaAntes = true);
    void espera(int ms);

    Autorizador doEstado() const;                     // of the settings
    Autorizador daChave(const QString& chave) const;  // who knows that invoice

private:
    struct Resposta {
        QByteArray texto, elemento;
    };
    Resposta posta(const ServicoDaSefaz& servico, const Pedido& pedido);
    void enquantoEspera(const std::function<void()>& trabalho);
    void salva(const ServicoDaSefaz& servico, const char* lado, const QByteArray& xml);

    TFiscNFe& nfe_;
};
