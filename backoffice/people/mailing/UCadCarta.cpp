/*
 * Keeps the letters for mailings, a required name and a free text in a tall editor, and declares
 * the lookup that finds them. The lookup has a type of its own because it opens with the first
 * search mode instead of the last one used.
 */
#include "core/forms/ficha.h"

struct TFrmCadCarta : TFrmCadastroNovo {
    Cadastro cadastro{this, "Cadastro de Cartas", "CARTAS", "R131", {.erro = "Erro ao Gravar a Carta", .colunas = 9}};
    TAlignEdit cod_carta{this, "Código", "COD_CARTA"};
    TEdit EdtNome{this, "Descrição", "NOME_CARTA", {.falta = "Digite o Nome da Carta", .colunas = 8}};
    TMemo Editor{this, "Conteúdo da Carta", "CONTEUDO_CARTA", {.linhas = 18}};
};

struct TFrmConsCartas : TFrmConsNovo {
    void abre(const Linha& valores) override {
        // The base has to open first, as it is there that the earlier choice would come back; the
        // line below then overrides it.
        TFrmConsNovo::abre(valores);
        ComboCons.escolhe(0);  // whatever was chosen the last time
    }
};

static Tela telas[] = {Tela::de<TFrmCadCarta>(), Tela::de<TFrmConsCartas>({"Consulta de Cartas", "CARTAS", "COD_CARTA", "NOME_CARTA",
                                                     {.naoCadastrado = "Carta não Cadastrada",
                                                         .cadastro = "TFrmCadCarta",
                                                         .colunas = {{"COD.", "COD_CARTA"}, {"DESCRIÇÃO", "NOME_CARTA"}}}})};
