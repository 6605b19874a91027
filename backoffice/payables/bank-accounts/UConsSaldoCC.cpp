/*
 * Shows the balance and the reconciled balance of the bank accounts, read from the procedure
 * SP_SALDO_CONTAS_CORRENTE when the form opens.
 */
#include "core/forms/telas.h"

struct TFrmSaldoCC : TForm {
    Janela janela{this, "Consulta de Saldo das Contas"};
    TDBGrid DBGrid{
        this, {{"COD.", "CODIGO_CONTA"}, {"DESCRIÇÃO DA CONTA", "NOME_CONTA"}, {"SALDO CONC.", "SALDO_CONCILIADO"}, {"SALDO", "SALDO"}}};
    TSair BtnSair{this};

    void abre(const Linha&) override { DBGrid.carrega(leTabela("SELECT * FROM SP_SALDO_CONTAS_CORRENTE ORDER BY CODIGO_CONTA")); }
};

static Tela tela = Tela::de<TFrmSaldoCC>();
