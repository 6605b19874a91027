#pragma once

#include <optional>

#include "platform/database/banco.h"

// The two SPED files. Each is read in one snapshot and appears only when it is whole; a failure is thrown. Any thread may call.
namespace livros {

enum class Andamento {
    Etapa,
    Documento,
    NFCe,  // there may be tens of thousands
    Observacao,
    Pendencia,  // something that the file leaves out or that will be refused
    Checagem,   // of the writer
};

struct PedidoDeSped {
    int empresa;
    QDate inicio, fim;
    QString arquivo;  // with its folder, which is made
    std::function<void(Andamento, const QString&)> relata;
};

struct InventarioGerado {
    int codigo, empresa;
    QDate data;
};

// The inventory goes into the files of its company, from its month to the second after.
void geraEFD(Banco& banco, const PedidoDeSped& pedido, const std::optional<InventarioGerado>& inventario = {});

struct SemContador : Erro {
    SemContador() : Erro("Sem dados do contador!\nArquivo não foi gerado") {}
};

// Not signed yet. Gives the lines for the closing message.
QStringList geraEFDDoPdv(Banco& banco, int empresa, QDate inicio, QDate fim, const QString& arquivo);

void geraEFDContribuicoes(Banco& banco, const PedidoDeSped& pedido, bool comAsFiliais);

}  // namespace livros
