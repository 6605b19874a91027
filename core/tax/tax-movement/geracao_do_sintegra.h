#pragma once

#include "platform/database/banco.h"

// The Sintegra file. It is read in one snapshot and appears only when it is whole; a failure is thrown. Any thread may call.
namespace livros {

enum class RelatoDoSintegra {
    Passo,
    Observacao,  // about a sale or product that the file leaves out or has incomplete; each comes once
    Aviso,       // the same about an ICMS group that has no situation, or that the period lies in the future
};

struct PedidoDeSintegra {
    int empresa;
    QDate inicio, fim;
    QString arquivo;
    QStringList registros;  // of 50, 54, 60M, 60A, 60D, 60I, 60R, 61, 61R, 70, 74 and 75
    std::function<void(RelatoDoSintegra, const QString&)> relata;
    QString natureza = "3", finalidade = "1";
    bool comCancelados = false;
    int inventario = 0;  // of record 74
};

// On a worker that is asked to stop it fails, and leaves the former file.
void geraSintegra(Banco& banco, const PedidoDeSintegra& pedido);

// Exits only, by barcode. Not signed yet. Gives the lines for the closing message.
QStringList geraSintegraDoPdv(Banco& banco, int empresa, QDate inicio, QDate fim, const QString& arquivo);

}  // namespace livros
