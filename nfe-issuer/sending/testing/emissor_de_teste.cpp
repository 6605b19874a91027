#include "emissor_de_teste.h"

#include "core/tax/nfe-settings/parametros_da_nfe.h"
#include "nfe-issuer/sending/emissor.h"
#include "platform/base/caminhos.h"

EmissorDeTeste::EmissorDeTeste() {
    sql("UPDATE PARAMETROS SET SENHA_CERTIFICADO = :S", {{"S", SefazDeTeste::senha}});
    TWebServicesConf& servicos = ConfiguraEmissor().Configuracoes.WebServices;
    servicos.AguardarConsultaRet = servicos.AguardarSemResposta = 0;
}

EmissorDeTeste::~EmissorDeTeste() { delete &FiscNFe1(); }

Linha EmissorDeTeste::nota(int codNF) { return leLinha("SELECT * FROM NOTA_FISCAL WHERE COD_NF = :N", {{"N", codNF}}); }

QString EmissorDeTeste::colunas(int codNF, const QString& nomes) {
    const Linha linha = nota(codNF);
    QStringList valores;
    for (const QString& nome : nomes.split(u' ')) valores << linha[nome].texto();
    return valores.join(u'|');
}

QString EmissorDeTeste::arquivoXml(int codNF) {
    const QString chave = colunas(codNF, "CHAVE_ACESSO_NFE");
    return caminho(QString("c:\\Bravimar\\XML\\%1\\NFe\\Autorizadas\\%2\\%3-nfe.xml").arg(chave.mid(6, 14), "20" + chave.mid(2, 2), chave));
}

TNFe EmissorDeTeste::documento(int codNF) { return LerXml(leArquivo(arquivoXml(codNF))); }

QString EmissorDeTeste::danfe(int codNF) {
    return caminho(QString("c:\\Bravimar\\PDF\\%1\\NFe\\%2-nfe.pdf").arg(cnpjDeTeste, colunas(codNF, "CHAVE_ACESSO_NFE")));
}

QStringList somasErradas(const TNFe& nfe) {
    const TICMSTot& total = nfe.Total.ICMSTot;
    QStringList erradas;
    const auto confere = [&](const char* nome, Currency declarado, auto... caminho) {
        Currency soma;
        for (const TDetCollectionItem& item : nfe.Det) soma += (item.*....*caminho);
        if (soma != declarado) erradas << nome;
    };
    constexpr auto produto = &TDetCollectionItem::Prod;
    constexpr auto imposto = &TDetCollectionItem::Imposto;
    confere("vProd", total.vProd, produto, &TProd::vProd);
    confere("vDesc", total.vDesc, produto, &TProd::vDesc);
    confere("vFrete", total.vFrete, produto, &TProd::vFrete);
    confere("vSeg", total.vSeg, produto, &TProd::vSeg);
    confere("vOutro", total.vOutro, produto, &TProd::vOutro);
    confere("vBC", total.vBC, imposto, &TImposto::ICMS, &TICMS::vBC);
    confere("vICMS", total.vICMS, imposto, &TImposto::ICMS, &TICMS::vICMS);
    confere("vFCP", total.vFCP, imposto, &TImposto::ICMS, &TICMS::vFCP);
    confere("vBCST", total.vBCST, imposto, &TImposto::ICMS, &TICMS::vBCST);
    confere("vST", total.vST, imposto, &TImposto::ICMS, &TICMS::vICMSST);
    confere("vFCPST", total.vFCPST, imposto, &TImposto::ICMS, &TICMS::vFCPST);
    confere("vIPI", total.vIPI, imposto, &TImposto::IPI, &TIPI::vIPI);
    confere("vPIS", total.vPIS, imposto, &TImposto::PIS, &TPIS::vPIS);
    confere("vCOFINS", total.vCOFINS, imposto, &TImposto::COFINS, &TCOFINS::vCOFINS);
    confere("vICMSUFDest", total.vICMSUFDest, imposto, &TImposto::ICMSUFDest, &TICMSUFDest::vICMSUFDest);
    confere("vTotTrib", total.vTotTrib, imposto, &TImposto::vTotTrib);
    if (total.vNF != total.vProd - total.vDesc + total.vST + total.vFCPST + total.vFrete + total.vSeg + total.vOutro + total.vIPI)
        erradas << "vNF";
    return erradas;
}
