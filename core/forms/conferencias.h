#pragma once

#include "ficha.h"

// Refuses a period that ends before it begins.
inline void exigeDatasEmOrdem(QDate inicio, QDate fim, Peca& foco) {
    exige(inicio <= fim, "A data final não pode ser menor que a data inicial", foco);
}

// Refuses a debt that falls due before it is issued.
inline void exigeVencimentoEmOrdem(QDate emissao, QDate vencimento, Peca& foco) {
    exige(vencimento >= emissao, "O vencimento não pode ser menor que a data de emissão", foco);
}

// Enter stays in the field while it is empty, silently when there is no message. Tab and the mouse still leave it.
inline void enterNaoPassaVazio(Campo& campo, const QString& recusa = {}) {
    campo.tecla("Return", "", [&campo, recusa] {
        exige(!campo.vazio(), recusa, campo);
        campo.janela().avanca();
    });
}

// Before a document is finished: an item that was typed and not stored would be missing without a sign.
inline void exigeItemGravado(const Detalhe& itens) {
    const QString aviso = "O item digitado não foi gravado. Deseja continuar sem ele?";
    exige(!itens.editavel() || !itens.ficha.mexida() || pergunta(aviso, "Atenção", Resposta::Nao));
}

// For the `aoSair` of a `.livre` code: one that names nobody is emptied and refused.
inline void exigeCodigoAchado(TCodigo& campo, const QString& recusa, const QString& titulo = {}) {
    if (campo.vazio() || !campo.linha().vazia()) return;
    campo.limpa();
    throw Recusa(recusa, &campo, titulo);
}

// A barcode scanned into an amount reaches the bar; empty below it.
inline QString recusaDoValorAlto(Currency valor, Currency barra) {
    return valor >= barra ? "Valor alto demais. Confira o valor digitado." : "";
}
