/*
 * Carries an invoice from its data to a stored, authorised text. GerarXML writes NFe as XML,
 * Assinar signs that, Validar checks it, GravarXML stores it and recebeProtocolo joins the
 * authority's answer to it. Assinar and GravarXML generate a missing text first, and Validar signs
 * first. These later steps work on XML, so after a change in NFe, GerarXML has to run again.
 * TNotasFiscais holds the loaded invoices and runs a step over the whole list.
 */
#include "notas_fiscais.h"

#include <QFileInfo>

#include "componente_nfe.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/dfe_text.h"
#include "fiscal/nfe-model/nfe_proc.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/xml/assinatura.h"
#include "qrcode_nfce.h"
#include "regras_nfe.h"
#include "xml_fiscal.h"

namespace {

// What counts of a stored invoice. A file that is missing or damaged has neither digest nor protocol.
struct NotaGuardada {
    explicit NotaGuardada(const QString& arquivo) {
        if (!existeArquivo(arquivo)) return;
        // Kept even when it can't be parsed, so that GravarXML can still compare it with the new
        // text.
        texto = leArquivo(arquivo);
        try {
            const DocumentoXml documento(texto);
            resumo = resumoAssinado(documento.raiz().procura("NFe"));
            protocolo = protocoloDe(documento.raiz()["protNFe"]).nProt;
        } catch (const ErroDeXml&) {
        }
    }
    QByteArray texto;
    QString resumo, protocolo;
};

// The file itself, then "...-nfe.1.xml" and so on.
QString versaoDoArquivo(const QString& arquivo, int versao) {
    const QFileInfo nome(arquivo);
    return versao == 0 ? arquivo : QString("%1/%2.%3.%4").arg(nome.path(), nome.completeBaseName(), QString::number(versao), nome.suffix());
}

void guardaAoLado(const QString& arquivo, const QByteArray& texto) {
    // Stops at the first free number or at a version with this very text, so storing the same one
    // twice adds no file.
    int versao = 1;
    while (existeArquivo(versaoDoArquivo(arquivo, versao)) && leArquivo(versaoDoArquivo(arquivo, versao)) != texto) ++versao;
    gravaArquivo(versaoDoArquivo(arquivo, versao), texto);
}

QByteArray textoComResumo(const QString& arquivo, const QString& resumo) {
    // Begins with the file itself and ends at the first missing number, so a gap in the numbering
    // hides the versions after it.
    for (int versao = 0; !arquivo.isEmpty() && existeArquivo(versaoDoArquivo(arquivo, versao)); ++versao)
        if (const NotaGuardada guardada(versaoDoArquivo(arquivo, versao)); guardada.resumo == resumo) return guardada.texto;
    return {};
}

// Of a text that was signed a moment ago, whose form is known.
TSignature assinaturaDe(const QByteArray& xml, const QString& id) {
    const auto conteudo = [&](const QByteArray& nome) {
        // The last match is taken, as the signature comes after the invoice's data. The added 2 is
        // for the brackets: 13 characters are skipped for DigestValue.
        const qsizetype inicio = xml.lastIndexOf('<' + nome + '>') + nome.size() + 2;
        return QString::fromLatin1(xml.sliced(inicio, xml.indexOf('<', inicio) - inicio));
    };
    return {'#' + id, conteudo("DigestValue"), conteudo("SignatureValue"), conteudo("X509Certificate")};
}

}  // namespace

QString NotaFiscal::Chave() const { return soDigitos(NFe.infNFe.ID); }

bool NotaFiscal::Confirmada() const { return cStatAutorizada(NFe.procNFe.cStat); }

bool NotaFiscal::Denegada() const { return cStatDenegada(NFe.procNFe.cStat); }

void NotaFiscal::GerarXML() {
    // A new text would no longer be the one that the protocol was given for.
    if (!NFe.procNFe.nProt.isEmpty())
        componente_->falha(QString("A nota %1 já está autorizada (protocolo %2)").arg(NFe.Ide.nNF).arg(NFe.procNFe.nProt));
    // An offline invoice has to say since when and why; values already given are kept.
    if (NFe.Ide.tpEmis == teOffLine && !NFe.Ide.dhCont.isValid()) NFe.Ide.dhCont = NFe.Ide.dEmi;
    if (NFe.Ide.tpEmis == teOffLine && NFe.Ide.xJust.trimmed().isEmpty()) NFe.Ide.xJust = "FALHA DE COMUNICACAO COM A SEFAZ";
    // Both belong to the old text. If infNFeSupl stayed, Assinar would find a QR code and not make
    // the new one.
    NFe.signature = {};
    NFe.infNFeSupl = {};
    const XmlGerado gerado = componente_->registrando([&] { return GerarXml(NFe, componente_->Configuracoes.opcoesDeEscrita()); });
    XML = gerado.xml;
    Alertas = gerado.alertas;
}

void NotaFiscal::Assinar() {
    if (XML.isEmpty()) GerarXML();
    if (XmlEstaAssinado(XML)) return;
    componente_->registrando([&] {
        const Certificado certificado = componente_->certificado(NFe.Emit.CNPJCPF);
        QByteArray assinado = assinaXml(XML, "infNFe", certificado);
        // The order matters: suplementoDaNFCe gets NFe with its new signature, and the supplement
        // is added after signing, outside infNFe, so the signature still holds. XML is replaced
        // last, so a failure on the way leaves it unsigned.
        NFe.signature = assinaturaDe(assinado, NFe.infNFe.ID);
        if (NFe.Ide.modelo == 65 && NFe.infNFeSupl.qrCode.isEmpty()) {
            NFe.infNFeSupl = suplementoDaNFCe(NFe, componente_->Configuracoes.Geral, certificado);
            assinado = comInfNFeSupl(assinado, NFe);
        }
        XML = assinado;
    });
}

void NotaFiscal::Validar() {
    Assinar();
    const QStringList falhas = componente_->registrando([&] {
        // A text that begins in another way, for instance with a declaration, is first reduced to
        // the signed invoice.
        const DocumentoXml documento(XML.startsWith("<NFe ") ? XML : xmlAssinado());
        return componente_->falhasDeEsquema(documento, "nfe_v4.00.xsd") + falhasDeRegras(documento.raiz()["infNFe"]);
    });
    // Alertas are shown beside the failures but don't fail an invoice by themselves.
    if (!falhas.isEmpty()) componente_->falha(QString("Falha na validação da nota %1\n").arg(NFe.Ide.nNF) + (falhas + Alertas).join('\n'));
}

QString NotaFiscal::GravarXML(const QString& arquivo) {
    if (XML.isEmpty()) GerarXML();
    return NomeArq = componente_->registrando([&] {
        const QString chave = ExigeChaveSemLetras(NFe.infNFe.ID);
        const TArquivosConf& pastas = componente_->Configuracoes.Arquivos;
        const QString destino =
            !arquivo.isEmpty() ? caminho(arquivo)
                               : pastas.GetPathNFe(NFe.Ide.dEmi.date(), NFe.Emit.CNPJCPF, {}, NFe.Ide.modelo) + nomeDoArquivoDaNota(chave);
        // Eight bytes leave room for a byte order mark of three before the five of the
        // declaration's start.
        const QByteArray texto = XML.left(8).contains("<?xml") ? XML : declaracaoXml + semDeclaracaoXml(XML);
        const NotaGuardada guardada(destino);
        if (guardada.texto == texto) return destino;
        // Keeps an invoice without protocol from replacing its authorised file.
        if (!guardada.protocolo.isEmpty() && NFe.procNFe.nProt.isEmpty())
            throw Erro(QString("A nota %1 já está autorizada (protocolo %2)").arg(NFe.Ide.nNF).arg(guardada.protocolo));
        // Even the same text is kept when the new one has lost its signature.
        const bool outroTexto = guardada.resumo != NFe.signature.DigestValue || !XmlEstaAssinado(XML);
        // An answer may still arrive for the earlier signed text; recebeProtocolo then finds it by
        // its digest among these versions.
        if (!guardada.resumo.isEmpty() && outroTexto) guardaAoLado(destino, guardada.texto);
        gravaArquivo(destino, texto);
        return destino;
    });
}

void NotaFiscal::Imprimir() const {
    componente_->registrando([&] { componente_->impressor().imprimeNota(NFe, SaidaDoDFe::Impressora); });
}

QString NotaFiscal::ImprimirPDF() const {
    return componente_->registrando([&] { return componente_->impressor().imprimeNota(NFe, SaidaDoDFe::Pdf); });
}

void NotaFiscal::LerXML(const QByteArray& xml) {
    // XML is replaced after the reading has worked, so a text that can't be read leaves the
    // invoice as it was.
    NFe = componente_->registrando([&] { return LerXml(xml); });
    XML = xml;
    Alertas.clear();
}

QByteArray NotaFiscal::xmlAssinado() const { return notaAssinada(XML); }

bool NotaFiscal::recebeProtocolo(ElementoXml protNFe) {
    const TProcNFe protocolo = protocoloDe(protNFe);
    if (protocolo.chNFe != Chave()) return false;
    // A denial may come without digest.
    const bool desteTexto = XmlEstaAssinado(XML) && (protocolo.digVal == NFe.signature.DigestValue ||
                                                        (protocolo.digVal.isEmpty() && cStatDenegada(protocolo.cStat)));
    // The protocol is for another signed version of this invoice, as when it was generated again
    // after sending. That version is loaded back in place of the present one, so that text, data
    // and protocol agree.
    if (!desteTexto) {
        // A stored file without a signature has an empty digest too and would match by mistake.
        if (protocolo.digVal.isEmpty()) return false;
        const QByteArray anterior = textoComResumo(componente_->Configuracoes.Arquivos.caminhoNFe(Chave()), protocolo.digVal);
        if (anterior.isEmpty()) return false;
        LerXML(anterior);
    }
    const XmlGerado processada = GerarNFeProc(XML, protNFe.xml());
    if (processada.xml.isEmpty()) return false;
    XML = processada.xml;
    NFe.procNFe = protocolo;
    return true;
}

NotaFiscal& TNotasFiscais::Add() {
    const ConfiguracoesNFe& conf = componente_.Configuracoes;
    TNFe& nova = notas_.emplace_back(componente_).NFe;
    nova.infNFe.Versao = VersaoDFToDbl(conf.Geral.VersaoDF);
    nova.Ide.cUF = conf.WebServices.UFCodigo();
    nova.Ide.modelo = conf.modelo();
    nova.Ide.tpAmb = conf.WebServices.Ambiente;
    // tipoDeEmissao has already turned teSCAN into the state's SVC, which Geral.FormaEmissao has
    // not.
    nova.Ide.tpEmis = conf.tipoDeEmissao();
    nova.Ide.tpNF = tnSaida;
    nova.Ide.indPag = ipVista;
    nova.Ide.verProc = "FiscNFe";
    return notas_.back();
}

NotaFiscal& TNotasFiscais::operator[](int i) {
    // This relies on falha to throw, as the access below is unchecked.
    if (i < 0 || i >= Count()) componente_.falha("Nenhuma nota fiscal carregada nesta posição da lista.");
    return notas_[size_t(i)];
}

NotaFiscal* TNotasFiscais::daChave(const QString& chave) {
    // The key may come with its "NFe" prefix, as letters are dropped. If it is loaded twice, the
    // first invoice is given.
    const auto nota = std::ranges::find(notas_, soDigitos(chave), &NotaFiscal::Chave);
    return nota == notas_.end() ? nullptr : &*nota;
}

bool TNotasFiscais::LoadFromFile(const QString& arquivo) {
    LoadFromString(componente_.registrando([&] { return leArquivoFiscal(arquivo); }));
    notas_.back().NomeArq = caminho(arquivo);
    return true;
}

bool TNotasFiscais::LoadFromString(const QByteArray& xml) {
    // Read outside the list, so a text that fails adds nothing, and after success LoadFromFile
    // finds the new invoice at the end.
    NotaFiscal nota(componente_);
    nota.LerXML(xml);
    notas_.push_back(std::move(nota));
    return true;
}

// An exception ends the loop: the invoices before it keep their new XML, those after it are
// untouched. The loops below behave alike.
void TNotasFiscais::GerarNFe() { std::ranges::for_each(notas_, &NotaFiscal::GerarXML); }

void TNotasFiscais::Assinar() { std::ranges::for_each(notas_, &NotaFiscal::Assinar); }

void TNotasFiscais::Validar() { std::ranges::for_each(notas_, &NotaFiscal::Validar); }

void TNotasFiscais::GravarXML() {
    for (NotaFiscal& nota : notas_) nota.GravarXML();
}

void TNotasFiscais::Imprimir() { std::ranges::for_each(notas_, &NotaFiscal::Imprimir); }

void TNotasFiscais::ImprimirPDF() { std::ranges::for_each(notas_, &NotaFiscal::ImprimirPDF); }
