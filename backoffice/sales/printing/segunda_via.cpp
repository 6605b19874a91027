#include "segunda_via.h"

#include "core/session/sessao.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/controls/mensagem.h"
#include "venda_gravada.h"

namespace vendas {
namespace {

constexpr int colunaDoRotulo = 31, colunaDoValor = 46;
const QString mascara = "#,##0.00", traco(53, u'-');

void poeComValor(Recibo& recibo, int coluna, const QString& texto, Currency valor) {
    recibo.poe(recibo.linha, coluna, texto.trimmed().left(colunaDoValor - coluna));
    recibo.poeValor(recibo.linha++, colunaDoValor, mascara, valor);
}

void poeCabecalho(Recibo& recibo, const Linha& venda) {
    const Linha empresa = empresaDoImpresso(venda["COD_EMP"].inteiro());
    const auto de = [&](const char* coluna) { return empresa[coluna].texto().trimmed(); };
    const auto numero = [&](const char* coluna, int digitos) { return comZeros(venda[coluna].inteiro(), digitos); };
    recibo.centro(de("RAZAO_EMP"));
    recibo.centro(de("END_EMP") + ", " + de("BAI_EMP"));
    recibo.centro(de("CID_EMP") + '-' + de("EST_EMP") + " CEP:" + de("CEP_EMP"));
    recibo.escreve("CNPJ: " + de("CNPJ_EMP"));
    recibo.escreve("IE: " + de("INSC_EMP"));
    recibo.escreve(traco);
    recibo.escreve(venda["DATA_VEN"].texto() + "  " + formataHora(venda["DATA_HORA_VEN"].hora()) + "  CCF:" + numero("R04_CCF", 6) +
                   "  COO:" + numero("CUPOM_FISCAL_VEN", 6) + "  ECF:" + numero("COD_CAI", 3));
    recibo.pula();
    recibo.centro("2ª VIA - CUPOM FISCAL");
    recibo.escreve(traco);
    recibo.escreve("Item Codigo         Desc.   Quant.    Unit.     Total");
    recibo.escreve(traco);
}

void poeItem(Recibo& recibo, const Linha& item, ValorDoItem valor) {
    const bool bruto = valor == ValorDoItem::Bruto;
    const Currency desconto = item["DESCONTO"].moeda(), liquido = item["CALC_TOTAL"].moeda();
    recibo.poe(recibo.linha, 1, comZeros(item["ORDEM"].inteiro(), 3));
    recibo.poe(recibo.linha, 6, enchePelaEsquerda(item["CODIGO_BARRA_PRO"].texto().trimmed(), 14, u'0'));
    recibo.poe(recibo.linha++, 21, item["NOME_PRO"].texto().trimmed().left(30));
    recibo.poeValor(recibo.linha, 27, mascara, item["QUANT"]);
    recibo.poeValor(recibo.linha, 36, mascara, item["VALOR"]);
    recibo.poeValor(recibo.linha++, colunaDoValor, mascara, bruto ? liquido + desconto : liquido);
    if (desconto > 0 && bruto) poeComValor(recibo, 21, "Desconto", -desconto);
    if (item["CANCELADO"].sim()) poeComValor(recibo, 16, "Cancelado Item " + item["ORDEM"].texto(), liquido);
    if (desconto > 0 && !bruto) poeComValor(recibo, 19, "Desconto", desconto);
}

void poeTotais(Recibo& recibo, Currency dosItens, Currency desconto) {
    recibo.escreve(traco);
    if (desconto <= 0) return poeComValor(recibo, colunaDoRotulo, "TOTAL", dosItens);
    poeComValor(recibo, colunaDoRotulo, "SUBTOTAL", dosItens);
    poeComValor(recibo, colunaDoRotulo, "DESCONTO", desconto);
    poeComValor(recibo, colunaDoRotulo, "TOTAL", dosItens - desconto);
}

}  // namespace

Recibo segundaVia(int venda, ValorDoItem valor) {
    const Linha gravada = vendaGravada(venda);
    const Tabela itens = itensDaVenda(venda);
    Tabela pagamentos = pagamentosDaVenda(venda);
    pagamentos.ordena({"DESCRICAO"});

    Recibo recibo("Segunda Via do Cupom", 55);
    poeCabecalho(recibo, gravada);
    for (const Linha& item : itens) poeItem(recibo, item, valor);
    poeTotais(recibo, mercadoriasDaVenda(gravada, itens), gravada["DESCONTO_VEN"].moeda());
    for (const Linha& pagamento : pagamentos)
        if (const Currency pago = pagamento["VALOR"].moeda(); pago > 0 && !gravada["ABERTA"].sim())
            poeComValor(recibo, colunaDoRotulo, pagamento["DESCRICAO"].texto(), pago);
    recibo.pula(std::max(parametrosDaEmpresa()["LINHAS_FINAL"].inteiro(), 0));
    recibo.escreve(" ");
    recibo.encerra();
    return recibo;
}

void imprimeSegundaVia(int venda, ValorDoItem valor) {
    if (pergunta("Confirma a Impressão da Segunda Via?", "Impressão de Comprovante de Venda")) imprimeNaMatricial(segundaVia(venda, valor));
}

void imprimeNaMatricial(Recibo recibo) {
    bool configurado = false;
    const int modo = LeIni(iniDaEstacao, "ConfiguracaoLocal", "visualizarrelatorios").toInt(&configurado);
    const bool visualiza = !configurado || modo == 1;
    if (!visualiza) recibo.linhasPorPagina = 1;
    recibo.imprime({.visualiza = visualiza});
}

}  // namespace vendas
