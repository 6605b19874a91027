/*
 * Speaks enough SMTP to take mail from a client on this machine and file it. Each connection is
 * one socket object that reacts to whole lines; espera_ says whether the next line is a command,
 * credentials or message text. MAIL, RCPT and DATA build up mensagem_ in that order, and the
 * closing dot has it written under the number after the last one.
 */
#include "servidor_de_correio.h"

#include <QDir>
#include <QSslConfiguration>
#include <QSslSocket>

#include "platform/base/caminhos.h"
#include "platform/base/erro.h"
#include "platform/base/texto.h"
#include "tools/certificadora/certificadora.h"

class ConversaSmtp : public QSslSocket {
public:
    ConversaSmtp(ServidorDeCorreio& servidor, qintptr descritor) : QSslSocket(&servidor), servidor_(servidor) {
        setSocketDescriptor(descritor);
        connect(this, &QSslSocket::disconnected, this, &QObject::deleteLater);
        // One signal may bring several lines or half of one; an unfinished line stays in the
        // buffer until its end arrives.
        connect(this, &QSslSocket::readyRead, this, [this] {
            while (canReadLine()) ouve(readLine());
        });
        responde("220 correio-local");
    }

private:
    void responde(const QByteArray& linha) { write(linha + "\r\n"); }

    void ouve(const QByteArray& linha) {
        if (espera_ == Comando) return comando(linha.trimmed());
        // A client doubles a dot that begins a line, so one is taken off: "..a" is stored as ".a".
        // Only a dot alone ends the text.
        if (espera_ == Texto && linha != ".\r\n") return void(mensagem_ += linha.mid(linha.startsWith('.') ? 1 : 0));
        responde(std::exchange(espera_, Comando) == Credenciais ? autentica(linha) : guarda());
    }

    void comando(const QByteArray& linha) {
        const QByteArray verbo = linha.split(' ')[0].toUpper(), argumento = linha.mid(linha.indexOf(':') + 1).split('>')[0].mid(1);
        const bool podeCifrar = servidor_.ofereceTls && !isEncrypted();
        if (verbo == "EHLO") return responde("250-correio-local\r\n" + QByteArray(podeCifrar ? "250-STARTTLS\r\n" : "") + "250 AUTH PLAIN");
        if (verbo == "STARTTLS" && podeCifrar) return cifra();
        if (verbo == "AUTH" && linha.count(' ') > 1) return responde(autentica(linha.split(' ')[2]));
        if (verbo == "AUTH") {
            espera_ = Credenciais;
            return responde("334 ");
        }
        if (verbo == "QUIT") {
            responde("221 Bye");
            return disconnectFromHost();
        }
        // The verbs above work without a login; those below need one when a password is set.
        if (!autenticado_ && !servidor_.senha.isEmpty()) return responde("530 Authentication required");
        if (verbo == "MAIL") {
            mensagem_ = "X-Remetente: " + argumento + "\r\n";
            return responde("250 OK");
        }
        if (verbo == "RCPT" && argumento.startsWith("recusa")) return responde("550 No such user");
        if (verbo == "RCPT") {
            mensagem_ += "X-Destinatario: " + argumento + "\r\n";
            return responde("250 OK");
        }
        if (verbo == "DATA") {
            espera_ = Texto;
            return responde("354 Go on");
        }
        responde("502 Not implemented");
    }

    void cifra() {
        responde("220 Ready");
        // The reply has to leave in plain text before the handshake starts.
        flush();
        setSslConfiguration(Certificadora(servidor_.pasta_).tlsDoServidor());
        startServerEncryption();
    }

    QByteArray autentica(const QByteArray& credenciais) {
        // The decoded form is identity, user and password split by zero bytes, so item 2 is the
        // password; a missing one counts as empty.
        autenticado_ = servidor_.senha.isEmpty() || QByteArray::fromBase64(credenciais).split('\0').value(2) == servidor_.senha.toUtf8();
        return autenticado_ ? "235 Accepted" : "535 Wrong password";
    }

    QByteArray guarda() {
        try {
            const QStringList guardadas = servidor_.mensagens();
            // Six-digit names sort by number, so the last is the highest: after 000007.eml comes
            // 000008.eml.
            const int ultima = guardadas.isEmpty() ? 0 : QFileInfo(guardadas.last()).baseName().toInt();
            gravaArquivo(servidor_.pasta_ + '/' + comZeros(ultima + 1, 6) + ".eml", mensagem_);
            return "250 Stored";
        } catch (const Erro& erro) {
            return "451 " + semAcentos(erro.texto()).toLatin1();
        }
    }

    ServidorDeCorreio& servidor_;
    enum { Comando, Credenciais, Texto } espera_ = Comando;
    bool autenticado_ = false;
    QByteArray mensagem_;
};

ServidorDeCorreio::ServidorDeCorreio(const QString& pasta, quint16 porta) : pasta_(QDir(pasta).absolutePath()) {
    // Makes the authority before the port opens, so that the PEM file is there for the first
    // client.
    autoridade();
    if (!listen(QHostAddress::LocalHost, porta)) throw Erro(QString("Não foi possível abrir a porta %1: %2").arg(porta).arg(errorString()));
}

QString ServidorDeCorreio::autoridade() const { return Certificadora(pasta_).raiz(); }

QStringList ServidorDeCorreio::mensagens() const {
    QStringList arquivos;
    for (const QFileInfo& arquivo : QDir(pasta_).entryInfoList({"*.eml"}, QDir::Files, QDir::Name)) arquivos << arquivo.filePath();
    return arquivos;
}

// The server is the socket's parent, and the socket deletes itself once disconnected.
void ServidorDeCorreio::incomingConnection(qintptr descritor) { new ConversaSmtp(*this, descritor); }
