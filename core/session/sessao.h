#pragma once

#include <QSet>

#include "platform/database/banco.h"

// Who works where. Written by start-up, login and company choice; read by everybody.
struct Sessao {
    std::shared_ptr<Banco> banco;
    int iCodUsu = 0, iEmp = 0, iCaixa = 0;
    int iTipoEmp = 0;             // 0 Simples Nacional, 1 Lucro Real, 2 Lucro Presumido
    QSet<QDate> diasConfirmados;  // other than today, for which the user has said that he means them
    QString sUsuario, sCNPJEmpresa, sRazaoEmpresa, sUFEmpresa;

    void entraNaEmpresa(int codigo);  // all that is known of the company changes together
};

Sessao& sessao();

// One read, apart from every transaction that writes. ":CODEMP" is the current company unless the caller says otherwise.
Tabela leTabela(const QString& sql, const Linha& parametros = {});
Linha leLinha(const QString& sql, const Linha& parametros = {});
Valor leValor(const QString& sql, const Linha& parametros = {});

Linha parametrosDaEmpresa();  // its PARAMETROS row, read anew; empty while it has none

// One transaction, committed at its end, tried again while another station holds a row: `trabalho` may run more than once.
void escreve(const std::function<void(Transacao&)>& trabalho);

// The highest value of the column plus 1, among the rows that have these values.
int Prxcod(Transacao& t, const QString& tabela, const QString& campo, const Linha& onde = {});

// Inserts with that next code, and draws again when another station was quicker. Gives the new row's key.
Linha insereComPrxcod(Transacao& t, const QString& tabela, const QString& campo, Linha valores, const Linha& onde = {});

// "A = :A AND B = :B" for the names of a row, each behind the prefix; true for no name at all.
QString igualdades(const Linha& valores, const QString& prefixo = {});
