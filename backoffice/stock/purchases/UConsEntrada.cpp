#include "backoffice/stock/base/UConsDocumento.h"

struct TFrmConsEntrada : TFrmConsDocumento {
    TFigura EdtTotal{this, "Total", TFigura::Escura};
    TBotao BtnItens{this, "&Itens", "", "TFrmItensEntradas", [this] { return Linha{{"COD_ENT", DBGrid.atual()["COD_ENT"]}}; }};

    TFrmConsEntrada() : TFrmConsDocumento("D.DATAENT_ENT", "Voce está logado na empresa %1\nEsta Entrada pertence à empesa %2") {}

    void acerta() override {
        const QString por = ComboCons.currentText();
        Periodo.libera(por.startsWith("DATA") || por == "FORNECEDOR");
        Periodo.sobre(por == u"DATA EMISSÃO" ? "D.DATAEMI_ENT" : "D.DATAENT_ENT");
        BtnItens.libera(DBGrid.indice() >= 0);
        if (DBGrid.linhas().vazia())
            EdtTotal = 0;
        else if (!soma_.isEmpty())
            EdtTotal = leValor(std::exchange(soma_, {}), valoresDaSoma_).decimal();
    }

    // The list may hold only the first rows, so the database sums them all once these are there.
    void condicoes(QStringList& onde, Linha& valores) override {
        soma_ = "SELECT SUM(TOTAL_ENT) FROM (" + consulta.comando(onde, {}) + ')';
        valoresDaSoma_ = valores;
    }

private:
    QString soma_;
    Linha valoresDaSoma_;
};

static Tela tela = Tela::de<TFrmConsEntrada>({"Consulta das Entradas", "ENTRADAS", "D.COD_ENT", "F.RAZAO_FOR",
    {.cadastro = "TFrmEntradas",
        .colunas = {{"CÓD.", "COD_ENT"}, {"A VISTA/PRAZO", "CALC_TIPO"}, {"TIPO MOVIMENTO", "NOME_ES"}, {"NOTA FISCAL", "NUMNF_ENT"},
            {"EMISSÃO", "DATAEMI_ENT"}, {"ENTRADA", "DATAENT_ENT"}, {"FORNECEDOR", "RAZAO_FOR"}, {"TOTAL", "TOTAL_ENT"},
            {"EMP", "COD_EMP"}},
        .sql = "SELECT D.*, F.RAZAO_FOR, T.NOME_ES, IIF(D.TIPO_ENT = 'P', 'A PRAZO', 'A VISTA') CALC_TIPO FROM ENTRADAS D "
               "JOIN FORNECEDOR F ON F.COD_FOR = D.COD_FOR JOIN TIPO_ES T ON T.COD_ES = D.CODIGO_ES",
        .modos = {{.nome = "CÓDIGO", .condicao = "D.COD_ENT = :T", .ordem = "D.COD_ENT", .rotulo = "Código"},
            estoque::porPeriodo("DATA EMISSÃO", "D.DATAEMI_ENT, D.COD_ENT"),
            estoque::porPeriodo("DATA ENTRADA", "D.DATAENT_ENT, D.COD_ENT"),
            {"FORNECEDOR", "D.COD_FOR = :T", "D.DATAENT_ENT, D.COD_ENT", "TFrmConsFor", "Digite o Código do Fornecedor", "Fornecedor"},
            {.nome = "NUM.NOTA FISCAL",
                .condicao = "D.NUMNF_ENT = :T",
                .ordem = "D.COD_ENT",
                .rotulo = "Num.da Nota Fiscal",
                .exato = true}}}});
