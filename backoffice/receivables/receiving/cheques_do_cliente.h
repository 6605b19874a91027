#pragma once

#include "listas.h"

namespace receber {

// The page "Cheque" of the receipt screen.
struct ChequesDoCliente : Pagina {
    explicit ChequesDoCliente(TForm* janela);

    void carrega(const Linha& cliente, bool todasAsEmpresas);  // a row of CLIENTE; the empty one empties the page

    TComboBox ComboGrupo{this, "Cheques", "",
        {{"A Depositar", 1}, {"Depositados 1º", 2}, {"Depositados 2º", 3}, {"Pagos Carteira", 4}, {"Devolvidos 1ª Dev.", 5},
            {"Devolvidos 2ª Dev.", 6}, {"Todos", 7}}};
    TEdit LSituacao{this, "Situação:", "", soLido(2)};
    TDBGrid DBGrid{this,
        {{"COD.", "CODCHE"}, {"VALOR", "VALOR"}, {"EMISÃO", "EMISSAO"}, {"VENCTO", "VENCTO"}, {"1º DEP.", "PRIDEP"}, {"1ª DEV.", "PRIDEV"},
            {"2º DEP.", "SEGDEP"}, {"2ª DEV.", "SEGDEV"}, {"PAGTO", "PAGTO"}, {"BANCO", "BANCO"}, {"AGENCIA", "AGENCIA"},
            {"CONTA", "CONTA"}, {"NUMERO", "NUMERO"}, {"EMP", "EMPRESA"}, {"VENDA", "CODVENDA"}, {"CLIENTE", "NOME_CLIENTE"},
            {"EMITENTE", "NOME_EMITENTE"}, {"OBS", "OBS"}},
        {.linhas = 5}};
    TCurrencyEdit LAbertos{this, "A Depositar 1º Dep.:", "ABERTOS", soLido(2)};
    TCurrencyEdit LDepositados1{this, "Ch.depositados 1º Dep:", "DEPOSITADOSPRI", soLido(2)};
    TCurrencyEdit LDepositados2{this, "Ch.depositados 2º Dep:", "DEPOSITADOSSEG", soLido(2)};
    TCurrencyEdit LPagos{this, "Ch. Pagos em Carteira:", "PAGOS", soLido(2)};
    TAlignEdit LQuantos{this, "Quant.Cheques:", "QTDCHEQUE", soLido(2)};
    TCurrencyEdit LDevolvidos1{this, "Ch.Devolvidos 1ª Dev:", "DEVOLVIDOSPRI", soLido(2)};
    TCurrencyEdit LDevolvidos2{this, "Ch.Devolvidos 2ª Dev:", "DEVOLVIDOSSEG", soLido(2)};
    TCurrencyEdit LLimite{this, "Limite Crédito:", "", soLido(2)};
    TCurrencyEdit LDevedor{this, "Saldo Devedor:", "", soLido(2)};
    TCurrencyEdit LSaldo{this, "Saldo Atual:", "", soLido(2)};

private:
    void lista();
    void mostraTotais(const Linha& totais, Currency limite);
    Linha busca_;
};

}  // namespace receber
