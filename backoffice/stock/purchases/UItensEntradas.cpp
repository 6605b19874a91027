#include "core/forms/ficha.h"

// Shows the entry "COD_ENT".
struct TFrmItensEntradas : TForm {
    Janela janela{this, "Itens da Entrada", 7};
    Ficha ficha{"ENTRADAS"};
    TAlignEdit EdtCod{this, "Código", "COD_ENT"};
    TDateEdit EdtEmissao{this, "Emissão", "DATAEMI_ENT"};
    TDateEdit EdtEnt{this, "Entrada", "DATAENT_ENT"};
    TEdit EdtNumNF{this, "Num. Nota Fiscal", "NUMNF_ENT"};
    TCodigo EdtCodFor{this, "Fornecedor", "COD_FOR", "TFrmConsFor", {.soLeitura = true, .colunas = 5, .novaLinha = true}};
    TCurrencyEdit EdtTotalNF{this, "Total da NF", "TOTAL_ENT", {.colunas = 2}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_PRO"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"}, {"QUANT.", "QTD_PRO"}, {"UNITÁRIO", "VALOR_UNIT_PRO", 0, ",#0.00"}},
        {.linhas = 10}};
    TSair BtnSair{this};

    Ficha* fichaDoLugar() override { return &ficha; }
    bool editavel() const override { return false; }

    void abre(const Linha& valores) override {
        exige(ficha.le(ficha.chaveDe(valores)), "Entrada não encontrada");
        DBGrid.carrega(
            leTabela("SELECT I.*, P.NOME_PRO FROM ITENS_ENTRADA I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO WHERE I.COD_ENT = :COD_ENT ORDER "
                     "BY I.ORDEM",
                ficha.chave()));
        anuncia("ESC para sair");
    }
};

static Tela tela = Tela::de<TFrmItensEntradas>().exemplo([] { return Linha{{"COD_ENT", 1}}; });
