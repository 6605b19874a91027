// What stands outside the signed <infNFe>: QR code, signature and protocol.

#include "fiscal/nfe-model/nfe_proc.h"
#include "nfe_groups.h"

namespace {

// Takes out one occurrence only and leaves a text without the mark as it is.
void removePrimeiro(QString& texto, QStringView marca) {
    if (const qsizetype onde = texto.indexOf(marca); onde >= 0) texto.remove(onde, marca.size());
}

void qrCode(XmlNFe& x, QString& endereco) {
    // The oldest form of the address has "&" between its parameters and goes as CDATA.
    if (x.le || endereco.contains("?p=") || endereco.contains("]]>")) {
        // A "]]>" inside the address would end a CDATA section early, so such an address takes
        // this path too.
        x.textoIntacto("qrCode", endereco);
    } else if (const auto campo = x.grupo("qrCode")) {
        x.acrescenta("<![CDATA[" + endereco.toUtf8() + "]]>");
    }
    // Strips the marks if they came through as text, so the model holds the bare address. The
    // length check after it then leaves out their 12 characters, 9 in front and 3 behind.
    if (x.le) {
        removePrimeiro(endereco, u"<![CDATA[");
        removePrimeiro(endereco, u"]]>");
    }
    x.alertaDeTamanho("ZX02", "qrCode", endereco, 60, 1000);
}

bool levaAssinatura(const TSignature& assinatura, TFiscTagAssinatura opcao) {
    // Counts the empty parts, from 0 to 3. With 1 or 2 the signature is incomplete and goes out
    // under taSempre alone.
    const int vazios = assinatura.DigestValue.isEmpty() + assinatura.SignatureValue.isEmpty() + assinatura.X509Certificate.isEmpty();
    return opcao == taSempre || (opcao == taSomenteSeAssinada && vazios == 0) || (opcao == taSomenteParaNaoAssinada && vazios == 3);
}

void leAssinatura(XmlNFe& x, TSignature& assinatura) {
    const auto grupo = x.grupo("Signature");
    if (!grupo) return;
    // Cleared only once the element is found, so parts missing from it do not keep old values;
    // without the element the caller's signature stays.
    assinatura = {};
    if (const auto assinado = x.grupo("SignedInfo")) {
        if (const auto referencia = x.grupo("Reference")) {
            if (x.atributo("URI", assinatura.URI)) assinatura.URI = assinatura.URI.trimmed();
            x.textoIntacto("DigestValue", assinatura.DigestValue);
        }
    }
    x.textoIntacto("SignatureValue", assinatura.SignatureValue);
    if (const auto chave = x.grupo("KeyInfo")) {
        if (const auto dados = x.grupo("X509Data")) x.textoIntacto("X509Certificate", assinatura.X509Certificate);
    }
}

}  // namespace

void suplemento(XmlNFe& x, TinfNFeSupl& suplemento) {
    const auto grupo = x.grupo("infNFeSupl", !suplemento.qrCode.isEmpty());
    if (!grupo) return;
    qrCode(x, suplemento.qrCode);
    if (x.se(x.versao >= 400)) x.texto("ZX03", "urlChave", suplemento.urlChave, 21, 85, obrigatorio);
}

void assinatura(XmlNFe& x, TSignature& assinatura) {
    if (x.le) return leAssinatura(x, assinatura);
    if (!levaAssinatura(assinatura, x.opcoes.GerarTagAssinatura)) return;
    // Changes the model as well: the reference must point to the ID of this invoice, which
    // therefore has to be set before.
    assinatura.URI = '#' + x.nfe.infNFe.ID;
    x.acrescenta(GerarSignature(assinatura));
}

void protocolo(XmlNFe& x, TProcNFe& protocolo, QString versao, QString id) {
    const auto grupo = x.grupo("protNFe");
    if (!grupo) return;
    // versao and id are copies, so what a read puts into them is lost to the caller.
    x.atributo("versao", versao);
    const auto dados = x.grupo("infProt");
    if (!dados) return;
    if (!id.isEmpty()) x.atributo("Id", id);
    x.codigo("PR05", "tpAmb", protocolo.tpAmb, obrigatorio);
    x.textoIntacto("verAplic", protocolo.verAplic);
    x.textoIntacto("chNFe", protocolo.chNFe);
    x.dataHora(nullptr, "dhRecbto", protocolo.dhRecbto, obrigatorio, 310);
    x.textoIntacto("nProt", protocolo.nProt);
    x.textoIntacto("digVal", protocolo.digVal);
    x.inteiro("PR11", "cStat", protocolo.cStat, 1, 4, obrigatorio);
    x.textoIntacto("xMotivo", protocolo.xMotivo);
    // xMsg is filled only by the last line, so when reading into a fresh object a plain if on it
    // would skip both fields.
    if (!x.se(!protocolo.xMsg.isEmpty())) return;
    x.inteiro("PR14", "cMsg", protocolo.cMsg, 1, 4, obrigatorio);
    x.textoIntacto("xMsg", protocolo.xMsg);
}
