#include "core/forms/ficha.h"

namespace {

// A CEST may be listed for a whole chapter, heading or subheading: each leading part of the NCM is a key.
Tabela cestsDoNcm(const QString& ncm) {
    Linha chaves;
    for (int digitos = 2; digitos <= 8; ++digitos) chaves.poe("N" + QString::number(digitos), ncm.leftJustified(digitos, '0', true));
    return leTabela("SELECT CEST, DESCRICAO FROM CEST WHERE NCM IN (:N2, :N3, :N4, :N5, :N6, :N7, :N8) GROUP BY CEST, DESCRICAO", chaves);
}

}  // namespace

// Is given NCM; gives the chosen row with its CEST, or nothing.
struct TfrmBuscaCest : TForm {
    Janela janela{this, "Localizar CEST para NCM", 9};
    TDBGrid Grid{this, {{"CEST", "CEST"}, {"DESCRIÇÃO", "DESCRICAO"}}, {.linhas = 10}};
    TBotao BtnConfirmar{this, "Confirmar", "", [this] { devolve(Grid.atual()); }, {.principal = true}};
    TSair BtnCancelar{this, "Cancelar"};

    TfrmBuscaCest() {
        Grid.aoEscolher = [this] { BtnConfirmar.clica(); };
    }
    void abre(const Linha& valores) override { Grid.carrega(cestsDoNcm(valores["NCM"].texto().trimmed())); }
    void acerta() override { BtnConfirmar.libera(Grid.indice() < 0 || !Grid.atual()["CEST"].vazio()); }
};

static Tela tela = Tela::de<TfrmBuscaCest>().exemplo([] { return Linha{{"NCM", "22021000"}}; });
