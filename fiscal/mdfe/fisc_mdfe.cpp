/*
 * Signs, checks, stores, sends and recovers manifests at the tax authority. Preparar writes the
 * signed text to disk before Enviar transmits it, because a lost answer can later be settled only
 * against a stored copy. Enviar falls back on Recuperar when the authority reports a duplicate,
 * and on success both end in guardaAutorizado, which replaces the file with manifest plus
 * protocol. The path is derived from the key, so the steps meet on disk.
 */
#include "fisc_mdfe.h"

#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-services/canal_da_sefaz.h"
#include "platform/base/caminhos.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"
#include "platform/files/gzip.h"
#include "platform/xml/assinatura.h"

// One service call: operation, method, request schema, expected answer element and the status
// shown meanwhile, which also tells pergunta whether to compress.
struct TFiscMDFe::Servico {
    const char *operacao, *metodo, *esquema, *resposta;
    TStatusFiscNFe status;
};

namespace {

constexpr char esquemaDoManifesto[] = "mdfe_v3.00.xsd";
constexpr int cStatEncerrado = 132;

// One authoriser serves all states.
QString enderecoDe(const QString& operacao, TFiscTipoAmbiente ambiente) {
    if (const QString base = LeIni(iniDaNFe, "MDFe.*." + codigo(ambiente), "Base"); !base.isEmpty())
        return base + (base.endsWith('/') ? "" : "/") + operacao;
    return QString("https://%1.svrs.rs.gov.br/ws/%2/%2.asmx").arg(ambiente == taProducao ? "mdfe" : "mdfe-homologacao", operacao);
}

std::optional<DocumentoXml> guardadoEm(const QString& arquivo) {
    return existeArquivo(arquivo) ? std::optional(DocumentoXml(leArquivoFiscal(arquivo))) : std::nullopt;
}

}  // namespace

QByteArray TFiscMDFe::Preparar(const Manifesto& manifesto) {
    const QByteArray assinado = assinaXml(manifesto.xml(), "infMDFe", certificado(soDigitos(manifesto.emitente.CNPJ)));
    const DocumentoXml documento(assinado);
    // The main schema does not look inside the modal.
    const QStringList falhas = falhasDeEsquema(documento, esquemaDoManifesto) +
                               falhasDeEsquema(DocumentoXml(documento.raiz().procura("rodo").xml()), "mdfeModalRodoviario_v3.00.xsd");
    // Thrown before any file is touched, so a manifest that fails the schemas cannot displace a
    // stored one.
    if (!falhas.isEmpty()) falha(QString("Falha na validação do manifesto %1\n").arg(manifesto.nMDF) + falhas.join('\n'));

    // No text that has left is lost: the authority may yet authorise it.
    const QString chave = manifesto.chave(), arquivo = arquivoDe(chave);
    if (const auto anterior = guardadoEm(arquivo)) {
        // An authorised file is left as it is. If the new text is sent and reported as a
        // duplicate, Recuperar compares the stored one by its digest.
        if (anterior->raiz()["protMDFe"]) return assinado;
        // The earlier text is copied aside under its own digest before the next write replaces it,
        // so Recuperar can still match it.
        gravaArquivo(arquivoAoLado(chave, resumoAssinado(anterior->raiz())), leArquivo(arquivo));
    }
    gravaArquivo(arquivo, declaracaoXml + assinado);
    return assinado;
}

ProtocoloDoMDFe TFiscMDFe::Enviar(const QByteArray& assinado) {
    const DocumentoXml manifesto(assinado);
    const QString chave = soDigitos(manifesto.raiz()["infMDFe"].atributo("Id"));
    RespostaDoServico resposta;
    const DocumentoXml retorno =
        pergunta({"MDFeRecepcaoSinc", "mdfeRecepcao", esquemaDoManifesto, "retMDFe", stNFeRecepcao}, assinado, resposta);
    const ElementoXml infProt = retorno.raiz().procura("infProt");
    // From here cStat is that of the protocol, not of the outer answer, so the checks below and
    // the failure text speak of the manifest itself.
    if (infProt) resposta.le(infProt);
    if (infProt && cStatAutorizada(resposta.cStat)) return guardaAutorizado(chave, manifesto.raiz(), infProt);
    // The authority already holds this manifest, perhaps from a try whose answer was lost. When
    // Recuperar returns nothing, the duplicate is reported as a failure.
    if (resposta.cStat == cStatDuplicada)
        if (const auto protocolo = Recuperar(chave)) return *protocolo;
    falha(resposta.codigoEMotivo());
}

std::optional<ProtocoloDoMDFe> TFiscMDFe::Recuperar(const QString& chave) {
    const QByteArray pedido = documentoDoMDFe("consSitMDFe",
        campoXml("tpAmb", codigo(Configuracoes.WebServices.Ambiente)) + campoXml("xServ", u"CONSULTAR") + campoXml("chMDFe", chave));
    RespostaDoServico resposta;
    const DocumentoXml retorno =
        pergunta({"MDFeConsulta", "mdfeConsultaMDF", "consSitMDFe_v3.00.xsd", "retConsSitMDFe", stNFeConsulta}, pedido, resposta);
    if (resposta.cStat == cStatNaoConsta) return {};
    const ElementoXml infProt = retorno.raiz().procura("infProt");
    // A closed manifest was authorised earlier, so 132 is accepted too. The result still takes its
    // cStat from infProt, not from this outer answer.
    if (!infProt || !(cStatAutorizada(resposta.cStat) || resposta.cStat == cStatEncerrado)) falha(resposta.codigoEMotivo());

    // The key follows from the number, so only the digest tells that the authorised manifest is this one.
    const QString resumo = textoDe(infProt["digVal"]);
    // If text A was sent and text B then prepared under the same key, A lies in the side file.
    // When A's digest matches, it is rewritten under the main name with its protocol.
    for (const QString& arquivo : {arquivoDe(chave), arquivoAoLado(chave, resumo)})
        if (const auto guardado = guardadoEm(arquivo); guardado && resumoAssinado(guardado->raiz().procura("MDFe")) == resumo)
            return guardaAutorizado(chave, guardado->raiz().procura("MDFe"), infProt);
    falha(
        QString("A SEFAZ já autorizou um manifesto com este número (protocolo %1), mas o seu XML não está nesta estação.\n"
                "Repita o envio na estação que o enviou, ou inclua outro manifesto.")
            .arg(textoDe(infProt["nProt"])));
}

RespostaDoServico TFiscMDFe::StatusServico() {
    const QByteArray pedido =
        documentoDoMDFe("consStatServMDFe", campoXml("tpAmb", codigo(Configuracoes.WebServices.Ambiente)) + campoXml("xServ", u"STATUS"));
    RespostaDoServico resposta;
    pergunta({"MDFeStatusServico", "mdfeStatusServicoMDF", "consStatServMDFe_v3.00.xsd", "retConsStatServMDFe", stNFeStatusServico}, pedido,
        resposta);
    return resposta;
}

QString TFiscMDFe::arquivoDe(const QString& chave) const {
    const QString digitos = ExigeChaveSemLetras(chave);
    // Year and month are read from the key: in 352407... characters 2 to 5 give 24 and 07, so July
    // 2024. The folder month thus does not depend on today's date.
    const QDate mes(2000 + digitos.mid(2, 2).toInt(), digitos.mid(4, 2).toInt(), 1);
    return Configuracoes.Arquivos.GetPathNFe(mes, ExtrairCNPJCPFChaveAcesso(digitos), {}, 58) + digitos + "-mdfe.xml";
}

QString TFiscMDFe::arquivoAoLado(const QString& chave, const QString& resumo) const {
    // Base64 may contain a slash, which a file name cannot hold, so the digest is written in hex:
    // +/8= becomes fbff.
    return arquivoDe(chave) + '.' + QByteArray::fromBase64(resumo.toLatin1()).toHex();
}

DocumentoXml TFiscMDFe::pergunta(const Servico& servico, const QByteArray& xml, RespostaDoServico& resposta) {
    const QString espaco = QString("http://www.portalfiscal.inf.br/mdfe/wsdl/") + servico.operacao;
    // Only the sending service gets its body compressed and in Base64; the plain text still goes
    // along as .xml.
    const QByteArray dados = servico.status == stNFeRecepcao ? comprimeGzip(xml).toBase64() : xml;
    return CanalDaSefaz(*this).chama({.nome = servico.operacao,
                                         .status = servico.status,
                                         .xml = xml,
                                         .esquema = servico.esquema,
                                         .endereco = enderecoDe(servico.operacao, Configuracoes.WebServices.Ambiente),
                                         .acao = espaco + '/' + servico.metodo,
                                         .corpo = grupoXml("mdfeDadosMsg", dados, atributoXml("xmlns", espaco)),
                                         .resposta = servico.resposta},
        resposta);
}

ProtocoloDoMDFe TFiscMDFe::guardaAutorizado(const QString& chave, ElementoXml manifesto, ElementoXml infProt) {
    // infProt.pai() is the enclosing protocol element, the one Preparar looks for to recognise an
    // authorised file.
    gravaArquivo(arquivoDe(chave), declaracaoXml + documentoDoMDFe("mdfeProc", manifesto.xml() + infProt.pai().xml()));
    return {chave, textoDe(infProt["nProt"]), inteiroDe(infProt["cStat"]), textoDe(infProt["xMotivo"])};
}

void TFiscMDFe::mudaStatus(TStatusFiscNFe status) {
    static const QMap<TStatusFiscNFe, QString> textos{{stNFeStatusServico, "Consulta Status do Serviço..."},
        {stNFeRecepcao, "Enviando MDFe, Aguarde..."}, {stNFeConsulta, "Consultando MDFe, Aguarde..."}};
    // A status outside the map yields an empty text, which tells the listener that the wait is
    // over.
    if (OnStatusChange) OnStatusChange(textos.value(status));
}
