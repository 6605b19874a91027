#pragma once

#include "pos/core/dm_pdv.h"
#include "pos/documents/accounts/contas.h"
#include "pos/documents/accounts/impressos_da_conta.h"
#include "pos/documents/accounts/itens_da_conta.h"
#include "pos/documents/accounts/texto_da_conta.h"
#include "pos/documents/accounts/transferencias.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

inline constexpr int daMesa5 = 1;  // 2 × 32,00 and 2 × 9,00

inline void parametros(const QString& valores) {
    sql("UPDATE PARAMETROS SET " + valores + " WHERE COD_EMP = 1");
    DM.carregaTerminal();
}

// The rows as "a b|c d", NULL as "-".
inline QString linhas(const QString& consulta) {
    QStringList todas;
    for (const Linha& linha : leTabela(consulta)) {
        QStringList valores;
        for (int i = 0; i < linha.tamanho(); ++i) valores << (linha.em(i).nulo() ? "-" : linha.em(i).texto().trimmed());
        todas << valores.join(u' ');
    }
    return todas.join(u'|');
}

inline QString itens(int conta, const QString& colunas) {
    return linhas(QString("SELECT %1 FROM ITENS_CONTA_CLIENTE WHERE CODIGO = %2 ORDER BY ORDEM").arg(colunas).arg(conta));
}

inline QString daConta(int conta, const QString& colunas) {
    return linhas(QString("SELECT %1 FROM CONTA_CLIENTE WHERE CODIGO = %2").arg(colunas).arg(conta));
}

inline int lanca(int conta, int produto, Currency quantidade = 1, const QString& observacao = {}) {
    PedidoDaCozinha pedido;
    return lancaItem(conta, {produto, quantidade, buscaProdutoDaConta(QString::number(produto))->preco, 2, observacao}, &pedido);
}

inline int delivery() {
    parametros("DELIVERY = 'S'");
    criaPontos(20, 20, true);
    return abreConta(20, ClienteDaConta{.cliente = 2}).conta;
}
