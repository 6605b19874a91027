#include "backoffice/sales/printing/recibo.h"
#include "backoffice/sales/printing/venda_gravada.h"
#include "listas.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "recibos.h"

using namespace receber;

namespace {

constexpr char mascara[] = "#,##0.00";
constexpr int largura = 53;

void poeCabecalho(vendas::Recibo& recibo, const Linha& venda, bool comEmpresa) {
    if (comEmpresa) {
        const Linha empresa = vendas::empresaDoImpresso(sessao().iEmp);
        recibo.centro(empresa["RAZAO_EMP"].texto());
        recibo.centro(empresa["TEL_EMP"].texto());
        recibo.pula();
    }
    recibo.escreve(QString(largura, '='));
    recibo.escreve(dataPorExtenso(venda["DATA_VEN"].data()));
    recibo.poe(recibo.linha, 1, "Orcamento....: " + venda["COD_VEN"].texto());
    recibo.poe(recibo.linha++, 40, "Caixa: " + venda["COD_CAI"].texto());
    recibo.poe(recibo.linha++, 40, formataHora(venda["DATA_HORA_VEN"].hora()));
    recibo.escreve(QString(largura, '='));
    recibo.escreve("Cod.       Descricao         Quant.   Unit.    Total ");
    recibo.escreve(QString(largura, '-'));
}

void poeQuantia(vendas::Recibo& recibo, int coluna, const QString& rotulo, const Valor& quantia) {
    recibo.poe(recibo.linha, coluna, rotulo);
    recibo.poeValor(recibo.linha++, 46, mascara, quantia);
}

void poeItem(vendas::Recibo& recibo, const Linha& item) {
    recibo.poe(recibo.linha, 1, item["COD_PRO"].texto());
    recibo.poeValor(recibo.linha, 27, mascara, item["QUANT"]);
    recibo.poeValor(recibo.linha, 36, mascara, item["VALOR"]);
    poeQuantia(recibo, 7, item["NOME_PRO"].texto().trimmed().left(20), item["TOTAL"]);
    if (item["DESCONTO"].moeda() > 0) poeQuantia(recibo, 7, "Desconto", -item["DESCONTO"].moeda());
    if (item["CANCELADO"].sim()) poeQuantia(recibo, 7, "Cancelado Item " + item["ORDEM"].texto(), item["CALC_TOTAL"]);
}

void poeTotais(vendas::Recibo& recibo, Currency dosItens, Currency desconto) {
    recibo.escreve(QString(largura, '-'));
    if (desconto > 0) {
        poeQuantia(recibo, 31, "SubTotal..:", dosItens);
        poeQuantia(recibo, 31, "Desconto..:", desconto);
    }
    poeQuantia(recibo, 31, "Total.....:", dosItens - desconto);
}

void imprimeComprovante(const Tabela& itens) {
    const Linha parametros = parametrosDaEmpresa(), venda = vendas::vendaGravada(itens[0]["COD_VEN"].inteiro());
    vendas::Recibo recibo("Comprovante", 55);
    recibo.linhasPorPagina = 1;
    poeCabecalho(recibo, venda, parametros["IMP_CABECALHO"].sim());
    for (const Linha& item : itens) poeItem(recibo, item);
    poeTotais(recibo, vendas::mercadoriasDaVenda(venda, itens), std::max(venda["DESCONTO_VEN"].moeda(), Currency()));
    recibo.pula(parametros["LINHAS_FINAL"].inteiro());
    recibo.escreve(" ");
    recibo.imprime({.visualiza = LeIni(iniDaEstacao, "configuracaolocal", "visualizarrelatorios").toInt() == 1});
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

    void abre(const Linha& valores) override { DBGrid.carrega(vendas::itensDaVenda(valores.ou("COD_VEN").inteiro())); }
    void acerta() override { BtnComprovante.libera(!DBGrid.linhas().vazia()); }

    void imprime() {
        if (pergunta("Confirma a Impressão do Comprovante?", "Impressão de Comprovante de Venda")) imprimeComprovante(DBGrid.linhas());
    }
};

static Tela tela = Tela::de<TFrmContasRecItens>().exemplo([] { return Linha{{"COD_VEN", 3}}; });
