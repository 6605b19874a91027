/*
 * Writes an invoice as XML and reads it back through one description of its fields: camposDaNota
 * and the functions below it serve both directions. GerarXml settles the access key first, because
 * the key goes into the XML, and adds the <nfeProc> around the note when there is a protocol
 * number. LerXml tells the two forms apart by the name of the root. A signed text is not written
 * again: comInfNFeSupl inserts into it and leaves the signed part untouched.
 */
#include "nfe_xml.h"

#include "access_key.h"
#include "fiscal/nfe-model/groups/nfe_groups.h"
#include "platform/base/texto.h"
#include "platform/xml/xml.h"

namespace {

// The authority takes 500 KB; the limit only keeps a wrong file from filling the memory.
constexpr qsizetype maiorArquivo = 5 << 20;

int emCentesimos(double versao) { return qRound(std::clamp(versao, 0.0, 99.0) * 100); }
QString versaoEscrita(const TNFe& nfe) { return QString::number(nfe.infNFe.Versao, 'f', 2); }

void geraChave(TNFe& nfe) {
    TIde& ide = nfe.Ide;
    // The CNPJ of Avulsa, when filled, goes into the key in place of the issuer's.
    const QString& emitente = temTexto(nfe.Avulsa.CNPJ) ? nfe.Avulsa.CNPJ : nfe.Emit.CNPJCPF;
    const QString chave =
        GerarChaveAcesso(ide.cUF, ide.dEmi.date(), emitente, ide.serie, ide.nNF, codigo(ide.tpEmis).toInt(), ide.cNF, ide.modelo);
    nfe.infNFe.ID = "NFe" + chave;
    // Number and check digit are taken back from the key, so that the fields agree with it. In a
    // key of 44 characters, 35 stand before the eight of cNF, and the last one is cDV.
    ide.cNF = QStringView(chave).mid(35, 8).toInt();
    ide.cDV = chave.back().digitValue();
}

void idEVersao(XmlNFe& x, TinfNFe& infNFe) {
    QString versao = versaoEscrita(x.nfe);
    if (!x.atributo("Id", infNFe.ID)) throw Erro("Não encontrei o atributo: Id");
    if (!x.atributo("versao", versao)) throw Erro("Não encontrei o atributo: versao");
    if (!x.le) return;
    bool ehNumero = false;
    const double lida = QString(versao).replace(u',', u'.').toDouble(&ehNumero);
    if (!ehNumero || !qIsFinite(lida)) throw Erro(QString("Arquivo xml incorreto. A versão \"%1\" não é um número.").arg(versao.left(20)));
    infNFe.Versao = lida;
    // Set before the groups that follow are read, so that they see the layout of this document.
    x.versao = emCentesimos(lida);
}

void parteAssinada(XmlNFe& x, TNFe& nfe) {
    const auto grupo = x.grupo("infNFe");
    if (!grupo) throw Erro("Arquivo xml incorreto.");
    idEVersao(x, nfe.infNFe);
    identificacao(x, nfe.Ide);
    participantes(x, nfe);
    x.lista("H02", "det", nfe.Det, XmlNFe::semLimite, camposDoItem);
    x.confereQuantidade("H02", "nItem", nfe.Det.size(), 990);
    totais(x, nfe.Total);
    transporte(x, nfe.Transp);
    cobranca(x, nfe.Cobr);
    pagamentos(x, nfe.pag);
    gruposFinais(x, nfe);
}

void camposDaNota(XmlNFe& x, TNFe& nfe) {
    parteAssinada(x, nfe);
    // Supplement and signature stand beside <infNFe>, not inside it. This order, supplement first,
    // is also the one that comInfNFeSupl produces.
    suplemento(x, nfe.infNFeSupl);
    assinatura(x, nfe.signature);
}

void declaraEspacoDeNomes(XmlNFe& x) {
    QString espaco = namespaceNFe;
    // With the prefix "nfe" the attribute is "xmlns:nfe". The value is a local variable because
    // x.atributo is also used to read into its argument.
    x.atributo(x.opcoes.PrefixoPadrao.isEmpty() ? QByteArray("xmlns") : "xmlns:" + x.opcoes.PrefixoPadrao, espaco);
}

void escreveNota(XmlNFe& x, TNFe& nfe) {
    const auto grupo = x.grupo("NFe");
    declaraEspacoDeNomes(x);
    camposDaNota(x, nfe);
}

}  // namespace

XmlGerado GerarXml(TNFe& nfe, const TNFeXmlWriterOptions& opcoes) {
    geraChave(nfe);
    XmlNFe x(nfe, opcoes);
    x.versao = emCentesimos(nfe.infNFe.Versao);
    if (const auto processada = x.grupo("nfeProc", !nfe.procNFe.nProt.isEmpty())) {
        QString versao = versaoEscrita(nfe);
        declaraEspacoDeNomes(x);
        x.atributo("versao", versao);
        // The note declares the name space again inside <nfeProc>. Without a prefix it thus begins
        // with "<NFe xmlns", the text by which notaAssinada finds it.
        escreveNota(x, nfe);
        protocolo(x, nfe.procNFe, versao);
    } else {
        escreveNota(x, nfe);
    }
    return x.resultado();
}

QByteArray comInfNFeSupl(QByteArray xmlAssinado, const TNFe& nfe) {
    constexpr QByteArrayView fimDaParteAssinada = "</infNFe>", fimDoSuplemento = "</infNFeSupl>";
    const qsizetype fim = xmlAssinado.indexOf(fimDaParteAssinada);
    if (fim < 0) throw Erro("Arquivo xml incorreto.");

    // An invoice with nothing but the supplement makes the writer yield that element alone.
    TNFe soOSuplemento;
    soOSuplemento.infNFeSupl = nfe.infNFeSupl;
    const TNFeXmlWriterOptions opcoes;
    XmlNFe x(soOSuplemento, opcoes);
    x.versao = emCentesimos(nfe.infNFe.Versao);
    suplemento(x, soOSuplemento.infNFeSupl);

    const qsizetype inicio = fim + fimDaParteAssinada.size();
    const qsizetype fimDoAnterior = xmlAssinado.indexOf(fimDoSuplemento, inicio);
    // A supplement already there is replaced, so a second call does not double it. With inicio at
    // 1000 and its closing tag at 1200, 213 bytes go, as the tag has 13. Without one the length is
    // 0 and the text is simply inserted.
    return xmlAssinado.replace(inicio, fimDoAnterior < 0 ? 0 : fimDoAnterior + fimDoSuplemento.size() - inicio, x.resultado().xml);
}

QString ObterNomeArquivo(const TNFe& nfe) { return ExigeChaveSemLetras(nfe.infNFe.ID) + "-nfe.xml"; }

void LerXml(QByteArrayView xml, TNFe& destino) {
    if (xml.isEmpty()) throw Erro("Arquivo xml da Nfe não carregado.");
    if (xml.size() > maiorArquivo) throw Erro("Arquivo xml incorreto. Ele é grande demais para ser uma nota fiscal.");
    const DocumentoXml documento(xml);
    XmlNFe x(destino, documento.raiz().nativo());
    if (documento.raiz().nome() != "nfeProc") return camposDaNota(x, destino);
    // The protocol is read while x stands at <nfeProc>, before the group <NFe> is entered.
    protocolo(x, destino.procNFe, {});
    if (const auto grupo = x.grupo("NFe")) camposDaNota(x, destino);
}

TNFe LerXml(QByteArrayView xml) {
    TNFe nfe;
    LerXml(xml, nfe);
    return nfe;
}
