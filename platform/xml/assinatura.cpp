/*
 * Signs a child of the root and checks such signatures. Signing hashes the canonical element, puts
 * that digest into a SignedInfo, signs its canonical form and inserts the finished Signature into
 * the original bytes. Checking first verifies the shape and the reference by hand, then lets
 * xmlsec recompute the digest and the RSA signature with the key of the enclosed certificate. Both
 * begin with declaraId, which ties the Id to one element of the parsed document.
 */
#include "assinatura.h"

#include <openssl/err.h>
#include <xmlsec/crypto.h>
#include <xmlsec/errors.h>
#include <xmlsec/openssl/evp.h>
#include <xmlsec/xmldsig.h>

#include <QCryptographicHash>

#include "canonico.h"
#include "openssl_posse.h"

namespace {

constexpr char espacoDaAssinatura[] = "http://www.w3.org/2000/09/xmldsig#";
constexpr char formaCanonica[] = "http://www.w3.org/TR/2001/REC-xml-c14n-20010315";

QByteArray algoritmo(const char* elemento, const QByteArray& nome) { return "<" + QByteArray(elemento) + " Algorithm=\"" + nome + "\"/>"; }

// Called twice for one signature: first without value and KeyInfo, to obtain the SignedInfo to be
// signed, then complete. SignedInfo depends only on id and resumo, so it is the same in both;
// anything added to it must keep that true.
QByteArray textoDaAssinatura(const QString& id, const QString& resumo, const QString& valor, const QByteArray& keyInfo) {
    const QByteArray espaco = espacoDaAssinatura;
    const QByteArray transformacoes = algoritmo("Transform", espaco + "enveloped-signature") + algoritmo("Transform", formaCanonica);
    const QByteArray referencia =
        grupoXml("Transforms", transformacoes) + algoritmo("DigestMethod", espaco + "sha1") + grupoXml("DigestValue", resumo.toLatin1());
    const QByteArray assinado = algoritmo("CanonicalizationMethod", formaCanonica) + algoritmo("SignatureMethod", espaco + "rsa-sha1") +
                                grupoXml("Reference", referencia, atributoXml("URI", QString("#" + id)));
    return grupoXml("Signature", grupoXml("SignedInfo", assinado) + grupoXml("SignatureValue", valor.toLatin1()) + keyInfo,
        atributoXml("xmlns", QString(espacoDaAssinatura)));
}

void iniciaBiblioteca() {
    // Runs once per process, also with several threads. A failed start is remembered, so later
    // calls throw too instead of trying again.
    static const bool pronta = [] {
        const bool iniciou = xmlSecInit() >= 0 && xmlSecOpenSSLInit() >= 0;
        xmlSecErrorsDefaultCallbackEnableOutput(0);
        return iniciou;
    }();
    if (!pronta) throw Erro("Não foi possível iniciar a biblioteca de assinatura digital.");
}

// Works with this key only, and refuses references to outside the document and all other algorithms.
Posse<xmlSecDSigCtx, xmlSecDSigCtxDestroy> contextoCom(const Certificado& certificado) {
    iniciaBiblioteca();
    Posse<xmlSecDSigCtx, xmlSecDSigCtxDestroy> contexto(xmlSecDSigCtxCreate(nullptr));
    contexto->signKey = xmlSecKeyCreate();
    // Adopting takes over a reference to the key, hence the duplicate: the context releases its
    // own and the certificate keeps the other.
    xmlSecKeySetValue(contexto->signKey, xmlSecOpenSSLEvpKeyAdopt(xmlSecOpenSSLEvpKeyDup(certificado.chave())));
    contexto->flags |= XMLSEC_DSIG_FLAGS_USE_VISA3D_HACK;  // the reference is a plain Id, never an XPointer expression
    contexto->enabledReferenceUris = xmlSecTransformUriTypeSameDocument;
    // As long as such a list is empty xmlsec accepts every registered transform, so these calls
    // are what restricts it. The digest method counts among the reference transforms.
    for (const auto permitida : {xmlSecTransformEnvelopedId, xmlSecTransformInclC14NId, xmlSecOpenSSLTransformSha1Id})
        xmlSecDSigCtxEnableReferenceTransform(contexto.get(), permitida);
    for (const auto permitida : {xmlSecTransformInclC14NId, xmlSecOpenSSLTransformRsaSha1Id})
        xmlSecDSigCtxEnableSignatureTransform(contexto.get(), permitida);
    return contexto;
}

// Only this element answers to its `Id`, so that a reference cannot be led to a namesake.
QString declaraId(const DocumentoXml& documento, std::string_view elemento) {
    const ElementoXml alvo = documento.raiz()[elemento];
    const QString id = alvo.atributo("Id");
    if (id.isEmpty())
        throw ErroDeAssinatura(ErroDeAssinatura::ForaDoPadrao, "O XML não tem o elemento " + QString(elemento.data()) + " com seu Id.");
    xmlAttr* atributo = xmlHasProp(alvo.nativo(), BAD_CAST "Id");
    const QByteArray nome = id.toUtf8();
    // An attribute that is already registered is accepted, so the same document can pass here
    // twice. xmlAddID returns null when another attribute holds the name.
    if (xmlGetID(documento.nativo(), BAD_CAST nome.data()) != atributo &&
        !xmlAddID(nullptr, documento.nativo(), BAD_CAST nome.data(), atributo))
        throw ErroDeAssinatura(ErroDeAssinatura::ForaDoPadrao, "O Id " + id + " aparece mais de uma vez no XML.");
    return id;
}

}  // namespace

// Signing needs no more than libxml2 and OpenSSL, which is much quicker; xmlsec, which checks, thus shares no mistake with it.
QByteArray assinaXml(const QByteArray& xml, std::string_view elemento, const Certificado& certificado) {
    const DocumentoXml documento(xml);
    const QString id = declaraId(documento, elemento);
    const ElementoXml alvo = documento.raiz()[elemento];
    // Must be taken before the element is replaced in the tree below.
    const QString resumo = QCryptographicHash::hash(canonico(alvo), QCryptographicHash::Sha1).toBase64();

    // SignedInfo inherits the root's name spaces, so it is canonicalised under that root, in the place of the signed element.
    const DocumentoXml molde(textoDaAssinatura(id, resumo, {}, {}));
    const ElementoXml assinatura(xmlDocCopyNode(molde.raiz().nativo(), documento.nativo(), 1));
    // The copy now belongs to the document, and the old element is freed: alvo must not be used
    // from here on.
    xmlFreeNode(xmlReplaceNode(alvo.nativo(), assinatura.nativo()));
    const QString valor = certificado.assinaSha1(canonico(assinatura["SignedInfo"])).toBase64();

    const QByteArray keyInfo = grupoXml("KeyInfo", grupoXml("X509Data", grupoXml("X509Certificate", certificado.der().toBase64())));
    // The insertion goes into the caller's bytes, not into a rewritten tree, so the rest stays as
    // it was. The last "</" opens the root's end tag, which makes the signature its last child.
    return QByteArray(xml).insert(xml.lastIndexOf("</"), textoDaAssinatura(id, resumo, valor, keyInfo));
}

Certificado confereAssinatura(const DocumentoXml& documento, std::string_view elemento) {
    const QString id = declaraId(documento, elemento);
    const ElementoXml assinatura = documento.raiz()["Signature"];
    const auto referencias = assinatura["SignedInfo"].filhos("Reference");
    const QByteArray der = QByteArray::fromBase64(assinatura["KeyInfo"]["X509Data"]["X509Certificate"].texto().toLatin1());
    const ErroDeAssinatura foraDoPadrao(ErroDeAssinatura::ForaDoPadrao, "A assinatura digital falta ou está fora do padrão.");
    // xmlsec verifies whatever the signature refers to, so the single reference has to be matched
    // here to the element that the caller asked about. Missing parts read as empty and end here as
    // well.
    if (referencias.size() != 1 || referencias[0].atributo("URI") != "#" + id || der.isEmpty()) throw foraDoPadrao;

    const Certificado certificado = Certificado::publico(der);
    const auto contexto = contextoCom(certificado);
    const bool lida = xmlSecDSigCtxVerify(contexto.get(), assinatura.nativo()) >= 0;
    // OpenSSL keeps errors in a queue per thread; left there, they could be taken for the failure
    // of a later call.
    ERR_clear_error();
    if (!lida) throw foraDoPadrao;
    // A negative result above means that the signature could not be processed; this status means
    // that it was, but the digest or the RSA value differs.
    if (contexto->status != xmlSecDSigStatusSucceeded)
        throw ErroDeAssinatura(ErroDeAssinatura::NaoConfere, "A assinatura digital não confere com o conteúdo do XML.");
    return certificado;
}

// Reads the digest as written, without computing or checking it.
QString resumoAssinado(ElementoXml assinado) { return assinado["Signature"]["SignedInfo"]["Reference"]["DigestValue"].texto().trimmed(); }
