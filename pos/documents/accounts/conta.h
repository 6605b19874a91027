#pragma once

#include "pontos.h"
#include "pos/core/total_dos_itens.h"

// An account as it stands, and its arithmetic. `conta` as an int is always CONTA_CLIENTE.CODIGO.
namespace pos {

struct TotaisDaConta {
    Currency itens;  // the live lines, each in cents as the counter charges it
    Currency taxaDeEntrega, adiantamentos, limite;

    Currency total() const { return itens + taxaDeEntrega; }
    Currency aPagar() const { return total() - adiantamentos; }  // negative when there is change
    Currency limiteRestante() const { return limite - aPagar(); }
};

struct Conta {
    int CODIGO = 0;  // 0: there is no such account in this company
    int ponto = 0;
    QString numero;  // the point's DESCRICAO
    StatusDaConta status = StatusDaConta::Fechada;
    bool bloqueada = false;
    QDate DATA_ABERTURA;
    QTime HORA_ABERTURA;
    int COD_CLI = 0;
    QString NOME_CLI;
    Currency limite;  // 0 is none, as always in a hotel
    Currency VALOR_DIARIA;
    QDateTime DT_PREV_SAIDA;
    Valor COO;  // of its check: NULL before it, 0 where no fiscal printer has numbered it

    bool delivery = false, enderecoImpresso = false;
    QString DELIVERY_OBS;
    Currency taxaDeEntrega;  // the client's, else the company's; 0 unless it is a delivery and the company delivers

    // By ORDEM, cancelled ones too. All of ITENS_CONTA_CLIENTE, and NOME_PRO, DESC_CUPOM, CODIGO_BARRA_PRO, ICMS_CF_EST, UNIDADE,
    // NOME_VEND, ORIGEM (DESCRICAO of the point it came from), DESTA_ESTACAO (1: stored by this one), POR_IMPRIMIR (1: a kitchen
    // printer still owes it, released or not), PRODUTO (DESC_CUPOM with "TRANSF. DA ...") and TOTAL.
    Tabela itens;
    Tabela adiantamentos;  // ORDEM, DESCRICAO, VALOR, FORMASPAGTO

    explicit operator bool() const { return CODIGO > 0; }
    bool conferida() const { return !COO.nulo(); }
    bool temItemValido() const;
    TotaisDaConta totais() const;
};

Conta leConta(int conta);  // of any status, in one snapshot
Conta leConta(Transacao& t, int conta);

// The account on a point, 0 when there is none.
int MesaAberta(int ponto);                             // status 0
int contaDoPonto(int ponto, bool naPaginaDeDelivery);  // status 0 or 4, and 5 on that page

}  // namespace pos
