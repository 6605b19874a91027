/*
 * Plays two partners of the demonstration shop, its supplier and its bank. The supplier's invoice
 * is made at installation and left both in the tax authority's archive and as a file for the shop.
 * The bank's side runs again and again from a timer: it looks for remittances, keeps a copy of
 * each and writes the returns.
 */
#include "parceiros.h"

#include <QDir>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/nfe_xml.h"
#include "platform/base/caminhos.h"
#include "tools/cobranca/banco_cobrador.h"
#include "tools/sefaz/arquivo_da_sefaz.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

namespace {

void poeItem(TProd& produto, const QString& barras, const QString& nome, const QString& ncm, int quantidade, const Decimal& unitario) {
    produto.cEAN = produto.cEANTrib = barras;
    produto.xProd = nome;
    produto.NCM = ncm;
    produto.CFOP = "6102";
    produto.qCom = produto.qTrib = quantidade;
    produto.vUnCom = produto.vUnTrib = unitario;
    produto.vProd = unitario * quantidade;
}

// One product that the shop has, and one that is new to it.
TNFe notaDoFornecedor() {
    TNFe nota;
    nota.infNFe.Versao = 4;
    nota.Ide.modelo = 55;
    nota.Ide.tpAmb = taHomologacao;
    preencheNotaDeTeste(nota, 20977, 2, "42333444000199");
    nota.Ide.cUF = 41;
    nota.Ide.idDest = doInterestadual;
    nota.Emit.xNome = "BEBIDAS IGUACU LTDA";
    nota.Emit.IE = "9034567872";
    auto& endereco = nota.Emit.EnderEmit;
    endereco.xLgr = "AVENIDA DAS TORRES";
    endereco.nro = "3100";
    endereco.xBairro = "UBERABA";
    endereco.CEP = 81560000;
    endereco.xMun = "CURITIBA";
    endereco.UF = "PR";
    endereco.cMun = nota.Ide.cMunFG = 4106902;
    nota.Dest.CNPJCPF = cnpjDeTeste;
    nota.Dest.xNome = "LOJA DEMONSTRACAO LTDA";
    poeItem(nota.Det[0].Prod, "7891234000248", "SUCO DE UVA INTEGRAL 1L", "20096100", 24, 10.5_d);
    poeItem(nota.Det[1].Prod, "SEM GTIN", "AGUA MINERAL COM GAS 500ML", "22011000", 48, 1.25_d);
    // Must agree with the items and the instalment: 24 x 10.50 = 252 and 48 x 1.25 = 60, together
    // 312.
    nota.pag[0].vPag = nota.Total.ICMSTot.vNF = nota.Total.ICMSTot.vProd = 312;
    nota.Cobr.Dup = {{"001", QDate::currentDate().addDays(28), 312}};
    return nota;
}

void responde(const QString& nome, const QByteArray& remessa) {
    // Throws if the remittance is refused, before a return is written.
    const BancoCobrador banco(receber::Cedente::daLinha(BancoCobrador::contaDaDemonstracao()), remessa);
    QMap<qint64, BancoCobrador::Destino> destinos;
    // The first title comes back paid and the others confirmed, so a file of several titles shows
    // both outcomes.
    if (!banco.titulos().empty()) destinos[banco.titulos().front()["sequencia"].longo()] = BancoCobrador::Paga;
    gravaArquivo("Boletos/Retornos/" + nome + ".RET", banco.retorno(destinos, QDate::currentDate()));
}

}  // namespace

void recebeNotaDoFornecedor(const QString& sefaz) {
    TNFe nota = notaDoFornecedor();
    const QByteArray xml = GerarXml(nota).xml;
    // The Id is the access key behind the letters "NFe".
    const QString chave = nota.infNFe.ID.mid(3);
    const ArquivoDaSefaz arquivo(sefaz, "2");
    const QByteArray campos = campoXml("chNFe", chave) + campoXml("nProt", arquivo.proximoNumero("41")) + campoXml("cStat", 100);
    const QByteArray autorizada =
        documentoFiscal("nfeProc", "4.00", xml + grupoXml("protNFe", grupoXml("infProt", campos), atributoXml("versao", u"4.00")));
    arquivo.guarda(ArquivoDaSefaz::Notas, chave, autorizada);
    gravaArquivo("xml-do-fornecedor/" + ObterNomeArquivo(nota), autorizada);
}

void respondeRemessas() {
    for (const QFileInfo& arquivo : QDir(caminho("Boletos/Remessas")).entryInfoList({"*.REM"}, QDir::Files)) {
        const QString recebida = "simulados/cobranca/" + arquivo.fileName();
        // Inside the loop, so that one refused file does not keep the others from their answer.
        try {
            const QByteArray remessa = leArquivo(arquivo.filePath());
            // An unchanged file is not answered twice; one written again under the same name with
            // other content gets a new answer.
            if (existeArquivo(recebida) && leArquivo(recebida) == remessa) continue;
            // Kept before it is answered, so that a refused file is reported once and not at every
            // turn of the timer.
            gravaArquivo(recebida, remessa);
            responde(arquivo.completeBaseName(), remessa);
        } catch (const Erro& erro) {
            qCritical("%s: %s", qPrintable(arquivo.fileName()), erro.what());
        }
    }
}
