/*
 * Prints labels on dot matrix printers in two ways: one under another, sent straight to a port
 * through TMatrixPrinter, or five side by side in a TextoImpresso that the caller prints.
 */
#include "etiquetas_matriciais.h"

#include "catalog/products/precos_do_produto.h"
#include "platform/base/texto.h"
#include "platform/textprint/matrix_printer.h"

void imprimeUmaPorLinha(const Tabela& etiquetas, const QString& porta) {
    TMatrixPrinter impressora;
    impressora.BeginPrintProcess(porta);
    impressora.InitializePrinter();
    impressora.Normal();
    impressora.BoldOn();
    for (int linha = 0; const Linha& etiqueta : etiquetas) {
        impressora.PutIntoPrinter(linha, 2, etiqueta["COD_PRO"].texto());
        impressora.PutIntoPrinter(linha + 2, 2, "R$ " + etiqueta["VALOR_PRO"].moeda().formata());
        impressora.PutIntoPrinter(linha + 4, 2, etiqueta["NOOME"].texto());
        linha += 9;
    }
    impressora.EndPrintProcess();
}

// The name is cut to 20 characters because labels are 24 columns apart. Models 2 and 3 show the
// price, the promotional one while emPromocao holds.
static void poeEtiqueta(TextoImpresso& tira, int coluna, const Linha& etiqueta, int modelo) {
    const QString codigo = comZeros(etiqueta["COD_PRO"].inteiro(), 5), nome = etiqueta["NOOME"].texto().left(20);
    const QString preco = etiqueta[emPromocao(etiqueta) ? "PROMOCAO_PRO" : "VALOR_PRO"].moeda().formata();
    if (modelo == 1) {
        tira.poe(2, coluna, "Cod.: ");
        tira.poe(2, coluna + 6, codigo, {.negrito = true});
        tira.poe(3, coluna, nome);
    } else if (modelo == 2) {
        tira.poe(2, coluna, "Cod.: " + codigo);
        tira.poe(3, coluna, "R$ " + preco, {.negrito = true, .porPolegada = 17});
    } else {
        tira.poe(2, coluna, nome);
        tira.poe(3, coluna, codigo);
        tira.poe(3, coluna + 11, preco);
    }
}

TextoImpresso cincoPorLinha(const Tabela& etiquetas, int modelo, const QString& empresa) {
    constexpr int porTira = 5, largura = 24;
    TextoImpresso tira("Etiquetas");
    tira.linhasPorPagina = 4;
    tira.colunas = 117;
    tira.caracteresPorPolegada = 20;
    for (int i = 0; i < etiquetas.tamanho(); ++i) {
        // Not before the first label, which would leave a blank page in front.
        if (i > 0 && i % porTira == 0) tira.novaPagina();
        // Other models leave their pages empty, so the last branch of poeEtiqueta means model 3.
        if (modelo < 1 || modelo > 3) continue;
        // Labels start at columns 1, 25, 49, 73 and 97; from 97, a name of 20 still fits in the
        // 117.
        const int coluna = largura * (i % porTira) + 1;
        tira.poe(1, coluna, empresa);
        poeEtiqueta(tira, coluna, etiquetas[i], modelo);
    }
    return tira;
}
