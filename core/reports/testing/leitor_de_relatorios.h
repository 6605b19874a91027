#pragma once

#include <QAbstractButton>
#include <QComboBox>

#include "core/forms/testing/usuario.h"
#include "core/reports/relatorio.h"
#include "platform/base/datas.h"
#include "platform/testing/impressos.h"

// Somebody who opens a report selection, chooses, and reads the paper.
struct LeitorDeRelatorios : Usuario {
    Impressos impressos;
    TForm* tela = nullptr;

    void pede(const QString& relatorio, int dias = 60) {
        if (tela) tela->reject();
        tela = abre(relatorio);
        for (TPeriodo* periodo : tela->membros<TPeriodo>())
            preenche(periodo->inicio, QDate::currentDate().addDays(-dias).toString("ddMMyyyy"));
    }

    // A box or a radio button by its caption, or else the entry of a list.
    void escolhe(const QString& texto) {
        for (auto* botao : tela->findChildren<QAbstractButton*>())
            if (botao->text() == texto) return botao->click();
        for (auto* lista : tela->findChildren<QComboBox*>())
            if (const int item = lista->findText(texto); item >= 0) return lista->setCurrentIndex(item), emit lista->activated(item);
        QFAIL(qPrintable("Nothing to choose: " + texto));
    }

    // Types into that one of the window's code fields, counted from 0.
    void codigo(int campo, const QString& texto) { preenche(*tela->membros<TCodigo>().at(campo), texto); }

    // The refusal, or else the paper from that text on.
    QString le(const QString& aPartirDe = {}) {
        clica("Visualizar");
        if (const QString recusa = mensagem(); !recusa.isEmpty()) return recusa;
        const QString papel = impressos.ultimo();
        return papel.mid(papel.indexOf(aPartirDe) + aPartirDe.size()).trimmed();
    }
};
