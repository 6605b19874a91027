#include "sefaz_de_teste.h"

namespace {

constexpr int vitoria = 3205309;

TEnderecoNFe enderecoEmVitoria(const QString& rua) {
    TEnderecoNFe endereco;
    endereco.xLgr = rua;
    endereco.nro = "100";
    endereco.xBairro = "Centro";
    endereco.cMun = vitoria;
    endereco.xMun = "Vitória";
    endereco.UF = "ES";
    endereco.CEP = 29010000;
    return endereco;
}

void identifica(TIde& ide, int numero) {
    ide.cUF = UFtoCUF(u"ES");
    ide.natOp = "VENDA";
    ide.serie = 1;
    ide.nNF = numero;
    ide.dEmi = agoraNoEstado("ES");
    ide.cMunFG = vitoria;
    ide.tpImp = ide.modelo == 65 ? tiNFCe : tiRetrato;
    ide.indFinal = cfConsumidorFinal;
    ide.indPres = pcPresencial;
}

TDetCollectionItem itemDeTeste(int numero) {
    TDetCollectionItem item;
    TProd& produto = item.Prod;
    produto.nItem = numero;
    produto.cProd = QString::number(numero);
    produto.xProd = QString("Café & açúcar \"extra\" <%1>").arg(numero);
    produto.NCM = "09012100";
    produto.CFOP = "5102";
    produto.uCom = produto.uTrib = "UN";
    produto.qCom = produto.qTrib = 2;
    produto.vUnCom = produto.vUnTrib = 6.25_d;
    produto.vProd = 12.50_c;
    item.Imposto.ICMS.orig = doCodigo<TOrigemMercadoria>(u"0");
    item.Imposto.ICMS.CSOSN = csosn102;
    item.Imposto.PIS.CST = pis07;
    item.Imposto.COFINS.CST = cof07;
    return item;
}

}  // namespace

void preencheNotaDeTeste(TNFe& nota, int numero, int itens, const QString& cnpj) {
    identifica(nota.Ide, numero);
    nota.Emit.CNPJCPF = cnpj;
    nota.Emit.xNome = "Mercado de Teste Ltda";
    nota.Emit.EnderEmit = enderecoEmVitoria("Rua do Comércio");
    nota.Emit.IE = "082560692";
    nota.Emit.CRT = crtSimplesNacional;
    nota.Dest.indIEDest = inNaoContribuinte;
    if (nota.Ide.modelo == 55) {
        nota.Dest.CNPJCPF = "52998224725";
        nota.Dest.xNome = "Maria da Conceição";
        nota.Dest.EnderDest = enderecoEmVitoria("Rua das Flores");
    }
    for (int i = 1; i <= itens; ++i) nota.Total.ICMSTot.vProd += nota.Det.emplace_back(itemDeTeste(i)).Prod.vProd;
    nota.Total.ICMSTot.vNF = nota.Total.ICMSTot.vProd;
    nota.Transp.modFrete = mfSemFrete;
    nota.pag.emplace_back().vPag = nota.Total.ICMSTot.vNF;
}
