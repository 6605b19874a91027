#pragma once

#include "http.h"
#include "platform/xml/xml.h"

enum class VersaoSoap { v11, v12 };

struct PedidoSoap {
    QString endereco;
    QString acao;
    QByteArray corpo;  // the element in the body; it goes out byte for byte
    VersaoSoap versao = VersaoSoap::v12;
};

struct RespostaSoap {
    QByteArray texto;
    DocumentoXml documento;
    // The first element of that name wherever it stands in the body, also when it was sent as escaped text. Empty when there is none.
    QByteArray elemento(std::string_view nome) const;
};

// A fault, an HTTP error and an answer that is no envelope are ErroDeRede too.
RespostaSoap chamaSoap(const PedidoSoap& pedido, const OpcoesHttp& opcoes = {});

QByteArray envelopeSoap(const QByteArray& corpo, VersaoSoap versao = VersaoSoap::v12);
