#pragma once

#include "core/forms/ficha.h"

// Pays the given rows of CONTAS_PAGAR, all or none. It gives a row back whenever that was tried: the caller's list is then out of date.
class TFrmPagamento : public TFrmDialogo {
public:
    explicit TFrmPagamento(std::vector<Linha> contas);

    Janela janela{this, "Contas a Pagar - Pagamento"};
    TDateEdit EdtPagto{this, "Data Pagamento", "DTPAGTO_CTP", {.falta = "Data Inválida", .inicial = QDate::currentDate(), .colunas = 2}};
    TCurrencyEdit EdtTotal{this, "Total a Pagar", "", {.soLeitura = true, .colunas = 2}};
    TCurrencyEdit EdtDesc{this, "Desconto", "DESCONTO_CTP", {.colunas = 2, .novaLinha = true, .semNegativo = true}};
    TCurrencyEdit EdtAcres{this, "Acréscimo", "ACRESCIMO_CTP", {.colunas = 2, .semNegativo = true}};
    TCurrencyEdit EdtValorPago{this, "Valor Pago", "", {.soLeitura = true, .colunas = 2}};
    TComboBox ComboForma{this, "Tipo de Pagamento", "CODIGO_FORMA_PAGAMENTO", {},
        {.falta = "Erro ao efetuar os Pagamentos\nEscolha o tipo de pagamento.", .colunas = 4}};
    TEdit EdtCheque{this, "Num.Cheque", "CHEQUE", {.colunas = 2}};
    TCodigo EdtCodConta{this, "Conta", "", "TFrmConsConta", {.soLeitura = true, .colunas = 6}};

private:
    void abre(const Linha&) override;
    void acerta() override;
    void confere() override;
    Linha confirma() override;
    void mostraConta();
    void paga(Transacao& t) const;

    std::vector<Linha> contas_;
};
