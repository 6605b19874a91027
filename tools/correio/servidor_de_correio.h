#pragma once

#include <QStringList>
#include <QTcpServer>

// An SMTP server on this machine that delivers nothing: each mail becomes a numbered ".eml" file of its folder, led by the lines
// "X-Remetente" and "X-Destinatario" of its envelope. It refuses recipients whose address begins with "recusa".
// It runs in the event loop of the thread that made it, which `aguarda` keeps turning.
class ServidorDeCorreio : public QTcpServer {
public:
    explicit ServidorDeCorreio(const QString& pasta, quint16 porta = 0);

    QString senha;  // of any user; empty: no login is needed, and any is accepted
    bool ofereceTls = true;

    QString autoridade() const;  // the PEM file that a client must trust
    QStringList mensagens() const;

protected:
    void incomingConnection(qintptr descritor) override;

private:
    friend class ConversaSmtp;
    QString pasta_;
};
