/*
 * Describes one item of the invoice for reading and writing alike: its number, the goods, the
 * taxes, the returned IPI, the notes and a reference to another document. camposDoItem sets the
 * sequence, and mercadoria divides the goods among helpers, with repeated parts going through
 * x.lista and one function per entry. Writing is not free of side effects, since a missing barcode
 * or a test description is stored in the product itself. Several rules look at the issue date, the
 * environment or the model in x.nfe.Ide, so the header must be filled before the items are
 * visited.
 */
#include "fiscal/nfe-model/nfe_checks.h"
#include "nfe_groups.h"
#include "platform/base/digitos.h"

namespace {

void codigoDeBarras(XmlNFe& x, const char* id, const char* tag, QString& gtin) {
    static const QString semGtin = QStringLiteral("SEM GTIN");
    // The comparison is strict: an invoice issued on the very day named here keeps its empty code,
    // and one issued the day after gets the literal. The literal is stored in the product, not
    // just written.
    if (!x.le && x.versao >= 400 && !temTexto(gtin) && x.nfe.Ide.dEmi.date() > QDate(2018, 12, 1)) gtin = semGtin;
    x.texto(id, tag, gtin, 0, 14, obrigatorio);
    // This runs after the default above, so the literal has to be exempted. Codes that come from a
    // file are not checked.
    if (!x.le && !gtin.isEmpty() && gtin != semGtin && !gtinValido(gtin)) x.alerta(id, tag, QString("Código GTIN inválido [%1]").arg(gtin));
}

void camposDoCreditoPresumido(XmlNFe& x, TCredPresumidoCollectionItem& credito) {
    x.texto("I05h", "cCredPresumido", credito.cCredPresumido, 8, 10, obrigatorio);
    x.aliquota("I05i", "pCredPresumido", credito.pCredPresumido, obrigatorio);
    x.valor("I05j", "vCredPresumido", credito.vCredPresumido, obrigatorio);
}

void classificacao(XmlNFe& x, TProd& produto) {
    x.digitos("I05", "NCM", produto.NCM, 2, 8, Ocorrencia(x.versao >= 200));
    x.textos("I05a", "NVE", produto.NVE, 6, 8);
    for (const QString& nve : std::as_const(produto.NVE))
        if (!ValidaNVE(nve)) x.alerta("I05a", "NVE", conteudoInvalido);
    // CEST is visited in each version. What changes is the id under which it is reported.
    x.digitos(x.versao >= 400 ? "I05c" : "I05w", "CEST", produto.CEST, 7, 7);
    if (x.versao >= 400) {
        // One digit is enough for CEST to count as filled, so a mask of dots and spaces does not
        // bring in the two fields that depend on it.
        if (x.se(std::any_of(produto.CEST.cbegin(), produto.CEST.cend(), [](QChar letra) { return letra.isDigit(); }))) {
            x.codigo("I05d", "indEscala", produto.indEscala);
            x.digitos("I05e", "CNPJFab", produto.CNPJFab, 14, 14);
        }
        x.texto("I05f", "cBenef", produto.cBenef, 8, 10);
        x.lista("I05g", "gCred", produto.CredPresumido, 4, camposDoCreditoPresumido);
    }
    x.codigo("I06", "tpCredPresIBSZFM", produto.tpCredPresIBSZFM);
    x.digitos("I06", "EXTIPI", produto.EXTIPI, 2, 3);
    x.digitos("I08", "CFOP", produto.CFOP, 4, 4, obrigatorio);
}

void quantidadesEValores(XmlNFe& x, TProd& produto) {
    // Both unit prices share this number of decimal places, so the commercial and the taxable
    // price keep the same precision.
    const int casasDoUnitario = x.versao >= 200 ? 10 : 4;
    x.texto("I09", "uCom", produto.uCom, 1, 6, obrigatorio);
    x.quantidade("I10", "qCom", produto.qCom, obrigatorio);
    x.decimal("I10a", "vUnCom", produto.vUnCom, casasDoUnitario);
    x.valor("I11", "vProd", produto.vProd, obrigatorio);
    codigoDeBarras(x, "I12", "cEANTrib", produto.cEANTrib);
    x.texto("I12a", "cBarraTrib", produto.cBarraTrib, 3, 30);
    x.texto("I13", "uTrib", produto.uTrib, 1, 6, obrigatorio);
    x.quantidade("I14", "qTrib", produto.qTrib, obrigatorio);
    x.decimal("I14a", "vUnTrib", produto.vUnTrib, casasDoUnitario);
    x.valor("I15", "vFrete", produto.vFrete);
    x.valor("I16", "vSeg", produto.vSeg);
    x.valor("I17", "vDesc", produto.vDesc);
    x.valor("I17a", "vOutro", produto.vOutro);
    if (x.se(x.versao >= 200)) x.codigo("I17b", "indTot", produto.IndTot, obrigatorio);
}

void drawback(XmlNFe& x, const char* id, QString& nDraw) {
    x.texto(id, "nDraw", nDraw, 1, 20);
    // The number is judged against the issue date, and just on writing. A blank one passes, as the
    // field is optional.
    if (!x.le && temTexto(nDraw) && !ValidaDrawback(nDraw, x.nfe.Ide.dEmi.date())) x.alerta(id, "nDraw", conteudoInvalido);
}

void camposDaAdicao(XmlNFe& x, TAdiCollectionItem& adicao) {
    x.inteiro("I26", "nAdicao", adicao.nAdicao, 1, 3);
    x.inteiro("I27", "nSeqAdic", adicao.nSeqAdi, 1, 5, obrigatorio);
    x.texto("I28", "cFabricante", adicao.cFabricante, 1, 60, obrigatorio);
    x.valor("I29", "vDescDI", adicao.vDescDI);
    drawback(x, "I29a", adicao.nDraw);
}

void camposDaImportacao(XmlNFe& x, TDICollectionItem& declaracao) {
    x.texto("I19", "nDI", declaracao.nDi, 1, 15, obrigatorio);
    x.data("I20", "dDI", declaracao.dDi, obrigatorio);
    x.texto("I21", "xLocDesemb", declaracao.xLocDesemb, 1, 60, obrigatorio);
    x.estado("I22", "UFDesemb", declaracao.UFDesemb, obrigatorio);
    x.data("I23", "dDesemb", declaracao.dDesemb, obrigatorio);
    if (x.versao >= 300) {
        x.codigo("I23a", "tpViaTransp", declaracao.tpViaTransp, obrigatorio);
        // The amount is required for transport by sea and optional otherwise. tpViaTransp is
        // visited first, so the rule follows the value just read.
        x.valor("I23b", "vAFRMM", declaracao.vAFRMM, Ocorrencia(declaracao.tpViaTransp == tvMaritima));
        x.codigo("I23c", "tpIntermedio", declaracao.tpIntermedio, obrigatorio);
        x.cnpjOuCpf("I23d", "I23d1", declaracao.CNPJ, opcional);
        x.estado("I23e", "UFTerceiro", declaracao.UFTerceiro);
    }
    x.texto("I24", "cExportador", declaracao.cExportador, 1, 60, obrigatorio);
    x.lista("I25", "adi", declaracao.adi, 999, camposDaAdicao);
    // The test stands after the list, so on reading it sees the additions that came from the file.
    // A declaration without any is reported in both directions.
    if (declaracao.adi.empty()) x.alerta("I25", "adi", nenhumValor, "Adições da declaração de importação");
}

void camposDaExportacao(XmlNFe& x, TdetExportCollectionItem& exportacao) {
    // The drawback number stands outside exportInd, so an export entry can carry it alone.
    drawback(x, "I51", exportacao.nDraw);
    if (const auto grupo = x.grupo("exportInd", !exportacao.nRE.isEmpty() || !exportacao.chNFe.isEmpty())) {
        // A key in chNFe is enough to open the group, so nRE may be empty here: its minimum length
        // is 0 although the field is required.
        x.digitos("I53", "nRE", exportacao.nRE, 0, 12, obrigatorio);
        if (!x.le && !ValidaRE(exportacao.nRE, x.nfe.Ide.dEmi.date())) x.alerta("I53", "nRE", conteudoInvalido);
        x.chaveDeAcesso("I54", "chNFe", exportacao.chNFe);
        x.quantidade("I55", "qExport", exportacao.qExport, obrigatorio);
    }
}

void camposDoLote(XmlNFe& x, TRastroCollectionItem& lote) {
    x.texto("I81", "nLote", lote.nLote, 1, 20, obrigatorio);
    x.decimal("I82", "qLote", lote.qLote, 3, 11, obrigatorio);
    x.data("I83", "dFab", lote.dFab, obrigatorio);
    x.data("I84", "dVal", lote.dVal, obrigatorio);
    x.texto("I85", "cAgreg", lote.cAgreg, 1, 20);
}

void mercadoria(XmlNFe& x, TProd& produto) {
    const auto grupo = x.grupo("prod");
    if (!grupo) return;
    // The test looks at the number of the item, not at its place in the list. The description in
    // the product is replaced for good, so the caller's own text is gone after writing.
    if (!x.le && produto.nItem == 1 && x.nfe.Ide.tpAmb == taHomologacao && x.nfe.Ide.modelo == 65)
        produto.xProd = QStringLiteral("NOTA FISCAL EMITIDA EM AMBIENTE DE HOMOLOGACAO - SEM VALOR FISCAL");
    x.texto("I02", "cProd", produto.cProd, 1, 60, obrigatorio);
    codigoDeBarras(x, "I03", "cEAN", produto.cEAN);
    x.texto("I03a", "cBarra", produto.cBarra, 3, 30);
    x.texto("I04", "xProd", produto.xProd, 1, 120, obrigatorio);
    classificacao(x, produto);
    quantidadesEValores(x, produto);
    // Just a yes is worth writing. Any other value leaves the tag out.
    if (x.se(x.versao >= 400 && produto.indBemMovelUsado == tieSim)) x.codigo("I17c", "indBemMovelUsado", produto.indBemMovelUsado);
    x.lista("I18", "DI", produto.DI, 100, camposDaImportacao);
    // The calls keep the sequence of the layout, not that of the ids, which is why I50 comes
    // before I30. Sorting them by id would move the tags.
    x.lista("I50", "detExport", produto.detExport, 500, camposDaExportacao);
    x.texto("I30", "xPed", produto.xPed, 1, 15);
    x.digitos("I31", "nItemPed", produto.nItemPed, 1, 6);
    x.texto("I70", "nFCI", produto.nFCI, 36, 36);
    if (x.se(x.versao >= 400)) x.lista("I80", "rastro", produto.rastro, 500, camposDoLote);
    produtoEspecifico(x, produto);
}

// Events and other documents name an item by this number, so the position counts only where there is none.
void numeroDoItem(XmlNFe& x, int& nItem) {
    // The number travels as text because it is an attribute.
    QString escrito = QString::number(nItem);
    x.atributo("nItem", escrito);
    // An attribute of "7" gives 7. A missing one, "0" or text that is not a number gives the
    // position in the list. On writing no number is made up, and the test below reports a missing
    // one.
    if (x.le) nItem = escrito.toInt() > 0 ? escrito.toInt() : x.posicaoNaLista();
    if (nItem <= 0) x.alerta("H02", "nItem", nenhumValor);
}

void observacoesDoItem(XmlNFe& x, TDetCollectionItem& item) {
    // A text without a name is reported and then left out. A name without a text is left out with
    // no alert.
    const auto completa = [&x](const TobsItem& observacao, const char* id) {
        if (temTexto(observacao.xTexto) && !temTexto(observacao.xCampo)) x.alerta(id, "xCampo", nenhumValor);
        return temTexto(observacao.xTexto) && temTexto(observacao.xCampo);
    };
    // Both are worked out before they are combined. Calling completa inside the || below would
    // skip the second check, and its alert, whenever the first succeeded.
    const bool doContribuinte = completa(item.obsCont, "VA03"), doFisco = completa(item.obsFisco, "VA06");
    const auto grupo = x.grupo("obsItem", doContribuinte || doFisco);
    if (!grupo) return;
    if (const auto observacao = x.grupo("obsCont", doContribuinte)) camposDaObservacao(x, item.obsCont, "VA03", "VA04");
    if (const auto observacao = x.grupo("obsFisco", doFisco)) camposDaObservacao(x, item.obsFisco, "VA06", "VA07");
}

}  // namespace

void camposDaObservacao(XmlNFe& x, TobsItem& observacao, const char* idDoCampo, const char* idDoTexto) {
    // The filtered name goes into a copy, so writing leaves the observation as it was. Reading
    // puts the attribute straight into the observation.
    QString campo = FiltrarTextoXML(observacao.xCampo, x.opcoes);
    x.atributo("xCampo", x.le ? observacao.xCampo : campo);
    if (campo.size() > 20) x.alerta(idDoCampo, "xCampo", "Tamanho maior que o máximo permitido");
    x.texto(idDoTexto, "xTexto", observacao.xTexto, 1, 60, obrigatorio);
}

void camposDoItem(XmlNFe& x, TDetCollectionItem& item) {
    // The number is an attribute of the item's own tag, so it has to come before the first child
    // element.
    numeroDoItem(x, item.Prod.nItem);
    mercadoria(x, item.Prod);
    // The goods come first because the import tax is decided by the CFOP, which mercadoria has
    // filled by now.
    impostos(x, item.Imposto, item.Prod);
    // The percentage is what opens the group. An amount in vIPIDevol without it is not written.
    if (const auto devolucao = x.grupo("impostoDevol", algumPositivo(item.pDevol))) {
        x.decimal("U51", "pDevol", item.pDevol, 2, 5, obrigatorio);
        if (const auto ipi = x.grupo("IPI")) x.valor("U61", "vIPIDevol", item.vIPIDevol, obrigatorio);
    }
    x.texto("V01", "infAdProd", item.infAdProd, 1, 500);
    observacoesDoItem(x, item);
    x.valor("V01", "vItem", item.vItem);
    // The key decides whether there is a reference. An item number without it does not count.
    if (const auto referencia = x.grupo("DFeReferenciado", temTexto(item.DFeReferenciado.chaveAcesso))) {
        x.chaveDeAcesso("VB02", "chaveAcesso", item.DFeReferenciado.chaveAcesso);
        x.inteiro("VB03", "nItem", item.DFeReferenciado.nItem, 1, 3);
    }
}
