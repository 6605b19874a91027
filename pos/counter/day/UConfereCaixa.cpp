#include "core/forms/telas.h"
#include "pos/core/dinheiro_digitado.h"
#include "pos/counter/payment/moedas.h"
#include "resumo_do_caixa.h"

using namespace pos;

// Adds up what the cashier counts, against the VALOR that the drawer should hold.
struct TfrmConfereCaixa : TForm {
    Janela janela{this, "Confere Caixa", 4};
    TComboBox cbbMoedas{this, "Acrescenta :", "", {}, {.colunas = 2}};
    TCurrencyEdit edtValor{this, "Valor", "VALOR", {.casas = 2, .colunas = 2}};
    TDBGrid tvConfere{this, {{"Moeda", "MOEDA"}, {"Valor", "VALOR", 14, "0.00"}}, {.varias = true}};
    TRotulo lblCaixa{this, "", {.colunas = 2}}, lblSoma{this, "", {.colunas = 2}};
    TSair BtnSair{this};
    std::vector<Moeda> moedas{{"REAL", 1, false}};
    Currency Valor;

    TfrmConfereCaixa() {
        edtValor.confere([this] { return recusaDoDinheiro(edtValor, Valor); });
        edtValor.tecla("Return", "Acrescenta", [this] { acrescenta(); });
        tvConfere.tecla("Del", "Exclui", [this] { exclui(); });
        for (TRotulo* soma : {&lblCaixa, &lblSoma}) soma->controle()->setFont(fonte(19));
    }

    void abre(const Linha& valores) override {
        Valor = valores.ou("VALOR").moeda();
        std::ranges::copy(moedasCotadas(), std::back_inserter(moedas));
        TComboBox::Itens itens;
        for (const Moeda& moeda : moedas) itens.push_back({moeda.descricao, itens.size()});
        cbbMoedas.itens(itens);
        cbbMoedas.escolhe(0);
    }

    bool tecla(QKeyEvent& evento) override { return comecaOValor(evento, moedas, cbbMoedas, edtValor); }

    void acerta() override {
        Currency soma;
        for (const Linha& contado : tvConfere.linhas()) soma += contado["REAIS"].moeda();
        lblCaixa.escreve("Caixa : " + comCifrao(Valor), tinta);
        lblSoma.escreve("Soma : " + comCifrao(soma), Valor > soma ? vermelho : verde);
    }

    void acrescenta() {
        confereCampos();
        const Moeda& moeda = moedas.at(cbbMoedas.indice());
        if (edtValor > 0) tvConfere.acrescenta({{"MOEDA", moeda.descricao}, {"VALOR", edtValor}, {"REAIS", moeda.emReais(edtValor)}});
        edtValor.limpa();
        cbbMoedas.focaliza();
    }

    void exclui() {
        Tabela restantes;
        for (int i = 0; i < tvConfere.linhas().tamanho(); ++i)
            if (!tvConfere.selectionModel()->isRowSelected(i)) restantes.acrescenta(tvConfere.linhas()[i]);
        tvConfere.carrega(restantes);
    }
};

static Tela tela = Tela::de<TfrmConfereCaixa>();
