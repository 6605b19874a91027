#include "listas.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/textprint/texto_impresso.h"
#include "recibos.h"

using namespace receber;

namespace {

constexpr char mascara[] = "#,##0.00";
constexpr int largura = 53;

// Each of these gives the next free line.
int poeCabecalho(TextoImpresso& papel, const Linha& venda, bool comEmpresa) {
    int linha = 1;
    if (comEmpresa) {
        const Linha empresa = leLinha("SELECT RAZAO_EMP, TEL_EMP FROM EMPRESA WHERE COD_EMP = :CODEMP");
        papel.centraliza(1, 28, empresa["RAZAO_EMP"].texto());
        papel.centraliza(2, 28, empresa["TEL_EMP"].texto());
        linha = 4;
    }
    papel.poe(linha++, 1, QString(largura, '='));
    papel.poe(linha++, 1, dataPorExtenso(venda["DATA_VEN"].data()));
    papel.poe(linha, 1, "Orcamento....: " + venda["COD_VEN"].texto());
    papel.poe(linha++, 40, "Caixa: " + venda["CAIXA"].texto());
    papel.poe(linha++, 40, formataHora(venda["DATA_HORA_VEN"].hora()));
    papel.poe(linha++, 1, QString(largura, '='));
    papel.poe(linha++, 1, "Cod.       Descricao         Quant.   Unit.    Total ");
    papel.poe(linha++, 1, QString(largura, '-'));
    return linha;
}

int poeQuantia(TextoImpresso& papel, int linha, int coluna, const QString& rotulo, const Valor& quantia) {
    papel.poe(linha, coluna, rotulo);
    papel.poeValor(linha, 46, mascara, quantia);
    return linha + 1;
}

int poeItem(TextoImpresso& papel, int linha, const Linha& item) {
    papel.poe(linha, 1, item["COD_PRO"].texto());
    papel.poeValor(linha, 27, mascara, item["QUANT"]);
    papel.poeValor(linha, 36, mascara, item["VALOR"]);
    linha = poeQuantia(papel, linha, 7, item["NOME_PRO"].texto().trimmed().left(20), item["TOTAL"]);
    if (item["DESCONTO"].moeda() > 0) linha = poeQuantia(papel, linha, 7, "Desconto", -item["DESCONTO"].moeda());
    if (item["CANCELADO"].sim()) linha = poeQuantia(papel, linha, 7, "Cancelado Item " + item["ORDEM"].texto(), item["CALC_TOTAL"]);
    return linha;
}

int poeTotais(TextoImpresso& papel, int linha, const Tabela& itens) {
    const Currency total = itens.filtra([](const Linha& item) { return !item["CANCELADO"].sim(); }).soma("CALC_TOTAL");
    const Currency desconto = std::max(itens[0]["DESCONTO_VEN"].moeda(), Currency());
    papel.poe(linha++, 1, QString(largura, '-'));
    if (desconto > 0) {
        linha = poeQuantia(papel, linha, 31, "SubTotal..:", total);
        linha = poeQuantia(papel, linha, 31, "Desconto..:", desconto);
    }
    return poeQuantia(papel, linha, 31, "Total.....:", total - desconto);
}

void imprimeComprovante(const Tabela& itens) {
    const Linha parametros = parametrosDaEmpresa();
    TextoImpresso papel("Comprovante");
    papel.linhasPorPagina = 1;
    papel.colunas = 55;
    papel.caracteresPorPolegada = 20;
    int linha = poeCabecalho(papel, itens[0], parametros["IMP_CABECALHO"].sim());
    for (const Linha& item : itens) linha = poeItem(papel, linha, item);
    linha = poeTotais(papel, linha, itens);
    papel.poe(linha + parametros["LINHAS_FINAL"].inteiro(), 1, " ");
    papel.imprime({.visualiza = LeIni(iniDaEstacao, "configuracaolocal", "visualizarrelatorios").toInt() == 1});
}

}  // namespace

// Takes COD_VEN.
struct TFrmContasRecItens : TForm {
    Janela janela{this, "Itens da Venda", 9};
    TDBGrid DBGrid{this,
        {{"ORDEM", "ORDEM"}, {"COD.", "COD_PRO"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"},
            {.titulo = "QTD.", .campo = "QUANT", .mascara = quantidade}, {.titulo = "UNITÁRIO", .campo = "VALOR", .mascara = ",#0.000"},
            emDinheiro("DESCONTO", "DESCONTO"), emDinheiro("TOTAL", "CALC_TOTAL")},
        {.linhas = 12}};
    TLegenda legenda{this, {{.texto = "Cancelado", .letra = vermelho}}};
    TBotao BtnComprovante{this, "&Comprovante", "", [this] { imprime(); }, {.principal = true}};
    TSair BtnSair{this};

    TFrmContasRecItens() { DBGrid.corDoTexto = corDoItem; }

    void abre(const Linha& valores) override { DBGrid.carrega(itensDaVenda(valores.ou("COD_VEN"))); }
    void acerta() override { BtnComprovante.libera(!DBGrid.linhas().vazia()); }

    void imprime() {
        if (pergunta("Confirma a Impressão do Comprovante?", "Impressão de Comprovante de Venda")) imprimeComprovante(DBGrid.linhas());
    }
};

static Tela tela = Tela::de<TFrmContasRecItens>().exemplo([] { return Linha{{"COD_VEN", 3}}; });
