/*
 * Builds small invoices whose amounts agree, as a start for tests that then change something.
 * notaSimples fills the header, the parties and the totals and has novoItem add the items. A
 * signature and a protocol are left to the caller, who gets them from the two helpers at the end.
 */
#pragma once

// Valid invoices to start from.

#include "fiscal/nfe-model/nfe_xml.h"

inline const QString cnpjDeTeste = "11222333000181", cpfDeTeste = "12345678909";
// Holds the test CNPJ, model 55, series 1, number 123 and the cNF of notaSimples. Its year and
// month, 2403, are not those of diaDeTeste, so GerarXml gives that invoice another key.
inline const QString chaveDeTeste = "35240311222333000181550010000001231876543203";
inline const QDate diaDeTeste(2026, 3, 5);

// The reference points into nfe.Det, so adding a further item may invalidate it. The totals are
// not touched here: whoever adds an item to a finished invoice must raise them too.
inline TDetCollectionItem& novoItem(TNFe& nfe) {
    TDetCollectionItem& item = nfe.Det.emplace_back();
    TProd& produto = item.Prod;
    // Counted after the item was added, so the first is number 1 with product code 1001.
    produto.nItem = int(nfe.Det.size());
    produto.cProd = QString::number(1000 + produto.nItem);
    produto.cEAN = produto.cEANTrib = "7891000100103";
    produto.xProd = "LEITE CONDENSADO 395G";
    produto.NCM = "04029900";
    produto.CFOP = "5102";
    produto.uCom = produto.uTrib = "UN";
    produto.qCom = produto.qTrib = 2;
    // Two units make 12.5024691356, which rounds to the 12.50 of vProd.
    produto.vUnCom = produto.vUnTrib = 6.2512345678_d;
    produto.vProd = 12.50_c;
    TICMS& icms = item.Imposto.ICMS;
    icms.CST = cst00;
    icms.modBC = dbiValorOperacao;
    icms.vBC = 12.50_c;
    icms.pICMS = 18;
    icms.vICMS = 2.25_c;
    // 1.65 % of 12.50 is 0.20625, rounded to 0.21. The 7.6 % of COFINS give 0.95 exactly.
    item.Imposto.PIS = {pis01, 12.50_c, 1.65_c, 0.21_c, 0, 0};
    item.Imposto.COFINS = {cof01, 12.50_c, 7.6_c, 0.95_c, 0, 0, 0};
    return item;
}

inline TNFe notaSimples(int itens = 1) {
    TNFe nfe;
    nfe.infNFe.Versao = 4;
    TIde& ide = nfe.Ide;
    ide.cUF = 35, ide.cNF = 87654320, ide.modelo = 55, ide.serie = 1, ide.nNF = 123, ide.cMunFG = 3550308;
    ide.natOp = "VENDA";
    ide.indPag = ipNenhum;
    ide.dEmi = QDateTime(diaDeTeste, QTime(14, 30));
    ide.tpNF = tnSaida;
    ide.tpImp = tiRetrato;
    ide.verProc = "1.0";
    const TEnderecoNFe endereco{
        "RUA DAS FLORES", "10", "SALA 2", "CENTRO", 3550308, "SAO PAULO", "SP", 1001000, 1058, "BRASIL", "1133334444"};
    nfe.Emit = {cnpjDeTeste, "MERCADO BOM PRECO LTDA", "BOM PRECO", endereco, "110042490114", "", "", "", crtRegimeNormal};
    nfe.Dest = {cpfDeTeste, "", "MARIA DA SILVA", endereco, inNaoContribuinte, "", "", "", "maria@example.com"};
    for (int i = 0; i < itens; ++i) novoItem(nfe);
    // A single payment covers the whole invoice: two items give 25.00 in all three fields.
    nfe.Total.ICMSTot.vProd = nfe.Total.ICMSTot.vNF = nfe.pag.emplace_back().vPag = 12.50_c * itens;
    return nfe;
}

// The schema asks for a signature, and looks only at its form.
inline void assinaDeMentira(TNFe& nfe) { nfe.signature = {"", "AAAAAAAAAAAAAAAAAAAAAAAAAAA=", "QUJD", "REVG"}; }

inline TProcNFe protocoloDeTeste(const QString& chave) {
    // The answer comes one minute after the issue time of notaSimples. Its message contains "&"
    // and "<", which have to be escaped in XML.
    return {taProducao, "SP_NFE_PL009", chave, QDateTime(diaDeTeste, QTime(14, 31)), "135260000012345", "QUJD", 100, "Autorizado & <ok>", 0,
        ""};
}
