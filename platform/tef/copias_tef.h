#pragma once

#include <vector>

#include "mensagem_tef.h"

// A request that moves money, from before it leaves until nothing more is to be done about it.
struct TransacaoTEF {
    enum Fase { Pedida, Aprovada, EmConfirmacao, Confirmada };

    qint64 numero = 0;
    MensagemTEF campos{};      // the request's, and the answer's once it has come
    int venda = 0, forma = 0;  // the caller's
    qint64 estorna = 0;        // of a CNC: the number of what it cancels
    Fase fase = Pedida;
    bool vale = false;  // the caller was told that it is approved and has not given it up; any other is to be undone
    bool impressa = false;
};

// The backup folder: a file for each transaction, which is all that a restarted program knows of it.
class CopiasTEF {
public:
    explicit CopiasTEF(QString pasta) : pasta_(std::move(pasta)) {}

    std::vector<TransacaoTEF> todas() const;  // the oldest first
    void grava(const TransacaoTEF& transacao) const;
    void apaga(qint64 numero) const;
    qint64 proximoNumero() const;

private:
    QString arquivoDe(qint64 numero) const;

    QString pasta_;
};

void apagaArquivoDoTEF(const QString& arquivo);  // fails when it is still there
