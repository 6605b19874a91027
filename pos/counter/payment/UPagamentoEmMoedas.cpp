#include "moedas.h"
#include "pos/counter/payment-dialogs/dialogo_da_venda.h"
#include "pos/counter/sale/pagamento_antecipado.h"
#include "pos/counter/sale/venda_de_exemplo.h"
#include "regras_do_pagamento.h"

namespace pos {

// Foreign money is registered at once, as cash in reais.
struct TfrmPagamentoEmMoedas : TFrmDaVenda {
    Janela janela{this, "Selecione a Moeda de Pagamento", 4};
    TComboBox cbbMoedas{this, "Moeda", "", {}, {.colunas = 2}};
    TCurrencyEdit edtValor{this, "Valor", "", {.colunas = 2}};
    TDBGrid ScrollMoedas{this, {{"MOEDA", "DESCRICAO"}, {"FALTA PAGAR", "VALOR", 0, "0.00"}}, {.linhas = 5}};
    TBotao btnPagamentoMoedas{this, "Efetua Pagamento", "", [this] { paga(); }, {.principal = true}};
    TSair BtnSair{this};
    std::vector<Moeda> moedas;

    TfrmPagamentoEmMoedas() {
        ScrollMoedas.setFocusPolicy(Qt::NoFocus);
        cbbMoedas.aoMudar([this] { edtValor = 0; });
        cbbMoedas.tecla("Return", "Propor o que falta", [this] {
            edtValor = moeda().deReais(falta());
            edtValor.focaliza();
        });
    }
    void abre(const Linha&) override {
        moedas = moedasCotadas();
        exige(!moedas.empty(), "Nenhuma moeda tem cotação cadastrada");
        TComboBox::Itens itens;
        for (const Moeda& moeda : moedas) itens.push_back({moeda.descricao, itens.size()});
        cbbMoedas.itens(itens);
        cbbMoedas.escolhe(0);
        AbreMoedas();
    }
    void acerta() override {
        if (!moedas.empty()) edtValor.rotula("Valor em " + moeda().descricao);
    }

    bool tecla(QKeyEvent& evento) override { return comecaOValor(evento, moedas, cbbMoedas, edtValor); }
    // A digit over the currency begins the amount.
    Acao comoVoltar() override {
        return [this, valor = edtValor.quantia()] { edtValor = valor; };
    }

    const Moeda& moeda() const { return moedas[size_t(std::max(cbbMoedas.indice(), 0))]; }
    Currency falta() const { return std::max(valorDevido(venda), Currency()); }

    void AbreMoedas() {
        ScrollMoedas.carrega(emCadaMoeda(moedas, falta()));
        edtValor = 0;
        cbbMoedas.focaliza();
    }

    void paga() {
        exige(edtValor > 0, "", edtValor);
        const Currency reais = moeda().emReais(edtValor);
        if (const QString recusa = recusaDoRecebido(reais, venda); !recusa.isEmpty()) throw Recusa(recusa, &edtValor);
        registraAntecipado(reais);
        falta() > 0 ? AbreMoedas() : conclui();
    }
};

static Tela tela = Tela::de<TfrmPagamentoEmMoedas>().exemplo([] {
    caixaDeExemplo();
    vendaDeExemplo();
    return Linha();
});

}  // namespace pos
