#pragma once

#include <functional>

#include "fiscal/nfe-component/componente_dfe.h"
#include "servicos_nfe.h"

// One use of the authority by a caller, however many requests it takes. It fires stIdle at its end, also after an error.
class CanalDaSefaz {
public:
    explicit CanalDaSefaz(ComponenteDFe& componente);
    ~CanalDaSefaz();
    Q_DISABLE_COPY_MOVE(CanalDaSefaz)

    struct Chamada {
        QString nome;  // in the names of the saved messages
        TStatusFiscNFe status;
        QByteArray xml;
        QString esquema;
        QString endereco, acao;
        QByteArray corpo;      // the request as it travels
        const char* resposta;  // the root of the answer
        QString cnpj{};        // on whose behalf
        int msNoMaximo = 0;    // shortens the time-out of the settings
    };
    // Checks the request against its schema, posts it and reads the status of the answer into `resposta`.
    // A request that has left is never posted again.
    DocumentoXml chama(const Chamada& chamada, RespostaDoServico& resposta);

    // After a request without answer: calls `consulta(msNoMaximo)` a few times, while a cashier can be kept waiting, until it says true.
    bool insiste(const std::function<bool(int)>& consulta, bool esperaAntes = true);
    void espera(int ms);

private:
    struct Resposta {
        QByteArray texto, elemento;
    };
    Resposta posta(const Chamada& chamada);
    void enquantoEspera(const std::function<void()>& trabalho);
    void salva(const Chamada& chamada, const char* lado, const QByteArray& xml);

    ComponenteDFe& dfe_;
};
