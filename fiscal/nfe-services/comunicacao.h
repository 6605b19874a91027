#pragma once

#include "canal_da_sefaz.h"
#include "fisc_nfe.h"
#include "fiscal/nfe-component/enderecos_sefaz.h"

struct ServicoDaSefaz {
    TLayOut layout;
    const char *operacao, *metodo, *pedido, *versao, *resposta;
    TStatusFiscNFe status;
};

const ServicoDaSefaz& servicoDaSefaz(TLayOut layout);

// The channel, with the services and authorisers of the NF-e.
class Comunicacao : public CanalDaSefaz {
public:
    explicit Comunicacao(TFiscNFe& nfe) : CanalDaSefaz(nfe), nfe_(nfe) {}

    struct Pedido {
        TLayOut servico;
        Autorizador autorizador;
        QByteArray xml;
        QString cnpj{};      // on whose behalf
        int msNoMaximo = 0;  // shortens the time-out of the settings
    };
    DocumentoXml pergunta(const Pedido& pedido, RespostaDoServico& resposta);
    static QByteArray xmlDoPedido(TLayOut servico, const QByteArray& conteudo);

    Autorizador doEstado() const;                     // of the settings
    Autorizador daChave(const QString& chave) const;  // who knows that invoice

private:
    TFiscNFe& nfe_;
};
