#pragma once

#include "core/forms/ficha.h"

// The nutrition facts of a product: one row, or none.
class PaginaNutricional : public Pagina {
    Ficha ficha_{"INFORMACOES_NUTRICIONAIS"};
    Linha chave_;

    // An amount and its share of the daily value.
    struct Nutriente {
        Nutriente(Lugar* lugar, const QString& nome, const QString& coluna, int casas = 0)
            : quantidade(lugar, nome, coluna, {.casas = casas, .colunas = 2}), valorDiario(lugar, "% VD", "VD_" + coluna, {.casas = 0}) {}
        TCurrencyEdit quantidade, valorDiario;
    };

public:
    explicit PaginaNutricional(TForm* form) : Pagina(form, "Informação Nutricional", &ficha_) {}

    TEdit EdtPorcao{this, "Porção", "PORCAO", {.colunas = 6}};
    TCheckBox CheckImprimir{this, "Imprimir Informação Nutricional?", "IMPRIMIR_INFORMACAO_NUTRICIONAL", {.colunas = 3}};
    Nutriente calorias{this, "Valor Calórico", "VALOR_CALORICO"};
    Nutriente carboidratos{this, "Carboidratos", "CARBOIDRATO"};
    Nutriente proteinas{this, "Proteínas", "PROTEINAS"};
    Nutriente gordurasTotais{this, "Gorduras Totais", "GORDURAS_TOTAIS", 1};
    Nutriente gordurasSaturadas{this, "Gorduras Saturadas", "GORDURAS_SATURADAS", 1};
    Nutriente gordurasTrans{this, "Gorduras Trans", "GORDURAS_TRANS", 1};
    Nutriente colesterol{this, "Colesterol", "COLESTEROL"};
    Nutriente fibra{this, "Fibra Alimentar", "FIBRA_ALIMENTAR"};
    Nutriente calcio{this, "Cálcio", "CALCIO", 1};
    Nutriente ferro{this, "Ferro", "FERRO", 1};
    Nutriente sodio{this, "Sódio", "SODIO"};
    TBotao BtnGravar{this, "&Gravar", "", [this] { grava(); }, {.principal = true, .novoGrupo = true}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }, {.desiste = true}};

    void doProduto(const Valor& produto);
    bool naoGravada() const { return ficha_.mexida(); }
    void acerta() { BtnExcluir.libera(!ficha_.insere); }

private:
    void grava();
    void exclui();
};
