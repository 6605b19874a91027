/*
 * Prints the counter's receipts and order tickets by filling report templates with the records and
 * tables of dados_do_comprovante. Free receipts are collected line by line between Abre_Simula and
 * Fecha_Simula, in state kept by the one global DMRelatorios, so two cannot be built at once. The
 * other methods load what they need by code and print straight away. They all go through the local
 * imprime, which applies the margin and printer settings.
 */
#include "dm_relatorios.h"

#include "dados_do_comprovante.h"
#include "platform/controls/mensagem.h"
#include "platform/report/impresso.h"
#include "pos/core/dm_pdv.h"

namespace pos {

TDMRelatorios DMRelatorios;

namespace {

Relatorio abreModelo(const QString& nome) {
    Relatorio modelo("Report\\" + nome);
    modelo.registro("EMPRESA", leLinha("SELECT * FROM EMPRESA WHERE COD_EMP = :CODEMP"));
    return modelo;
}

// The settings are read anew, so that printer and margin can be tried out without leaving the sale screen.
void imprime(Relatorio& impresso) {
    Terminal atual;
    atual.leArquivos();
    impresso.margemEsquerda(atual.FRXMargem).imprime(atual.impressao);
}

// A weighed item cannot be handed out in pieces: it is one unit.
qint64 unidades(const Linha& item) {
    const Currency quantidade = item["QUANT"].moeda();
    return quantidade == quantidade.inteiro() ? quantidade.inteiro() : 1;
}

Linha linhaDaFicha(const Linha& item, Currency quantidade, int numero) {
    return {{"PROD_DESCRICAO", item["PROD_DESCRICAO"]}, {"QUANT", quantidade}, {"ITEM", numero}};
}

}  // namespace

// Comes before the lines: it drops those left from an unfinished receipt, and the width it sets is
// applied as each line is added.
void TDMRelatorios::Abre_Simula(int largura) {
    linhas_ = {};
    largura_ = largura;
}

void TDMRelatorios::Imprime_Linha(const QString& linha) { linhas_.acrescenta({{"LINHA", linha.left(largura_)}, {"NEGRITO", false}}); }

void TDMRelatorios::Imprime_Negrito(const QString& linha) { linhas_.acrescenta({{"LINHA", linha.left(largura_)}, {"NEGRITO", true}}); }

void TDMRelatorios::Imprime_Strings(const QStringList& linhas) {
    for (const QString& linha : linhas) Imprime_Linha(linha);
}

void TDMRelatorios::Fecha_Simula() {
    // The lines are taken out before printing, so a second Fecha_Simula, or one after a failed
    // print, does not print them again.
    const Tabela linhas = std::exchange(linhas_, {});
    if (!linhas.vazia()) imprime(abreModelo("PDV_Simula.fr3").dados("SIMULA_IMP", linhas).variavel("largura", largura_));
}

void TDMRelatorios::ImprimirCupom(int CodVenda, int nTag) {
    const Linha venda = vendaParaImprimir(CodVenda);
    // A missing sale is an error here, while ImprimirSemConsumo just returns for a missing
    // account.
    if (venda.vazia()) throw Erro(QString("Venda %1 não encontrada.").arg(CodVenda));
    const bool modelo1 = parametrosDaEmpresa()["TIPO_COMPROVANTE"].inteiro() == 1;
    imprime(abreModelo(modelo1 ? "PDV_VendaMod1.fr3" : "PDV_Venda.fr3")
                .registro("VENDAS", venda)
                .dados("ITENS", itensParaImprimir(CodVenda))
                .dados("FORMAS", formasParaImprimir(CodVenda)));
    if (nTag == 0) ImprimeFicha(CodVenda);
}

void TDMRelatorios::ImprimeFicha(int CodVenda) {
    if (!DM.terminal.bImprimeFicha) return;
    const Tabela itens = itensParaImprimir(CodVenda).filtra([](const Linha& item) { return !item["CANCELADO"].sim(); });
    if (itens.vazia()) return;
    Relatorio ficha = abreModelo("FichaPedido.fr3");
    ficha.registro("VENDAS", vendaParaImprimir(CodVenda)).dados("ITENS", itens);
    ficha.variavel("CV", parametrosDaEmpresa()["CODIGO_FICHA"].texto().trimmed());

    // A single unit leaves nothing to separate, so the question is skipped. One weighed item of
    // 0.355 counts as a single unit too.
    const bool umaUnidade = itens.tamanho() == 1 && unidades(itens[0]) == 1;
    if (umaUnidade || !pergunta("Imprimir FICHAS Separadamente?", "Imprimir Fichas")) {
        Tabela todos;
        // On the joint ticket each line keeps its full quantity and the number is 1.
        for (const Linha& item : itens) todos.acrescenta(linhaDaFicha(item, item["QUANT"].moeda(), 1));
        return imprime(ficha.dados("FICHA", todos));
    }
    // The number runs on across the items: 3 pieces of one and 0.355 of another give tickets 1 to
    // 4. The quantity on each is 3 / 3 = 1 for the pieces and 0.355 / 1 for the weighed item. A
    // quantity of zero never enters the inner loop, so nothing is divided by zero.
    int numero = 0;
    for (const Linha& item : itens)
        for (qint64 vez = 0; vez < unidades(item); ++vez)
            imprime(ficha.dados("FICHA", Tabela{linhaDaFicha(item, item["QUANT"].moeda() / unidades(item), ++numero)}));
}

void TDMRelatorios::ImprimirSemConsumo(int Conta) {
    const Linha conta = contaParaImprimir(Conta);
    if (conta.vazia()) return;
    imprime(abreModelo("PDV_SemConsumo.fr3").registro("CONTA", conta).dados("ITENSCONTA", itensDaContaParaImprimir(Conta)));
}

}  // namespace pos
