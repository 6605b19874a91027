#include "core/forms/telas.h"
#include "core/reports/lista_impressa.h"
#include "impressos_do_inventario.h"

using namespace estoque;

// Lists the inventories of all companies.
struct TFrmRelInventario : TForm {
    Janela janela{this, "Relatorio do Inventário"};
    Filtros filtros{this};
    TComboBox ComboCons{&filtros, "Consultar Por", "", {{"Código"}, {"Data"}}, {.colunas = 2}};
    TAlignEdit EdtCodigo{&filtros, "Código"};
    TDateEdit EdtData{&filtros, "Data"};
    TBotao BtnOK{&filtros, "&OK", "", [this] {
                     lista();
                     DBGrid.focaliza();
                 }};
    TDBGrid DBGrid{this, {{"COD.INVENTARIO", "COD_INVENTARIO"}, {"DATA INVENTÁRIO", "DATA_INVENTARIO"}, {"EMPRESA", "RAZAO_EMP"}},
        {.chave = {"COD_INVENTARIO"}}};
    TCheckBox CheckPrecoVenda{this, "Incluir Preco Venda", "", {.colunas = 3}};
    TCheckBox CheckPisCofins{this, "Imprimir Resumo Pis/Cofins", "", {.colunas = 3}};
    TCheckBox CheckSubTotal{this, "Imprimir SubTotal nas Páginas", "", {.colunas = 3}};
    TAlignEdit EdtPagInicial{this, "Página Inicial", "", {.inicial = 1, .tamanho = 6}};
    TBotao BtnImprimir{
        this, "&Imprimir", "", [this] { imprimeRelatorio(impresso(DBGrid.atual()), ListaImpressa::NaTela); }, {.principal = true}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TSair BtnSair{this};

    TFrmRelInventario() {
        ComboCons.aoMudar([this] {
            EdtCodigo.limpa();
            EdtData.limpa();
        });
    }

    void acerta() override {
        EdtCodigo.mostra(ComboCons.indice() == 0);
        EdtData.mostra(ComboCons.indice() == 1);
        for (TBotao* botao : {&BtnImprimir, &BtnExcluir}) botao->libera(DBGrid.indice() >= 0);
    }

    void lista() {
        DBGrid.carrega(
            leTabela("SELECT I.*, E.RAZAO_EMP FROM INVENTARIO_ESTOQUE I LEFT JOIN EMPRESA E ON E.COD_EMP = I.COD_EMP "
                     "WHERE (:CODIGO IS NULL OR I.COD_INVENTARIO = :CODIGO) AND (:DIA IS NULL OR I.DATA_INVENTARIO = :DIA) "
                     "ORDER BY I.DATA_INVENTARIO, I.COD_INVENTARIO",
                {{"CODIGO", EdtCodigo}, {"DIA", EdtData}}));
    }

    Relatorio impresso(const Linha& inventario) {
        if (CheckPisCofins) return resumoDePisCofins(inventario);
        const bool porGrupo = pergunta("Agrupar por Grupo de ICMS?", "Atenção");
        if (CheckPrecoVenda) return inventarioComPrecoDeVenda(inventario, porGrupo);
        return livroDeInventario(inventario, {porGrupo, bool(CheckSubTotal), std::max(EdtPagInicial.codigo(), 1)});
    }

    void exclui() {
        const Linha chave{{"COD_INVENTARIO", DBGrid.atual()["COD_INVENTARIO"]}};
        if (!pergunta("Confirma a exclusão do Inventário?", "Atenção", Resposta::Nao)) return;
        comErro("Erro ao excluir o inventário", [&] { escreve([&](Transacao& t) { t.exclui("INVENTARIO_ESTOQUE", chave); }); });
        lista();
    }

    void demonstra() override { lista(); }
};

static Tela tela = Tela::de<TFrmRelInventario>();
