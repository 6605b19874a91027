/*
 * Turns invoice values into the texts that the printouts share, following the options of the
 * report object. One group serves the item rows: code, description, quantities, prices and tax
 * code. The other builds pieces of the additional data, which keep the configured break mark in
 * the text; comQuebras is what changes that mark into real line breaks.
 */
#include "dados_do_danfe.h"
#include "fiscal/nfe-model/access_key.h"

using namespace danfe;

namespace {

QString listaDe(const QStringList& textos, const QString& quebra) {
    // The last text gets a break as well, so another piece can follow on a new line: A and B with
    // ";" give "A;B; ". An empty list gives nothing, not a lone break.
    return textos.isEmpty() ? QString() : textos.join(quebra) + quebra + " ";
}

QString observacoes(const std::vector<TobsItem>& todas, const QString& quebra) {
    QStringList textos;
    for (const TobsItem& obs : todas) textos << obs.xCampo + ": " + obs.xTexto;
    return listaDe(textos, quebra);
}

QString trocaQuebras(QString texto, const QString& quebra, const QString& por) {
    // Replacing an empty mark would insert the new text between all characters, so without a mark
    // the text stays as it is.
    return quebra.isEmpty() ? texto : texto.replace(quebra, por, Qt::CaseInsensitive);
}

// With two decimals 0,335 kg would read 0,34, and the line would not add up.
QString comMilesimos(const Decimal& valor, int casas) {
    // Only the two-decimal setting gives way, and only if the third decimal counts: 0.335 shows
    // three, while 1.5 and 0.3001 keep two.
    return comCasas(valor, casas == 2 && valor.arredonda(3) != valor.arredonda(2) ? 3 : casas);
}

}  // namespace

const TDetCollectionItem& TFiscDFeDANFeReport::itemDe(const TNFe& nota, int item) {
    // Static because a reference to it is returned. An index out of range thus reads as an item
    // with default fields, and callers need no check.
    static const TDetCollectionItem nenhum;
    return item >= 0 && item < std::ssize(nota.Det) ? nota.Det[size_t(item)] : nenhum;
}

QString TFiscDFeDANFeReport::comQuebras(QString texto) const { return trocaQuebras(std::move(texto), CaractereQuebraDeLinha(), "\r\n"); }
QString TFiscDFeDANFeReport::FormatarQuantidade(const Decimal& quantidade) const { return comMilesimos(quantidade, CasasDecimais.qCom); }
QString TFiscDFeDANFeReport::FormatarValorUnitario(const Decimal& valor) const { return comMilesimos(valor, CasasDecimais.vUnCom); }

QString TFiscDFeDANFeReport::numeroDaNota(const TNFe& nota) const {
    const QString numero = QString::number(nota.Ide.nNF);
    return FormatarNumeroDocumento ? FormatarNumeroDocumentoFiscal(numero) : numero;
}

QString TFiscDFeDANFeReport::ManterCodigo(const QString& cEAN, const QString& cProd) const {
    const QString ean = cEAN.trimmed();
    // "SEM GTIN" is what the invoice carries for a product without a bar code, so it counts as no
    // EAN.
    return ImprimeCodigoEan && !ean.isEmpty() && ean != "SEM GTIN" ? ean : cProd.trimmed();
}

QString TFiscDFeDANFeReport::ManterNomeImpresso(const QString& xNome, const QString& xFant) const {
    // A trade name of blanks only counts as missing.
    return ImprimeNomeFantasia && !xFant.trimmed().isEmpty() ? xFant : xNome;
}

QString TFiscDFeDANFeReport::ManterQuantidades(const Decimal& qTrib, const Decimal& qCom) const {
    // The commercial value prints first although it is the second parameter; ManterUnidades takes
    // its two the other way round. The printed order must be the same in all three, as their lines
    // stand side by side.
    return FormatarQuantidade(qCom) + (qTrib > 0 ? "\r\n" + FormatarQuantidade(qTrib) : QString());
}

QString TFiscDFeDANFeReport::ManterUnidades(const QString& uCom, const QString& uTrib) const {
    return uCom.trimmed() + seHouver("\r\n", uTrib);
}

QString TFiscDFeDANFeReport::ManterValoresUnitarios(const Decimal& vUnTrib, const Decimal& vUnCom) const {
    return FormatarValorUnitario(vUnCom) + (vUnTrib > 0 ? "\r\n" + FormatarValorUnitario(vUnTrib) : QString());
}

QString TFiscDFeDANFeReport::ManterCst(TnfCRT CRT, TCSOSNIcms CSOSN, TCSTIcms CST) const {
    // Single-phase taxation of fuels: with these codes the CST prints even for a company under the
    // Simples regime, which otherwise shows its CSOSN.
    static const QStringList monofasicos = {"02", "15", "53", "61"};
    const bool doSimples = CRT == crtSimplesNacional || CRT == crtMEI;
    return !doSimples || monofasicos.contains(codigo(CST)) ? codigo(CST) : codigo(CSOSN);
}

QString TFiscDFeDANFeReport::ManterinfAdProd(const TNFe& nota, int item) const {
    const QString texto = itemDe(nota, item).infAdProd.trimmed();
    if (ExibeInforAdicProduto != infDescricao || texto.isEmpty()) return {};
    // The separator also comes first, to part the text from the product name that ManterXProd puts
    // before it.
    return SeparadorDetalhamentos() + trocaQuebras(texto, CaractereQuebraDeLinha(), SeparadorDetalhamentos());
}

QString TFiscDFeDANFeReport::ManterXPedNItemPed(const TNFe& nota, int item) const {
    const TProd& produto = itemDe(nota, item).Prod;
    // Either of the two is enough; the missing one then prints blank after its label.
    if (!ImprimeXPedNItemPed || (produto.xPed.isEmpty() && produto.nItemPed.isEmpty())) return {};
    return SeparadorDetalhamentos() + "N.Pedido = " + produto.xPed + "  N.Item = " + produto.nItemPed;
}

QString TFiscDFeDANFeReport::ManterXProd(const TNFe& nota, int item) const {
    return itemDe(nota, item).Prod.xProd + ManterinfAdProd(nota, item) + ManterXPedNItemPed(nota, item);
}

QString TFiscDFeDANFeReport::ManterInfAdFisco(const TNFe& nota) const {
    const TInfAdic& dados = nota.InfAdic;
    // Line ends at the close would leave empty lines before the next piece, so they are cut first.
    QString texto = dados.infAdFisco;
    while (texto.endsWith(u'\n') || texto.endsWith(u'\r')) texto.chop(1);
    const bool haMais = !dados.infCpl.isEmpty() || !dados.obsFisco.empty() || !dados.obsCont.empty() || !dados.procRef.empty();
    // The mark is added only when something follows, and not twice if the text already ends with
    // it.
    return haMais && !texto.isEmpty() && !texto.endsWith(CaractereQuebraDeLinha()) ? texto + CaractereQuebraDeLinha() : texto;
}

QString TFiscDFeDANFeReport::ManterObsFisco(const TNFe& nota) const { return observacoes(nota.InfAdic.obsFisco, CaractereQuebraDeLinha()); }

QString TFiscDFeDANFeReport::ManterInfContr(const TNFe& nota) const {
    return ImprimeInfContr ? observacoes(nota.InfAdic.obsCont, CaractereQuebraDeLinha()) : QString();
}

QString TFiscDFeDANFeReport::ManterProcreferenciado(const TNFe& nota) const {
    QStringList textos;
    for (const auto& processo : nota.InfAdic.procRef)
        textos << "PROCESSO OU ATO CONCESSÓRIO Nº: " + processo.nProc + " - ORIGEM: " + descricao(processo.indProc);
    return listaDe(textos, CaractereQuebraDeLinha());
}
