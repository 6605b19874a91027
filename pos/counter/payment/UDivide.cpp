#include "UTroco.h"
#include "core/common/money/rateio.h"
#include "core/forms/abre_por_clique.h"
#include "pos/counter/payment-dialogs/dialogo_da_venda.h"
#include "pos/counter/sale/pagamento_antecipado.h"
#include "regras_do_pagamento.h"

namespace pos {

// Takes TOTAL in cash from several people, one after the other.
struct TfrmDivide : TFrmDaVenda, AbrePorClique {
    Janela janela{this, "Divide Pagamentos", 4};
    TAlignEdit edtNumPessoas{this, "Número de Pessoas :", "", {.tamanho = 3, .colunas = 2}};
    TCurrencyEdit edtRecebido{this, "Valor recebido :", "", {.colunas = 2}};
    TRotulo Label2{this, "", {.colunas = 1, .aDireita = true}};
    TFigura edtTotal{this, "Total Por Pessoa :", TFigura::Escura};
    TBotao BtnPessoas{this, "Número de Pessoas", "F3", [this] { LimpaTotais(); }, {.desiste = true, .soTecla = true}};
    TSair BtnSair{this};

    Currency cTotal;
    std::vector<Currency> partes;  // none until the number of people is confirmed
    size_t NumPag = 0;

    TfrmDivide() {
        edtNumPessoas.tecla("Return", "Dividir", [this] { divide(); });
        edtNumPessoas.tecla("Tab", "", [this] { divide(); });
        edtRecebido.tecla("Return", "Receber", [this] { recebe(); });
    }
    void abre(const Linha& valores) override {
        cTotal = valores.ou("TOTAL").moeda();
        LimpaTotais();
    }
    void acerta() override {
        edtNumPessoas.libera(partes.empty());
        edtRecebido.libera(!partes.empty());
        edtTotal = partes.empty() ? cTotal : partes[std::min(NumPag, partes.size() - 1)];
        Label2.escreve(partes.empty() ? "" : QString("Pessoa %1").arg(NumPag + 1), tinta);
    }

    void abreCampo(Campo& cinza) override { &cinza == &edtRecebido ? divide() : LimpaTotais(); }

    void LimpaTotais() {
        if (NumPag > 0) throw Recusa("Iniciou Pagamentos", &edtRecebido, "Divisão");
        partes.clear();
        edtNumPessoas = 1;
        edtNumPessoas.focaliza();
    }

    void divide() {
        partes = reparte(cTotal, edtNumPessoas.codigo());
        partes.empty() ? LimpaTotais() : chamaPessoa();
    }

    void chamaPessoa() {
        edtRecebido = 0;
        edtRecebido.focaliza();
    }

    void recebe() {
        assenta();
        const Currency troco = edtRecebido - partes[NumPag];
        if (troco < 0) throw Recusa("Valor menor do que o Total", &edtRecebido, "Divisão");
        if (const QString recusa = recusaDoRecebido(edtRecebido, venda); !recusa.isEmpty()) throw Recusa(recusa, &edtRecebido, "Divisão");
        registraAntecipado(edtRecebido, troco);  // the change has left the drawer, and pays for nobody else
        chamaPessoa();
        const bool ultima = ++NumPag == partes.size();
        if (troco > 0) MostraTroco(troco, this);
        if (ultima) conclui();
    }
};

static Tela tela = Tela::de<TfrmDivide>().exemplo([] { return Linha{{"TOTAL", 100}}; });

}  // namespace pos
