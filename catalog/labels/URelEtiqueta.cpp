/*
 * Keeps a queue of labels in the table ETIQUETA and prints it in one of five layouts. Adding,
 * deleting and clearing write to the table and then call lista, so the grid shows what the
 * database holds. imprime reloads as well, repeats each row by its quantity through umaPorCopia,
 * and hands the result to the matrix printer code, a stock report or TfrmConfigETQ, according to
 * the layout.
 */
#include "UConfigETQ.h"
#include "core/reports/lista_impressa.h"
#include "etiquetas_matriciais.h"
#include "platform/base/ini.h"
#include "platform/base/tarefas.h"

namespace {

constexpr int maisCopias = 9999;  // beyond it, a barcode was read into the field
constexpr char modeloDoEstoque[] = "Report\\EtiquetaEstoque.fr3";
// Prices are read from PRODUTO each time, while NOOME is the description stored with the queued
// item. The label code finds its columns by these aliases. The joins are inner: an item is listed
// only while its product, unit and stock sector exist.
constexpr char fila[] =
    "SELECT E.COD_ETQ, E.COD_PRO, E.QUANT_ETQ, E.DESCRICAO NOOME, P.VALOR_PRO, P.PROMOCAO_PRO, P.REFERENCIA_PRO REFERENCIA, "
    "P.PRECO_PRAZO_PRO, P.VALOR_ATACADO, P.COR, P.TAMANHO, U.DESCRICAO UNIDADE, S.DESCRICAO SETOR FROM ETIQUETA E "
    "JOIN PRODUTO P ON P.COD_PRO = E.COD_PRO JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA "
    "JOIN SETORES_ESTOQUE S ON S.CODIGO = P.CODIGO_SETOR_ESTOQUE ORDER BY E.COD_ETQ";

// Quantities 3 and 4 give seven rows, in queue order. A quantity of zero or less gives none, which
// is why imprime checks for an empty result even when the grid has rows.
Tabela umaPorCopia(const Tabela& pedidas) {
    Tabela etiquetas(pedidas.colunas());
    for (const Linha& pedida : pedidas)
        for (int copia = 0; copia < pedida["QUANT_ETQ"].inteiro(); ++copia) etiquetas.acrescenta(pedida);
    return etiquetas;
}

// The queue is one for all stations; printing leaves it as it is.
struct TFrmRelEtiqueta : TForm {
    // These follow the numbers of the first three RdgEtq entries. Entries 3 and 4 have no name
    // here: they take the last branch of imprime and must equal EtiquetasDeRoupa::Tipo.
    enum Modelo { UmaPorLinha, CincoPorLinha, Estoque };

    Janela janela{this, "Relatório de Etiqueta", 9};
    // The option values are column names, with which the handler of EdtCodPro picks the text from
    // the product's row.
    TRadioGroup RdgImp{this, "Buscar no Produto", "", {{"Nome Produto", "NOME_PRO"}, {"Desc.Cupom", "DESC_CUPOM"}}, {.colunas = 3}};
    TCodigo EdtCodPro{this, "Cod.Barra", "COD_PRO", "TFrmConsProd", {.colunas = 6}};
    TEdit EdtDescricao{this, "Decrição para Impressão", "DESCRICAO", {.tamanho = 80, .colunas = 6}};
    TAlignEdit EdtQuant{this, "Quant.", "QUANT_ETQ", {.inicial = 1, .tamanho = 14}};
    TBotao BtnOK{this, "&OK", "", [this] { enfileira(); }, {.naFolha = true}};
    TComboBox RdgEtq{this, "Modelos", "MODELO",
        {{"Mat. - 107 x 37 mm - 1 p/linha", 0}, {"Mat. - 27 x 15 mm - 5 etq.", 1}, {"Impressora Normal Etq. ESTOQUE", 2},
            {"Etiquetas Roupas 50mm x 70mm", 3}, {"Etiquetas Roupas 35mm x 60mm", 4}},
        {.inicial = 0, .colunas = 3, .novaLinha = true}};
    TDBGrid DBGrid{this,
        {{"COD.", "COD_PRO"}, {"DESCRIÇÃO", "NOOME"}, {"QUANT.", "QUANT_ETQ"}, {"VALOR", "VALOR_PRO", 0, dinheiro},
            {"PROMOÇÃO", "PROMOCAO_PRO", 0, dinheiro}, {"PRAZO", "PRECO_PRAZO_PRO", 0, dinheiro}},
        {.chave = {"COD_ETQ"}}};
    TBotao BtnImprimir{this, "&Imprimir", "", [this] { imprime(); }, {.principal = true}};
    TBotao BtnExcluir{this, "&Excluir", "", [this] { exclui(); }};
    TBotao BtnLimpar{this, "&Limpar", "", [this] { limpaFila(); }};
    TSair BtnSair{this};

    TFrmRelEtiqueta() {
        EdtCodPro.aoAchar([this](const Linha& produto) {
            // Only a proposal: what stands in the field at OK is what gets queued and printed.
            EdtDescricao =
                leLinha("SELECT NOME_PRO, DESC_CUPOM FROM PRODUTO WHERE COD_PRO = :P", {{"P", produto["COD_PRO"]}})[RdgImp.texto()];
        });
    }

    void abre(const Linha&) override {
        RdgEtq.lembra("RdgEtq");
        RdgImp.lembra("RdgImp");
        lista();
        EdtCodPro.focaliza();
    }

    void acerta() override {
        // With an empty grid there is nothing to print or delete.
        for (TBotao* botao : {&BtnImprimir, &BtnExcluir, &BtnLimpar}) botao->libera(!DBGrid.linhas().vazia());
    }

    void lista() { DBGrid.carrega(leTabela(fila)); }

    void enfileira() {
        exige(!EdtCodPro.vazio(), "Digite o Código do Produto", EdtCodPro);
        exige(!EdtQuant.vazio(), "Digite a Quantidade", EdtQuant);
        // Compared as a long, since the field takes 14 characters and a barcode such as
        // 7891234000019 does not fit in 32 bits.
        exige(EdtQuant.valor().longo() <= maisCopias, QString("A quantidade deve ser de até %1 etiquetas").arg(maisCopias), EdtQuant);
        exige(!EdtDescricao.vazio(), "Digite a Descrição do Produto", EdtDescricao);
        // Price and reference are not stored with the item; the queue's query reads them from the
        // product.
        const Linha pedida{{"COD_PRO", EdtCodPro}, {"QUANT_ETQ", EdtQuant}, {"DESCRICAO", EdtDescricao.texto().trimmed()}};
        comErro("Erro ao Gravar", [&] { escreve([&](Transacao& t) { insereComPrxcod(t, "ETIQUETA", "COD_ETQ", pedida); }); });
        for (Campo* campo : std::initializer_list<Campo*>{&EdtCodPro, &EdtDescricao, &EdtQuant}) campo->limpa();
        lista();
        EdtCodPro.focaliza();
    }

    // With the product too: another station may have cleared the queue, and the key is then drawn again.
    void exclui() {
        // Read before the question, so the row deleted is the one that was current at the click.
        const Linha atual = DBGrid.atual(), chave{{"COD_ETQ", atual["COD_ETQ"]}, {"COD_PRO", atual["COD_PRO"]}};
        if (!pergunta("Confirma a Exclusão do Item?", "Atenção", Resposta::Nao)) return;
        comErro("Erro ao Excluir a Etiqueta", [&] { escreve([&](Transacao& t) { t.exclui("ETIQUETA", chave); }); });
        lista();
    }

    void limpaFila() {
        if (!pergunta("Confirma a Exclusão?", "Atenção", Resposta::Nao)) return;
        // Removes what the other stations queued as well.
        comErro("Erro ao excluir as etiquetas", [] { escreve([](Transacao& t) { t.executa("DELETE FROM ETIQUETA"); }); });
        lista();
    }

    void imprime() {
        lista();  // the prices may have changed while the window was open
        if (!pergunta("Confirma a Impressão?", "Atenção")) return;
        // Taken from the grid that lista has just refilled, so the labels carry the current
        // prices. The rows remain in the table and can be printed again.
        const Tabela etiquetas = umaPorCopia(DBGrid.linhas());
        if (etiquetas.vazia()) return;
        if (RdgEtq.indice() == UmaPorLinha) {
            // The printer's path belongs to the station, not to the company. It is checked before
            // the wait begins, so a missing key ends in a message that tells where to fill it in.
            const QString porta = LeIni(iniDaEstacao, "ConfiguracaoLocal", "CaminhoImpressora").trimmed();
            exige(!porta.isEmpty(),
                QString("Informe a impressora na chave CaminhoImpressora da seção [ConfiguracaoLocal] de ") + iniDaEstacao);
            aguarda([&] { imprimeUmaPorLinha(etiquetas, porta); });
        } else if (RdgEtq.indice() == CincoPorLinha) {
            const QString empresa = leValor("SELECT NOME_EMP_ETIQUETA FROM EMPRESA WHERE COD_EMP = :CODEMP").texto();
            // The arrangement of the text within each label is a company parameter, apart from the
            // layout chosen on the screen.
            cincoPorLinha(etiquetas, parametrosDaEmpresa()["MODELO_ETIQUETA_MATRICIAL"].inteiro(), empresa).imprime();
        } else if (RdgEtq.indice() == Estoque) {
            imprimeRelatorio(Relatorio(modeloDoEstoque).dados("ETIQUETAS", etiquetas), ListaImpressa::NaTela);
        } else {
            TfrmConfigETQ termica;
            // The rows must be set before executa, as the window prints from its own copy. The
            // index, 3 or 4, goes along as TIPO and selects the label size there.
            termica.etiquetas = etiquetas;
            termica.executa({{"TIPO", RdgEtq.indice()}});
        }
    }
};

Tela tela = Tela::de<TFrmRelEtiqueta>();

}  // namespace
