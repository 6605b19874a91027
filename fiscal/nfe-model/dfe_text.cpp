#include "dfe_text.h"

#include <QRegularExpression>

#include "nfe_proc.h"
#include "platform/base/texto.h"
#include "platform/xml/xml.h"

namespace {

struct Algoritmos {
    const char *assinatura, *resumo;
};

Algoritmos algoritmosDe(QCryptographicHash::Algorithm resumo) {
    if (resumo == QCryptographicHash::Sha256)
        return {"http://www.w3.org/2001/04/xmldsig-more#rsa-sha256", "http://www.w3.org/2001/04/xmlenc#sha256"};
    if (resumo == QCryptographicHash::Sha512)
        return {"http://www.w3.org/2001/04/xmldsig-more#rsa-sha512", "http://www.w3.org/2001/04/xmlenc#sha512"};
    return {"http://www.w3.org/2000/09/xmldsig#rsa-sha1", "http://www.w3.org/2000/09/xmldsig#sha1"};
}

QByteArray metodo(const QByteArray& tag, const char* algoritmo) { return '<' + tag + " Algorithm=\"" + algoritmo + "\" />"; }

QByteArray elementoDaAssinatura(
    const TSignature& valores, const Algoritmos& algoritmos, bool comX509, const QByteArray& idDaAssinatura, const QByteArray& idDoValor) {
    constexpr char canonico[] = "http://www.w3.org/TR/2001/REC-xml-c14n-20010315";
    const QByteArray transformacoes =
        metodo("Transform", "http://www.w3.org/2000/09/xmldsig#enveloped-signature") + metodo("Transform", canonico);
    const QByteArray referencia = grupoXml("Transforms", transformacoes) + metodo("DigestMethod", algoritmos.resumo) +
                                  grupoXml("DigestValue", escapaXml(valores.DigestValue));
    const QByteArray assinado = metodo("CanonicalizationMethod", canonico) + metodo("SignatureMethod", algoritmos.assinatura) +
                                grupoXml("Reference", referencia, atributoXml("URI", valores.URI));
    const QByteArray certificado = comX509 ? grupoXml("X509Data", grupoXml("X509Certificate", escapaXml(valores.X509Certificate))) : "";
    return grupoXml("Signature",
        grupoXml("SignedInfo", assinado) + grupoXml("SignatureValue", escapaXml(valores.SignatureValue), idDoValor) +
            grupoXml("KeyInfo", certificado),
        " xmlns=\"http://www.w3.org/2000/09/xmldsig#\"" + idDaAssinatura);
}

QByteArray trechoEntre(const QByteArray& texto, const QByteArray& abertura, const QByteArray& fecho) {
    const qsizetype inicio = texto.indexOf(abertura);
    const qsizetype fim = inicio < 0 ? -1 : texto.indexOf(fecho, inicio);
    return fim < 0 ? QByteArray() : texto.mid(inicio, fim + fecho.size() - inicio);
}

// With any prefix and in any letter case. Latin-1 keeps every byte in its place.
QByteArray conteudoDoGrupo(const QByteArray& xml, const QByteArray& grupo) {
    const QString nome = "(?:\\w+:)?" + QRegularExpression::escape(QString::fromLatin1(grupo));
    const QRegularExpression elemento('<' + nome + "(?:\\s[^>]*)?>(.*?)</" + nome + '>',
        QRegularExpression::CaseInsensitiveOption | QRegularExpression::DotMatchesEverythingOption);
    return elemento.match(QString::fromLatin1(xml)).captured(1).toLatin1();
}

}  // namespace

bool XmlEstaAssinado(const QByteArray& xml) {
    constexpr QByteArrayView marca = "<signature";
    for (qsizetype i = xml.size() - marca.size(); i >= 0; --i)
        if (xml[i] == '<' && (xml[i + 1] | ' ') == 's' &&
            marca.compare(QByteArrayView(xml).sliced(i, marca.size()), Qt::CaseInsensitive) == 0)
            return true;
    return false;
}

QString EncontrarURI(const QByteArray& xml, const QByteArray& elemento, const QByteArray& atributo) {
    const qsizetype inicio = elemento.isEmpty() ? 0 : xml.indexOf('<' + elemento);
    const qsizetype nome = inicio < 0 ? -1 : xml.indexOf(atributo + '=', inicio);
    if (nome < 0) return {};
    const qsizetype abre = xml.indexOf('"', nome);
    if (abre < 0) throw Erro("Não encontrei inicio do URI: aspas inicial");
    const qsizetype fecha = xml.indexOf('"', abre + 1);
    if (fecha < 0) throw Erro("Não encontrei inicio do URI: aspas final");
    return QString::fromUtf8(xml.mid(abre + 1, fecha - abre - 1));
}

QByteArray ObterDFeXML(const QByteArray& xml, const QByteArray& grupo, const QByteArray& espacoDeNomes) {
    QByteArray documento = trechoEntre(xml, '<' + grupo + " xmlns", "</" + grupo + '>');
    if (documento.isEmpty()) {
        const QByteArray conteudo = conteudoDoGrupo(xml, grupo);
        if (conteudo.isEmpty()) return {};
        documento = grupoXml(grupo, conteudo, atributoXml("xmlns", QString::fromUtf8(espacoDeNomes)));
    }
    return trechoEntre(xml, "<?xml", "?>") + documento;
}

QByteArray SignatureElement(
    const QString& URI, bool comX509, const QByteArray& idDaAssinatura, QCryptographicHash::Algorithm resumo, const QByteArray& idDoValor) {
    TSignature semValores;
    if (!URI.isEmpty()) semValores.URI = '#' + URI;
    return elementoDaAssinatura(semValores, algoritmosDe(resumo), comX509, idDaAssinatura, idDoValor);
}

QByteArray GerarSignature(const TSignature& assinatura) {
    return elementoDaAssinatura(assinatura, algoritmosDe(QCryptographicHash::Sha1), true, {}, {});
}

QString CalcularHashCSRT(const QString& CSRT, const QString& chave) {
    return QString::fromLatin1(QCryptographicHash::hash(para1252(CSRT + chave), QCryptographicHash::Sha1).toBase64());
}
