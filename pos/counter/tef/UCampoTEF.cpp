#include "core/forms/ficha.h"

// A card client's question: TITULO, the RESPOSTA so far, and MASCARA (".##" money, "MM/yy" month and year). It gives RESPOSTA.
struct TFrmCampoTEF : TFrmDialogo {
    Janela janela{this, "TEF", 4};
    TRotulo Titulo{this};
    TCurrencyEdit Edit1{this, "Valor", "", {.colunas = 2}};
    TEdit Edit2{this, "Resposta", "", {.letras = Op::ComoDigitado, .colunas = 4}};
    TMaskEdit EdtData{this, "Mês/Ano", "99/99", "", {.colunas = 1}};

    void abre(const Linha& valores) override {
        TFrmDialogo::abre({});
        const QString mascara = valores.ou("MASCARA").texto(), resposta = valores.ou("RESPOSTA").texto();
        Titulo.escreve(valores.ou("TITULO").texto(), tinta);
        Edit1.mostra(mascara == u".##");
        EdtData.mostra(mascara == u"MM/yy");
        Edit2.mostra(!Edit1.visivel() && !EdtData.visivel());
        if (Edit1.visivel()) {
            Edit1 = Currency::deTexto(resposta);
            Edit1.focaliza();
        } else if (EdtData.visivel()) {
            EdtData = resposta;
            EdtData.focaliza();
        } else {
            Edit2 = resposta;
            Edit2.focaliza();
        }
    }
    void confere() override {
        const int mes = EdtData.texto().left(2).toInt();
        exige(!EdtData.visivel() || (mes >= 1 && mes <= 12), "Data Inválida! ", EdtData);
    }
    Linha confirma() override {
        return {{"RESPOSTA", Edit1.visivel() ? Edit1.quantia().formata(u"0.00") : EdtData.visivel() ? EdtData.texto() : Edit2.texto()}};
    }
};

static Tela tela = Tela::de<TFrmCampoTEF>().exemplo([] { return Linha{{"TITULO", "Validade do cartão"}, {"MASCARA", "MM/yy"}}; });
