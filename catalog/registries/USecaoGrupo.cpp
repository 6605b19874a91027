#include "core/forms/ficha.h"

struct TFrmSecaoGrupo : TForm {
    Janela janela{this, "Grupo/SubGrupo", 9};

    Detalhe Grupos{this, "Grupos", "SECAO_GRUPO",
        {.colunas = {{"COD.", "COD_GRUPO"}, {"DESCRIÇÃO", "DESCRICAO"}},
            .erro = "Erro ao gravar o grupo",
            .confirma = "Confirma a Exclusão do Grupo?",
            .erroExcluir = "Erro ao excluir o grupo",
            .linhas = 5}};
    TAlignEdit EdtCodGrupo{&Grupos, "Código", "COD_GRUPO", {.chaveDigitada = true}};
    TEdit EdtNomeGrupo{&Grupos, "Descrição", "DESCRICAO", {.falta = "Digite o nome do grupo", .colunas = 5}};

    Detalhe SubGrupos{&Grupos, "Sub-Grupos", "SECAO_GRUPO_SUBGRUPO",
        {.colunas = {{"COD.", "COD_SUBGRUPO"}, {"DESCRIÇÃO", "DESCRICAO"}},
            .erro = "Erro ao gravar o SubGrupo",
            .confirma = "Confirma a Exclusão do SubGrupo?",
            .erroExcluir = "Erro ao excluir o SubGrupo",
            .linhas = 5}};
    TAlignEdit EdtCodSubGrupo{&SubGrupos, "Código", "COD_SUBGRUPO", {.chaveDigitada = true}};
    TEdit EdtNomeSubGrupo{&SubGrupos, "Descrição", "DESCRICAO", {.falta = "Digite o nome do subgrupo", .colunas = 5}};

    TSair BtnSair{this};

    TFrmSecaoGrupo() {
        Grupos.aoExcluir([this](Transacao& t) { exigeSemProdutos(t, "COD_GRUPO = :COD_GRUPO", Grupos); });
        SubGrupos.aoExcluir(
            [this](Transacao& t) { exigeSemProdutos(t, "COD_GRUPO = :COD_GRUPO AND SUB_GRUPO = :COD_SUBGRUPO", SubGrupos); });
    }

    // Its code may be given out again, and the next group would inherit the products.
    static void exigeSemProdutos(Transacao& t, const QString& condicao, const Detalhe& lista) {
        const Valor produto = t.valor("SELECT NOME_PRO FROM PRODUTO WHERE COD_SEC = :COD_SEC AND " + condicao, lista.DBGrid.atual());
        if (!produto.nulo()) throw Erro("Há produtos nele, como " + produto.texto() + '.');
    }

    void abre(const Linha& secao) override {
        setWindowTitle("Grupo/subGrupo da Seção " + secao["NOME_SEC"].texto());
        Grupos.liga({{"COD_SEC", secao["COD_SEC"]}});
        EdtCodGrupo.focaliza();
    }
};

static Tela telas[] = {Tela::de<TFrmSecaoGrupo>().exemplo([] { return leLinha("SELECT * FROM SECAO JOIN SECAO_GRUPO USING (COD_SEC)"); }),
    {"TFrmConsGrupo", {"Consulta de Grupo", "SECAO_GRUPO", "COD_GRUPO", "DESCRICAO",
                          {.naoCadastrado = "Grupo não Cadastrado", .ini = "configlocal.ini"}}},
    {"TFrmConsSubGrupo", {"Consulta de SubGrupo", "SECAO_GRUPO_SUBGRUPO", "COD_SUBGRUPO", "DESCRICAO",
                             {.naoCadastrado = "SubGrupo não Cadastrado", .ini = "configlocal.ini"}}}};
