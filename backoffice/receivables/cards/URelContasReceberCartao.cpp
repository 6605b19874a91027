#include "cartoes_a_receber.h"
#include "core/reports/relatorio.h"

struct TFrmRelContasReceberCartao : TFrmRelatorio {
    Janela janela{this, "Relatório Contas a Receber [Cartão]"};
    receber::TAdministradora EdtCodAdm{this, "Digite o código da administradora"};
    receber::TBandeiraDaAdministradora ComboBandeira{this, EdtCodAdm};
    TPeriodo Periodo{this, "Período", "", {.novaLinha = true}};
    TEmpresas CheckEmp{this, "C.COD_EMP"};
    TFiltro RdgData{this, "Data",
        {{"Vencimento", "C.VENCIMENTO BETWEEN :DATAINI AND :DATAFIN AND C.DATA_PAGAMENTO IS NULL"},
            {"Contábil", "C.EMISSAO <= :DATAFIN AND (C.DATA_PAGAMENTO IS NULL OR C.DATA_PAGAMENTO > :DATAFIN)"}},
        {.colunas = 2, .novaLinha = true}};
    TOrdem RdgOrdem{this, "Ordem para Impressão",
        {{"Cliente", "CLI.NOME_CLI, C.COD_CLI, C.VENCIMENTO, C.CODIGO"}, {"Vencimento", "C.VENCIMENTO, C.CODIGO"}}, {.colunas = 2}};

    void demonstra() override {
        Periodo.fim = QDate::currentDate().addDays(30);
        acao([this] { EdtCodAdm = 1; });
    }

    ListaImpressa lista() const override {
        const QString relatorio = RdgData.indice() == 0 ? "Relatório" : "Relatório Contábil";
        return {.titulo = relatorio + " de Contas a Receber [Cartão] no Período de: " + Periodo.texto(),
            .sql = receber::sqlDosCartoes,
            .colunas = {{"Cod.", "CODIGO"}, {"Emissão", "EMISSAO"}, {"Vencto.", "VENCIMENTO"}, {"Valor", "VALOR", dinheiro, somada},
                {"Bandeira", "BANDEIRA"}, {"Cliente", "NOME_CLI"}, {"Documento", "DOCUMENTO"}, {"Parc.", "PARCELA"}},
            .total = "TOTAL"};
    }
};

static Tela tela = Tela::de<TFrmRelContasReceberCartao>();
