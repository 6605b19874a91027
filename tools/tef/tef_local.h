#pragma once

#include <QStringList>
#include <mutex>
#include <thread>

#include "platform/tef/clientes_tef.h"
#include "platform/tef/mensagem_tef.h"

// Plays the card clients of the station PASTA_PROGRAMA, on a thread of its own, for as long as it lives. See README.md.
class TEFLocal {
public:
    explicit TEFLocal(QString pasta);

    void diz(const QString& linha);  // one more line of the scenario; "normal" clears it

    struct Lancamento {
        QString evento, NSU, comando, documento;
        Currency valor;
    };
    std::vector<Lancamento> razao() const;
    std::vector<Lancamento> emVigor(const QString& evento) const;  // the transactions whose last event is this one
    QString historico() const;                                     // "aprovada 30,00; confirmada 30,00", without the CNC's own
    QByteArray trocas() const;

private:
    void atende(const ClienteTEF& cliente, const std::stop_token& fim);
    void responde(const ClienteTEF& cliente, const MensagemTEF& pedido, const std::stop_token& fim);
    QString recusaDe(const MensagemTEF& pedido) const;
    void aprova(MensagemTEF& resposta, const QString& cartao);
    void finaliza(const MensagemTEF& pedido);
    void lanca(Lancamento lancamento, const QString& evento);
    void entrega(const QString& arquivo, const QByteArray& conteudo);

    QByteArray le(const QString& nome) const;
    void acrescenta(const QString& nome, const QByteArray& texto);
    QString tomaCena();

    const QString pasta_;
    mutable std::recursive_mutex arquivos_;
    std::jthread atendente_;
};
