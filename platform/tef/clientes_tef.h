#pragma once

#include <QString>
#include <vector>

// A card client that talks by files. The paths are as `caminho` takes them.
struct ClienteTEF {
    int numero;
    QString pedido, temporario, status, resposta;
    QString programa;  // empty where it is a service
};

const std::vector<ClienteTEF>& clientesPorArquivo();
const ClienteTEF* clientePorArquivo(int numero);  // null for one that is a library or a network service
