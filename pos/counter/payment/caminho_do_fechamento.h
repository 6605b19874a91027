#pragma once

#include "pos/core/rastro.h"
#include "pos/counter/tef/tef_do_caixa.h"
#include "regras_do_pagamento.h"

class Transacao;

// From the amounts that were typed to the closed and printed sale, which is DM.venda.
namespace pos {

Formas formasDoCaixa();

// What a table or room has paid beforehand, once for each sale.
void FazPagamentosAdiantamentos();

// After a restart, the payments and the discount of an invoice that the authority may hold: it is too late for others.
void retomaPagamentosDaNota();

// All but the advances, the cash taken ahead of the close and what TEF has approved, so that they can be typed anew.
void desfazPagamentos();

class CaminhoDoFechamento {
public:
    struct Opcoes {
        int modo = 0;  // of the sale screen
        bool rapido = false;
        bool trocoEmVale = false;
    };
    CaminhoDoFechamento(Formas doCaixa, Opcoes opcoes);

    // The checks and the dialogs that some forms need; false when one was given up. Nothing is registered yet.
    bool prepara(const Formas& digitadas);

    // Moves the amounts into the sale's payments: they are there or in the list, never in both.
    // The lines of TEF are left to the next step.
    void EfetuaPagamentos(Formas& digitadas);

    // The same for those, one after the other, up to the first that is not approved.
    enum class TEF { Aprovado, CartaoRecusado, ChequeRecusado };
    TEF cobraLinhasDeTEF(Formas& digitadas, const AoTeclar& aoTeclar);

    bool FechaCupom();

    // Cards, drawer, printouts and a new sale. The sale is closed, so a failure is told and the rest goes on.
    struct Conclusao {
        Currency troco;       // to hand over
        QStringList cartoes;  // a notice for each one that was confirmed
    };
    Conclusao conclui();

private:
    // The steps of `prepara`; false when a dialog was given up.
    void confere(const Formas& digitadas);
    bool lancaCheques(const Formas& digitadas);
    void perguntaDaNota(const Formas& digitadas);
    bool lancaParcelas(const Formas& digitadas);
    bool lancaCartoes(const Formas& digitadas);

    Currency registrado(const QString& tipo) const;
    Currency aPagarEm(const QString& tipo, const Formas& digitadas) const;  // an advance is registered without having been typed here
    void acertaTitulos(Transacao& t) const;
    void AbreGavetaFormas() const;

    Formas doCaixa_;
    Opcoes opcoes_;
    Rastro rastro_;
    const bool pediaNota_;  // before this try, which may have asked anew
};

}  // namespace pos
