#include "core/forms/ficha.h"
#include "platform/base/texto.h"
#include "pos/core/codigos_lidos.h"
#include "pos/core/dinheiro_digitado.h"
#include "pos/core/dm_pdv.h"
#include "pos/counter/rules/item_do_caixa.h"

using namespace pos;

// It is given TIPO, QUANTIDADE and VALOR, and gives the last two back.
struct TfrmQuantidadePreco : TFrmDialogo {
    enum Tipo { Ambos, SoPreco, SoQuantidade, Arredondar };

    Janela janela{this, "Informar Valores", 4};
    TCurrencyEdit EdtQuantidade{this, "Quantidade", "QUANTIDADE", {.colunas = 2}};
    TCurrencyEdit EdtValor{this, "Valor Unitário", "VALOR", {.colunas = 2}};
    Currency proposto;
    QString noBotao;  // a number typed on OK

    TfrmQuantidadePreco() {
        EdtQuantidade.confere([this] {
            return EdtQuantidade.visivel() && EdtQuantidade > 0 ? recusaDaQuantidade(EdtQuantidade, pos::DM.terminal.cQuantMaxima) : "";
        });
        EdtValor.confere([this] {
            const QString recusa = recusaDoItem({.cUnitario = EdtValor}, false);
            return recusa.isEmpty() ? pos::recusaDoDinheiro(EdtValor, proposto) : recusa;
        });
    }

    void abre(const Linha& valores) override {
        const int tipo = valores.ou("TIPO").inteiro();
        proposto = valores.ou("VALOR").moeda();
        EdtQuantidade.casas(pos::DM.terminal.iCasasDecimais);
        TFrmDialogo::abre(valores);
        EdtQuantidade.mostra(tipo == Ambos || tipo == SoQuantidade);
        EdtValor.mostra(tipo != SoQuantidade);
        if (tipo == Arredondar) EdtValor.rotula("Arredondar para");
    }

    bool tecla(QKeyEvent& evento) override {
        if (!BtnOK.temFoco())
            noBotao.clear();
        else if (ehDigito(evento) || evento.key() == Qt::Key_Comma || evento.key() == Qt::Key_Period)
            noBotao += evento.text();
        return false;
    }

    // One Enter too many, or too few: it was meant for a field, or is the next product's code. Only a whole barcode is sold by itself.
    void confere() override {
        const QString digitado = std::exchange(noBotao, {});
        const bool barras = digitado.size() >= CodigosLidos::menorCodigoDeBarras && soDigitos(digitado) == digitado;
        exige(digitado.isEmpty() || barras, "O item ainda não foi gravado. Confira os valores.",
            EdtQuantidade.visivel() ? EdtQuantidade : EdtValor);
    }
};

static Tela tela = Tela::de<TfrmQuantidadePreco>().exemplo([] { return Linha{{"QUANTIDADE", 1}, {"VALOR", 27.90_c}}; });
