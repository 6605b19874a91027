#include "backoffice/stock/base/UConsDocumento.h"
#include "outras.h"

using namespace estoque;

namespace {

struct TFrmConsOutras : TFrmConsDocumento {
    enum { PorCodigo, PorParceiro, PorData };
    const Outras& outras;
    TUmOuTodos EdtCodTipo{this, outras.tipo(), "TFrmConsTipoES", "D.COD_ES", QString("Todos os Tipos de ") + outras.nome,
        {.colunas = 4, .naoCadastrado = outras.tipoNaoCadastrado()}};
    TLegenda legenda{this, {{.texto = "Cancelada", .letra = vermelho}}};

    explicit TFrmConsOutras(const Outras& quais)
        : TFrmConsDocumento("D.DATA_OUTRA", "Você está logado na empresa %1\nEste Lançamento pertence à empresa %2"), outras(quais) {
        aceitaClassificacao(EdtCodTipo, outras.sentido, outras.tipoNaoCadastrado());
        ComboCons.aoMudar([this] {
            for (Campo* campo : std::initializer_list<Campo*>{EdtCodTipo.caixa.get(), &EdtCodTipo, &Periodo.inicio, &Periodo.fim})
                campo->limpa();
        });
    }

    void abre(const Linha& valores) override {
        TFrmConsDocumento::abre(valores);
        ComboCons.escolhe(PorData);
        Periodo.inicio.focaliza();
    }

    void acerta() override {
        Periodo.libera(ComboCons.indice() != PorCodigo);
        EdtCodTipo.libera(ComboCons.indice() != PorCodigo);
    }

    QColor cor(const Linha& documento) const override { return documento["CANCELADA"] == 1 ? vermelho : tinta; }

    void escolhe(const Linha& documento) override {
        if (outras.saidas()) exigeDaEmpresa(documento);
        exige(!temNota(documento), outras.comNota);
        TFrmConsDocumento::escolhe(documento);
    }
};

struct TFrmConsOutrasEntradas : TFrmConsOutras {
    TFrmConsOutrasEntradas() : TFrmConsOutras(outrasEntradas) {}
};

struct TFrmConsOutrasSaidas : TFrmConsOutras {
    TFrmConsOutrasSaidas() : TFrmConsOutras(outrasSaidas) {}
};

Consulta consultaDe(const Outras& outras, const QString& titulo, const QString& cadastro) {
    const Outras::Parceiro& parceiro = outras.parceiro;
    const QString papel = QString(parceiro.rotulo).toUpper(), ordem = "D.DATA_OUTRA, D.COD_OUTRA";
    return {titulo, outras.tabela, "D.COD_OUTRA", QString("P.") + parceiro.nome,
        {.cadastro = cadastro,
            .colunas = {{"COD.", "COD_OUTRA"}, {"NOTA FISCAL", "NUMERO_NOTA_FISCAL"}, {"DATA", "DATA_OUTRA"}, {papel, parceiro.nome},
                {outras.tipo().toUpper(), "NOME_ES"}, {"TOTAL", "TOTAL_OUTRA"}, {"EMP", "COD_EMP"}},
            .sql = QString("SELECT D.*, P.%1, T.NOME_ES FROM %2 D JOIN %3 P ON P.%4 = D.%4 JOIN TIPO_ES T ON T.COD_ES = D.COD_ES")
                       .arg(parceiro.nome, outras.tabela, parceiro.tabela, parceiro.codigo),
            .modos = {{.nome = "CÓDIGO", .condicao = "D.COD_OUTRA = :T", .falta = "Digite o Código", .rotulo = "Código"},
                {papel, QString("D.%1 = :T").arg(parceiro.codigo), ordem, parceiro.consulta, outras.faltaParceiro(), parceiro.rotulo},
                porPeriodo("DATA", ordem)},
            .ocultas = {"CANCELADA"}}};
}

Tela telas[] = {Tela::de<TFrmConsOutrasEntradas>(consultaDe(outrasEntradas, "Consulta Outras Entradas", "TFrmOutrasEntradas")),
    Tela::de<TFrmConsOutrasSaidas>(consultaDe(outrasSaidas, "Consulta de Outras Saídas", "TFrmOutrasSaidas"))};

}  // namespace
