#pragma once

#include "core/forms/testing/linhas.h"
#include "platform/controls/figura.h"
#include "pos/documents/quotes/UDocumentoDoCaixa.h"
#include "pos/testing/caixa_de_teste.h"

// A clerk who writes documents.
struct Balconista : CaixaDeTeste {
    QPointer<pos::TFrmDocumentoDoCaixa> tela;

    void entra(const QString& nome) {
        delete tela;
        tela = dynamic_cast<pos::TFrmDocumentoDoCaixa*>(abre(nome));
    }
    // Product, quantity, the further fields as they stand, and "Grava".
    void item(const QString& produto, const QString& quantidade = "1", const QString& resto = "\n\n") {
        digita(produto + '\n' + quantidade + '\n' + resto + '\n');
    }
    void cancelaItem(int ordem) {
        tela->Itens.DBGrid.posiciona({{"ORDEM", ordem}});
        clica("Cancelar");
    }
    void veSituacao() {
        na("Situação", [this] { tecla(Key_Return); });
    }

    QString total() const { return tela->EdtTotalLiquido.figura().texto(); }
    QString itens() const { return emTexto(tela->Itens.DBGrid.linhas(), {"ORDEM", "COD_PRO", "QUANT", "DESCONTO", "CANCELADO"}); }
};
