#include "core/forms/andamento.h"
#include "core/forms/ficha.h"
#include "core/reports/lista_impressa.h"
#include "core/session/blocos.h"
#include "etiqueta_de_gondola.h"
#include "platform/devices/porta.h"
#include "selecao_de_produtos.h"

namespace {

const QString programados =
    "SELECT P.COD_PRO, P.NOME_PRO, P.PRECO_PROGRAMADO, P.PRECO_PROGRAMADO_PRAZO, P.COD_SEC, P.DESC_CUPOM, S.NOME_SEC, U.DESCRICAO "
    "FROM PRODUTO P JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA JOIN SECAO S ON S.COD_SEC = P.COD_SEC "
    "WHERE P.PRECO_PROGRAMADO > 0 ";

// Who buys on credit pays no less than the new price, and a promotion above it ends.
constexpr char efetivaProgramados[] =
    "UPDATE PRODUTO SET VALOR_PRO = IIF(PRECO_PROGRAMADO > 0, PRECO_PROGRAMADO, VALOR_PRO), "
    "PRECO_PRAZO_PRO = MAXVALUE(IIF(PRECO_PROGRAMADO_PRAZO > 0, PRECO_PROGRAMADO_PRAZO, PRECO_PRAZO_PRO), COALESCE(PRECO_PROGRAMADO, 0)), "
    "PROMOCAO_PRO = IIF(PROMOCAO_PRO > IIF(PRECO_PROGRAMADO > 0, PRECO_PROGRAMADO, VALOR_PRO), 0, PROMOCAO_PRO), "
    "PRECO_PROGRAMADO = 0, PRECO_PROGRAMADO_PRAZO = 0 WHERE COD_PRO = :COD_PRO";

}  // namespace

struct TFrmPrecosProgramados : TForm {
    Janela janela{this, "Preços Programados", 9};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_PRO"}, {"PRODUTO", "NOME_PRO"}, {"PREÇO OFF", "PRECO_PROGRAMADO"}, {"PRAZO OFF", "PRECO_PROGRAMADO_PRAZO"}},
        {.linhas = 14, .varias = true, .chave = {"COD_PRO"}, .busca = "NOME_PRO"}};
    TBotao BtnTudo{this, "Selecionar &Tudo", "", [this] {
                       DBGrid.vaiPara(0);
                       DBGrid.selectAll();
                   }};
    TBotao BtnAtualizar{this, "&Atualizar Preço", "", [this] { atualiza(); }, {.principal = true}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }};
    TBotao BtnEtiqueta{this, "Eti&queta", "", [this] { imprimeEtiquetas(); }};
    TSair BtnSair{this};

    void abre(const Linha&) override { lista(); }

    void acerta() override {
        for (TBotao* botao : {&BtnTudo, &BtnAtualizar, &BtnExcluir}) botao->libera(!DBGrid.linhas().vazia());
    }

    void lista() { DBGrid.carrega(leTabela(programados + "OR P.PRECO_PROGRAMADO_PRAZO > 0 ORDER BY P.NOME_PRO")); }

    std::vector<Linha> confirmados(const QString& confirmacao) const {
        const auto selecionados = DBGrid.selecionadas();
        exige(!selecionados.empty(), "Nenhum produto Selecionado");
        exige(pergunta(confirmacao, "Atenção"));
        return selecionados;
    }

    void atualiza() {
        const auto produtos = confirmados("Confirma a Atualização?");
        const auto fim = qScopeGuard([this] { anuncia({}); });
        std::vector<Linha> codigos;
        for (const Linha& produto : produtos) codigos.push_back({{"COD_PRO", produto["COD_PRO"]}});
        const MudancaEmMassa efetivacao{"PRODUTO", efetivaProgramados, std::move(codigos)};
        const AndamentoNaTela andamento(*this);
        trabalhaAoFundo([&] { efetivacao.escreve(andamento); });
        lista();
    }

    void exclui() {
        if (!pergunta("Confirma a Exclusão?", "Atenção")) return;
        comErro("Erro ao excluir", [this] {
            alteraProduto(DBGrid.atual()["COD_PRO"], {{"PRECO_PROGRAMADO", 0}, {"PRECO_PROGRAMADO_PRAZO", 0}});
        });
        lista();
    }

    void imprime() {
        const bool porSecao = pergunta("Agrupar por Seção?", "Atenção");
        emLista({.titulo = "Relatório de Produtos Programados",
                    .papel = ListaImpressa::A4,
                    .grupos = {{porSecao ? "COD_SEC" : "", "[COD_SEC] - [NOME_SEC]"}},
                    .colunas = {{"Cód.", "COD_PRO"}, {"Descrição", "NOME_PRO"}, {"OFF Preço", "PRECO_PROGRAMADO", dinheiro},
                        {"OFF Prazo", "PRECO_PROGRAMADO_PRAZO", dinheiro}}},
            leTabela(programados + (porSecao ? "ORDER BY P.COD_SEC, P.NOME_PRO" : "ORDER BY P.NOME_PRO")));
    }

    void imprimeEtiquetas() {
        for (const Linha& produto : confirmados("Confirma a Impressão?")) {
            Porta porta = Porta::deImpressao("LPT1");
            porta.escreve(etiquetaDeGondola(produto["COD_PRO"].inteiro(), produto["DESC_CUPOM"].texto(), produto["DESCRICAO"].texto(),
                produto["PRECO_PROGRAMADO"].moeda()));
            porta.fecha();
        }
    }
};

static Tela tela = Tela::de<TFrmPrecosProgramados>();
