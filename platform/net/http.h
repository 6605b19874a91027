#pragma once

#include <QByteArrayList>
#include <QMap>
#include <optional>

#include "platform/xml/certificado.h"

struct ErroDeRede : Erro {
    enum Causa {
        SemConexao,
        ServidorNaoConfiavel,
        CertificadoRecusado,  // ours, by the server
        SemResposta,          // the request left: the other side may have acted on it
        RespostaDeErro,       // an HTTP status or SOAP fault in place of the answer
    };
    ErroDeRede(Causa causa, const QString& texto, int status = 0) : Erro(texto), causa(causa), status(status) {}
    bool enviado() const { return causa >= SemResposta; }
    Causa causa;
    int status;
};

struct OpcoesHttp {
    QByteArrayList cabecalhos{};  // "Name: value"
    QByteArray cookies{};         // "a=1; b=2"
    std::optional<Certificado> certificado{};
    QString autoridades{};  // PEM file with root certificates beyond the system's
    int msParaConectar = 10000;
    int msParaResponder = 30000;
};

struct RespostaHttp {
    int status = 0;
    QByteArray corpo;
    QMultiMap<QByteArray, QByteArray> cabecalhos;  // names in lower case
    QByteArray cookies() const;                    // those that the server set, as the next request takes them
};

// Plain calls that block: a window makes them inside `aguarda`. TLS 1.2 or newer, the server always verified.
// Any HTTP status is an answer; ErroDeRede when there is none. Only GET follows redirections.
RespostaHttp httpGet(const QString& endereco, const OpcoesHttp& opcoes = {});
RespostaHttp httpPost(const QString& endereco, const QByteArray& tipo, const QByteArray& corpo, const OpcoesHttp& opcoes = {});
void baixaArquivo(const QString& endereco, const QString& arquivo, const OpcoesHttp& opcoes = {});  // fails unless the status is 200
