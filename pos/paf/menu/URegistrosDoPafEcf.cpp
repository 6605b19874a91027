/*
 * Two windows ask for a period and hand it to GeraMovimento, which writes the registers file. The
 * first works on the session's own register and covers either the whole stock or just the products
 * picked into a grid. The second lists the company's registers that have a printer serial number
 * and writes a file for the chosen one, or one file for each. Both check the period before a file
 * is started. The telas array at the end holds one telaFiscal entry for each window.
 */
#include "blocos_do_paf.h"
#include "platform/base/texto.h"
#include "pos/paf/printer/janela_fiscal.h"

using namespace pos;

struct TfrmRegistrosDoPafEcf : TForm {
    Janela janela{this, "Registros do PAF-ECF", 6};
    PeriodoFiscal Periodo{this, "Data Inicial", "Período"};
    Pagina Total{this, " Estoque Total "};
    // The empty set stands for the whole stock, so no product is filtered out.
    TBotao BtnGeraArquivo{&Total, "&Gerar Arquivo", "", [this] { gera({}); }, {.principal = true, .naFolha = true, .colunas = 2}};
    Pagina Parcial{this, " Estoque Parcial "};
    TDBGrid Produtos{&Parcial, {{" Código ", "COD_BARRA"}, {" Descrição ", "DESCRICAO"}}, {.linhas = 6}};
    TBotao BtnAdicionar{&Parcial, "Adicionar", "", [this] { adiciona(); }, {.naFolha = true}};
    TBotao BtnDeletar{&Parcial, "Deletar", "", [this] { deleta(); }, {.naFolha = true}};
    TBotao BtnGeraParcial{&Parcial, "&Gerar Arquivo", "", [this] { geraParcial(); }, {.principal = true, .naFolha = true, .colunas = 2}};
    TSair BtnSair{this};

    void adiciona() {
        const Linha produto = Tela::executa("TFrmConsProdPDV");
        const Valor& barras = produto["CODIGO_BARRA_PRO"];
        Tabela lista = Produtos.linhas();
        // A search that ends without a barcode, or with one already in the grid, changes nothing,
        // so a product is listed once.
        if (barras.vazio() || (!lista.vazia() && lista.procura({{"COD_BARRA", barras}}) >= 0)) return;
        lista.acrescenta({{"COD_BARRA", barras}, {"DESCRICAO", produto["NOME_PRO"]}, {"COD_PRO", produto["COD_PRO"]}});
        Produtos.carrega(lista);
    }

    void deleta() {
        if (Produtos.indice() < 0) return;
        Tabela lista = Produtos.linhas();
        lista.remove(Produtos.indice());
        Produtos.carrega(lista);
    }

    void geraParcial() {
        QSet<int> codigos;
        for (const Linha& produto : Produtos.linhas()) codigos << produto["COD_PRO"].inteiro();
        // MontaE_Estoque takes an empty set as the whole stock, so an empty grid has to be refused
        // here.
        exige(!codigos.isEmpty(), "Você precisa selecionar ao menos um produto!");
        gera(codigos);
    }

    void gera(const QSet<int>& produtos) {
        Periodo.confere();
        GeraMovimento({.caixa = sessao().iCaixa, .inicio = Periodo.inicio.data(), .fim = Periodo.fim.data(), .produtos = produtos});
    }
};

struct TFrmMovimentoPorECF : TForm {
    Janela janela{this, "Movimento por ECF", 4};
    PeriodoFiscal Periodo{this, "Data Inicial", "Período"};
    TComboBox ComboECF{this, "ECF", "", {{"Todas", 0}}, {.colunas = 4}};
    TBotao BtnOk{this, "&OK", "", [this] { gera(); }, {.principal = true}};
    TSair BtnSair{this};
    Tabela caixas;

    void abre(const Linha&) override {
        caixas =
            leTabela("SELECT COD_CAI, R01_NUMERO_SERIE FROM CAIXA WHERE COD_EMP = :CODEMP AND R01_NUMERO_SERIE <> '' ORDER BY COD_CAI");
        TComboBox::Itens itens{{"Todas", 0}};
        for (const Linha& caixa : caixas)
            itens.push_back(
                {"ECF: " + comZeros(caixa["COD_CAI"].inteiro(), 3) + "    NS: " + caixa["R01_NUMERO_SERIE"].texto(), caixa["COD_CAI"]});
        ComboECF.itens(itens);
    }

    void gera() {
        Periodo.confere();
        exige(!caixas.vazia(), "Nenhum caixa tem o número de série do ECF configurado");
        // Index 0 is the "Todas" entry that abre puts first. It also makes GeraMovimento add the
        // register number to the file name; without it each turn of the loop would write to the
        // same name.
        const bool todas = ComboECF.indice() == 0;
        for (const Linha& caixa : caixas)
            if (todas || caixa["COD_CAI"] == ComboECF.valor())
                GeraMovimento({.caixa = caixa["COD_CAI"].inteiro(), .inicio = Periodo.inicio.data(), .fim = Periodo.fim.data()}, todas);
    }
};

static Tela telas[] = {telaFiscal<TfrmRegistrosDoPafEcf>(), telaFiscal<TFrmMovimentoPorECF>()};
