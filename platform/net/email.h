#pragma once

#include <QStringList>

#include "platform/base/erro.h"

struct ContaDeEmail {
    QString servidor;
    int porta = 587;
    bool segura = true;          // port 465 from the start, any other by STARTTLS, which must then succeed
    QString usuario{}, senha{};  // no user: no login
    QString autoridades{};       // PEM file with root certificates beyond the system's
};

struct MensagemDeEmail {
    QString remetente, nomeDoRemetente{}, respostaPara{};
    QString para{}, copia{}, copiaOculta{};  // addresses, split at ";"
    QString assunto{};
    QString texto{};  // plain; it goes as HTML with its line breaks
    QStringList anexos{};
};

struct ErroDeEmail : Erro {
    enum Causa { Mensagem, ConexaoOuAutenticacao, Envio };  // the first is found before connecting, as is a missing file
    ErroDeEmail(Causa causa, const QString& texto) : Erro(texto), causa(causa) {}
    Causa causa;
};

// Blocks, up to 30 s for the connection and for each answer: a window calls it inside `aguarda`.
void enviaEmail(const ContaDeEmail& conta, const MensagemDeEmail& mensagem);
