#pragma once

#include <QObject>
#include <functional>

#include "platform/base/erro.h"

struct OpLogin {
    bool verificaVersao = true;
    bool escolheEmpresa = true;
    std::function<void()> menuFiscal = {};  // Alt+M, and Alt with the keypad's minus
};

// Version check, login window and company choice. False when the program is to end.
// For a picture, the workstation's last user enters his first company unasked when BV_SENHA holds his password.
bool pedeLogin(const OpLogin& op = {});

struct LoginRecusado : Erro {
    enum Motivo { SemUsuario, SenhaErrada };
    explicit LoginRecusado(Motivo motivo) : Erro(motivo == SemUsuario ? "Usuário não Cadastrado" : "Senha Inválida"), motivo(motivo) {}
    Motivo motivo;
};

// The login without its window. They fail with LoginRecusado, or with "Erro ao Selecionar o Usuário" and the reason.
void entraComSenha(const QString& usuario, const QString& senha);
void entraComBilhete(const QString& usuario, const QString& bilhete);

// Lets the logged user into another program once, within a minute.
QString bilheteDeEntrada();

// The company choice without its window. Fails unless the logged user may enter that company.
void entraNaEmpresaDoUsuario(int empresa);
void releEmpresa();  // after its row was changed: as if it had been chosen again

// Runs after each company choice, the first one too, while the owner exists.
void aoMudarEmpresa(QObject* dono, std::function<void()> acao);
