#include "conta_de_email.h"

#include "platform/base/segredos.h"

ContaDeEmail contaDeEmail(const Linha& usuario) {
    bool numero = false;
    ContaDeEmail conta{.servidor = usuario["SMTP"].texto().trimmed(),
        .porta = usuario["PORTA"].texto().toInt(&numero),
        .segura = usuario["CONEXAOSEGURA"].inteiro() == 0};
    if (!numero) throw Erro("Informe a porta do servidor no cadastro do usuário.");
    if (usuario["AUTENTICACAO"].inteiro() != 0) return conta;
    conta.usuario = usuario["EMAIL"].texto().trimmed();
    conta.senha = revela(usuario["SENHA"].texto());
    return conta;
}
