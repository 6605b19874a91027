/*
 * Builds a fixed invoice whose amounts, key and dates agree with each other, so that tests can
 * compare printed text literally. The caller chooses the number of items, the model and the
 * invoice number, and adjusts the returned copy for special cases.
 */
#pragma once

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/document/nfe_document.h"
#include "platform/base/texto.h"

// An authorised invoice with that many items of 25,00.
inline TNFe notaDeExemplo(int itens, int modelo = 55, int numero = 1234) {
    TNFe nota;
    const QDateTime emissao({2024, 3, 15}, {14, 30, 5});
    // Date, number and model also go into the key, so another number gives another key.
    nota.infNFe = {"NFe" + GerarChaveAcesso(32, emissao.date(), "11222333000181", 1, numero, 1, 48151623, modelo), 4};
    nota.Ide.modelo = modelo;
    nota.Ide.serie = 1;
    nota.Ide.nNF = numero;
    nota.Ide.natOp = "VENDA DE MERCADORIA ADQUIRIDA DE TERCEIROS";
    nota.Ide.tpNF = tnSaida;
    nota.Ide.dEmi = nota.Ide.dSaiEnt = emissao;

    nota.Emit = {"11222333000181", "MERCADO BOA PRAÇA COMÉRCIO DE ALIMENTOS LTDA", "BOA PRAÇA",
        {"AVENIDA JERÔNIMO MONTEIRO", "1000", "LOJA 2", "CENTRO", 3205309, "VITÓRIA", "ES", 29010002, 1058, "BRASIL", "2733221100"},
        "082123456", "", "998877", "", crtRegimeNormal};
    nota.Dest.CNPJCPF = "11444777000161";
    nota.Dest.xNome = "RESTAURANTE SABOR DA ILHA LTDA";
    nota.Dest.IE = "110042490114";
    nota.Dest.EnderDest = {"RUA AUGUSTA", "250", "", "CONSOLAÇÃO", 3550308, "SÃO PAULO", "SP", 1305000, 1058, "BRASIL", "11987654321"};

    TICMSTot& total = nota.Total.ICMSTot;
    for (int i = 1; i <= itens; ++i) {
        TDetCollectionItem& item = nota.Det.emplace_back();
        TProd& p = item.Prod;
        p.cProd = comZeros(i, 6);
        p.cEAN = "7891000315507";
        // Each seventh item gets the long description: with 30 items these are 7, 14, 21 and 28.
        p.xProd = i % 7 ? "CAFÉ TORRADO E MOÍDO 500 G" : "BISCOITO RECHEADO SABOR CHOCOLATE COM AVELÃ PACOTE FAMÍLIA 3 X 140 G";
        p.NCM = "09012100";
        p.CFOP = "6102";
        p.uCom = p.uTrib = "UN";
        p.qCom = p.qTrib = 2;
        p.vUnCom = p.vUnTrib = 12.5_d;
        // Each line sets the item's amount and adds it to the total: two items give 50,00 in goods
        // and 8,10 in taxes.
        total.vProd += p.vProd = 25;
        item.Imposto.ICMS.CST = cst00;
        item.Imposto.ICMS.pICMS = 12;
        total.vBC += item.Imposto.ICMS.vBC = 25;
        total.vICMS += item.Imposto.ICMS.vICMS = 3;
        total.vTotTrib += item.Imposto.vTotTrib = 4.05_c;
    }
    // The payment equals the invoice total, so there is no change due; zero items leave both at
    // zero.
    nota.pag.emplace_back().vPag = total.vNF = total.vProd;
    nota.InfAdic.infCpl = "Pedido 5512|Entregar pela manhã";
    nota.procNFe.cStat = 100;
    nota.procNFe.xMotivo = "Autorizado o uso da NF-e";
    nota.procNFe.nProt = "332240000012345";
    // Two seconds after issue, so 14:30:07 in a printed text is the receipt and 14:30:05 the
    // issue.
    nota.procNFe.dhRecbto = emissao.addSecs(2);
    return nota;
}
