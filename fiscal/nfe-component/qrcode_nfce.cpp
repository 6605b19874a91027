#include "qrcode_nfce.h"

#include <QCryptographicHash>

#include "enderecos_sefaz.h"
#include "platform/base/ini.h"
#include "platform/base/texto.h"

namespace {

int versaoDoQRCode(const TGeralConf& geral) {
    for (const int fixada : {LeIni(iniDaNFe, "Geral", "VersaoQRCode").toInt(), int(geral.VersaoQRCode)})
        if (fixada == 2 || fixada == 3) return fixada;
    return geral.IdCSC.trimmed().toInt() > 0 ? 2 : 3;
}

QStringList fechoDaVersao2(QStringList parametros, const TNFe& nota, const TGeralConf& geral) {
    if (geral.IdCSC.trimmed().toInt() <= 0 || geral.CSC.trimmed().isEmpty())
        throw Erro("Informe o CSC (código de segurança do contribuinte) e seu identificador para gerar o QR Code da NFC-e.");
    if (nota.Ide.tpEmis == teOffLine) parametros << nota.signature.DigestValue.toLatin1().toHex().toUpper();
    parametros << QString::number(geral.IdCSC.trimmed().toInt());
    return parametros
           << QCryptographicHash::hash((parametros.join('|') + geral.CSC.trimmed()).toUtf8(), QCryptographicHash::Sha1).toHex().toUpper();
}

// Kind and document; the code has room for digits only.
QStringList destinatario(const TDest& dest) {
    const QString documento = soDigitos(dest.CNPJCPF), estrangeiro = dest.idEstrangeiro.trimmed();
    if (!documento.isEmpty()) return {documento.size() == 11 ? "2" : "1", documento};
    if (estrangeiro == soDigitos(estrangeiro) && estrangeiro.size() >= 3 && estrangeiro.size() <= 14) return {"3", estrangeiro};
    return {"", ""};
}

QStringList fechoDaVersao3(QStringList parametros, const TNFe& nota, const Certificado& certificado) {
    if (nota.Ide.tpEmis != teOffLine) return parametros;
    parametros << destinatario(nota.Dest);
    return parametros << certificado.assinaSha1(parametros.join('|').toUtf8()).toBase64();
}

}  // namespace

TinfNFeSupl suplementoDaNFCe(const TNFe& nota, const TGeralConf& geral, const Certificado& certificado) {
    const int versao = versaoDoQRCode(geral);
    QStringList parametros{soDigitos(nota.infNFe.ID), QString::number(versao), codigo(nota.Ide.tpAmb)};
    if (nota.Ide.tpEmis == teOffLine) parametros << comZeros(nota.Ide.dEmi.date().day(), 2) << nota.Total.ICMSTot.vNF.comPonto(2);
    parametros = versao == 2 ? fechoDaVersao2(parametros, nota, geral) : fechoDaVersao3(parametros, nota, certificado);
    const QString uf = CUFtoUF(nota.Ide.cUF);
    return {enderecoDoQRCode(uf, nota.Ide.tpAmb) + "?p=" + parametros.join('|'), enderecoDaConsultaPorChave(uf, nota.Ide.tpAmb)};
}
