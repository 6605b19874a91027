#include "itens_da_nfce.h"

#include "platform/base/digitos.h"
#include "platform/base/texto.h"
#include "platform/devices/total_item.h"
#include "utilidades_fiscais.h"

namespace pos {

namespace {

// One line of the sale, or several of the same product and price, in cents.
struct Cobrado {
    const ItemDaNFCe* item;
    Currency quantidade, bruto, desconto, acrescimo;
};

// Each line was rounded by itself, and the authority allows a total to be one cent away from quantity times price.
bool cabemJuntos(const Cobrado& um, const Cobrado& outro) {
    if (um.item->COD_PRO != outro.item->COD_PRO || um.item->VALOR != outro.item->VALOR) return false;
    return ((um.quantidade + outro.quantidade) * um.item->VALOR - um.bruto - outro.bruto).abs() <= Decimal(1, 2);
}

std::vector<Cobrado> cobrados(const DadosDaNFCe& dados) {
    std::vector<Cobrado> linhas;
    for (const ItemDaNFCe& item : dados.itens) {
        const Currency desconto = item.DESCONTO.arredonda(2);
        Cobrado linha{&item, item.QUANT, totalItem(item.QUANT, item.VALOR, dados.truncar), std::max<Currency>(desconto, 0),
            std::max<Currency>(-desconto, 0)};
        const auto junta = [&](const Cobrado& anterior) { return cabemJuntos(anterior, linha); };
        if (const auto igual = dados.agrupaItens ? std::ranges::find_if(linhas, junta) : linhas.end(); igual != linhas.end()) {
            linha.quantidade += igual->quantidade;
            linha.bruto += igual->bruto;
            linha.desconto += igual->desconto;
            linha.acrescimo += igual->acrescimo;
            linhas.erase(igual);
        }
        linhas.push_back(linha);
    }
    return linhas;
}

// Equal shares, the last item taking the odd cents. What an item is too cheap to bear passes to the next, then to the first again;
// what no item can bear comes off the surcharges and the fee.
void rateia(Currency desconto, std::vector<Cobrado>& linhas) {
    const Currency parte = (desconto / linhas.size()).arredonda(2);
    Currency resta = desconto, devido;
    const auto abate = [&](Cobrado& linha, Currency pedido) {
        const Currency abatido = std::max<Currency>(std::min({pedido, resta, linha.bruto - linha.desconto}), 0);
        linha.desconto += abatido;
        resta -= abatido;
        return abatido;
    };
    for (Cobrado& linha : linhas) {
        devido += parte;
        devido -= abate(linha, &linha == &linhas.back() ? resta : devido);
    }
    for (Cobrado& linha : linhas) abate(linha, resta);
    for (Cobrado& linha : linhas) {
        const Currency abatido = std::min(resta, linha.acrescimo);
        linha.acrescimo -= abatido;
        resta -= abatido;
    }
}

TProd produto(const Cobrado& linha, const QString& uf) {
    const ItemDaNFCe& item = *linha.item;
    const QString barras = item.CODIGO_BARRA_PRO.trimmed();
    TProd prod;
    prod.cProd = QString::number(item.COD_PRO);
    prod.cEAN = prod.cEANTrib = barras == soDigitos(barras) && gtinValido(barras) ? barras : CompletaEAN13(prod.cProd);
    prod.xProd = item.DESC_CUPOM;
    prod.NCM = item.COD_NCM.trimmed().isEmpty() ? "99999999" : soDigitos(item.COD_NCM);
    prod.CEST = item.CEST.trimmed();
    prod.CFOP = item.CFOP;
    prod.uCom = prod.uTrib = item.UNIDADE.trimmed();
    prod.qCom = prod.qTrib = linha.quantidade;
    prod.vUnCom = prod.vUnTrib = item.VALOR;
    prod.vProd = linha.bruto;
    prod.vDesc = linha.desconto;
    prod.vOutro = linha.acrescimo;
    if (const QString anp = soDigitos(item.ANP); !anp.isEmpty()) {
        prod.comb.cProdANP = anp.toInt();
        prod.comb.descANP = prod.xProd;
        prod.comb.UFcons = uf;
    }
    return prod;
}

TICMS icmsDoRegimeNormal(const ItemDaNFCe& item, Currency vProd) {
    TICMS icms;
    icms.orig = exigeCodigo<TOrigemMercadoria>(u"0");
    icms.CST = exigeCodigo<TCSTIcms>(item.CST.mid(1, 2));
    if (icms.CST == cst00 || icms.CST == cst20 || icms.CST == cst60) icms.modBC = dbiValorOperacao;
    if (icms.CST != cst00 && icms.CST != cst20) return icms;
    if (icms.CST == cst20) icms.pRedBC = item.REDUCAO;
    icms.vBC = (vProd - vProd * icms.pRedBC / 100).arredonda(2);
    icms.pICMS = item.ALIQUOTA;
    icms.vICMS = (icms.vBC * icms.pICMS / 100).arredonda(2);
    return icms;
}

TImposto impostos(const ItemDaNFCe& item, Currency vProd, TnfCRT regime, bool reforma) {
    TImposto imposto;
    imposto.vTotTrib = (item.ALIQ_IBPT * vProd / 100).arredonda(2);
    if (regime != crtSimplesNacional) {
        imposto.ICMS = icmsDoRegimeNormal(item, vProd);
        return imposto;
    }
    imposto.ICMS.CSOSN = exigeCodigo<TCSOSNIcms>(item.CSOSN.trimmed());
    imposto.ICMS.orig = exigeCodigo<TOrigemMercadoria>(item.ORIG);
    if (reforma) {
        imposto.IBSCBS.CST = cst410;
        imposto.IBSCBS.cClassTrib = "410999";
    }
    return imposto;
}

}  // namespace

std::vector<TDetCollectionItem> itensDaNFCe(const DadosDaNFCe& dados, const TEmit& emitente) {
    std::vector<Cobrado> linhas = cobrados(dados);
    if (linhas.empty()) throw Erro("A venda não tem itens para a NFC-e.");
    if (dados.taxaDeEntrega > 0) linhas.front().acrescimo += dados.taxaDeEntrega;
    if (dados.desconto > 0) rateia(dados.desconto, linhas);

    std::vector<TDetCollectionItem> itens;
    for (const Cobrado& linha : linhas) {
        TDetCollectionItem& det = itens.emplace_back();
        det.Prod = produto(linha, emitente.EnderEmit.UF);
        det.Prod.nItem = int(itens.size());
        try {
            det.Imposto = impostos(*linha.item, linha.bruto, emitente.CRT, dados.reformaTributaria);
        } catch (const EFiscException& erro) {
            throw Erro(QString("%1\nCorrija o cadastro do produto %2 - %3.").arg(erro.texto(), det.Prod.cProd, det.Prod.xProd));
        }
    }
    return itens;
}

}  // namespace pos
