/*
 * Builds the access key and the unsigned XML of a road manifest. The helpers write the groups from
 * the struct's fields, and xml() joins them in the sequence the layout prescribes, then adds the
 * QR code beside the main group. The key is computed afresh at each use from state, date, issuer
 * and numbers, so those fields must not change between storing the key and sending the text.
 */
#include "manifesto.h"

#include <QRegularExpression>

#include "fiscal/nfe-component/xml_fiscal.h"
#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/xml/xml_text.h"
#include "platform/base/texto.h"

namespace {

constexpr int modelo = 58, emissaoNormal = 1, rodoviario = 1, aplicativoProprio = 0;
constexpr char16_t versao[] = u"3.00";

QByteArray espacoDeNomes() { return atributoXml("xmlns", u"http://www.portalfiscal.inf.br/mdfe"); }

QByteArray texto(QByteArrayView nome, const QString& valor, int tamanho = 60) {
    // Trimmed after the cut, since cutting at the limit can leave a blank at the end.
    return campoXml(nome, FiltrarTextoXML(valor).left(tamanho).trimmed());
}

QByteArray digitos(QByteArrayView nome, const QString& valor) { return campoXml(nome, soDigitos(valor)); }

QByteArray ide(const Manifesto& m) {
    // Code and check digit are cut from the finished key, so they agree with the Id: of its 44
    // digits, counted from 0, 35 to 42 are the code and 43 is the check digit.
    const QString chave = m.chave();
    return grupoXml("ide",
        campoXml("cUF", m.cUF()) + campoXml("tpAmb", codigo(m.tpAmb)) + campoXml("tpEmit", m.tpEmit) + campoXml("mod", modelo) +
            campoXml("serie", m.serie) + campoXml("nMDF", m.nMDF) + campoXml("cMDF", chave.mid(35, 8)) + campoXml("cDV", chave.right(1)) +
            campoXml("modal", rodoviario) + campoXml("dhEmi", dataHoraDoEstado(m.dhEmi, m.cUF())) + campoXml("tpEmis", emissaoNormal) +
            campoXml("procEmi", aplicativoProprio) + campoXml("verProc", u"1.0") + campoXml("UFIni", m.UFIni) + campoXml("UFFim", m.UFFim) +
            grupoXml("infMunCarrega", campoXml("cMunCarrega", m.carrega.codigo) + texto("xMunCarrega", m.carrega.nome)));
}

QByteArray grupoDoEmitente(const Manifesto::Emitente& e) {
    // The number drops leading zeros and comZeros restores them: 01310-100 becomes 1310100, then
    // 01310100. A missing or zero postcode gives an empty value.
    const int cep = soDigitos(e.CEP).toInt();
    const QByteArray endereco = texto("xLgr", e.xLgr) + texto("nro", e.nro) + texto("xBairro", e.xBairro) +
                                campoXml("cMun", e.municipio.codigo) + texto("xMun", e.municipio.nome) +
                                campoXml("CEP", cep ? comZeros(cep, 8) : QString()) + campoXml("UF", e.UF) + digitos("fone", e.fone);
    return grupoXml("emit", digitos("CNPJ", e.CNPJ) + digitos("IE", e.IE) + texto("xNome", e.xNome) + texto("xFant", e.xFant) +
                                grupoXml("enderEmit", endereco));
}

QByteArray rodo(const Manifesto& m) {
    static const QRegularExpression pontuacao("[^A-Z0-9]");
    QByteArray antt = digitos("RNTRC", m.RNTRC);
    // The CIOT travels with the issuer's CNPJ; when it holds no digits the whole group is omitted.
    if (!soDigitos(m.CIOT).isEmpty()) antt += grupoXml("infCIOT", digitos("CIOT", m.CIOT) + digitos("CNPJ", m.emitente.CNPJ));
    const Manifesto::Veiculo& v = m.veiculo;
    // Upper case comes first, because the pattern would delete small letters: abc-1d23 becomes
    // ABC1D23.
    const QByteArray tracao = campoXml("cInt", u"001") + campoXml("placa", v.placa.toUpper().remove(pontuacao)) +
                              digitos("RENAVAM", v.RENAVAM) + campoXml("tara", v.tara) + campoXml("capKG", v.capKG) +
                              campoXml("capM3", v.capM3) +
                              grupoXml("condutor", texto("xNome", m.nomeDoCondutor) + digitos("CPF", m.cpfDoCondutor)) +
                              campoXml("tpRod", comZeros(v.tpRod, 2)) + campoXml("tpCar", comZeros(v.tpCar, 2)) + campoXml("UF", v.UF);
    return grupoXml("rodo", (antt.isEmpty() ? antt : grupoXml("infANTT", antt)) + grupoXml("veicTracao", tracao));
}

QByteArray carga(const Manifesto& m) {
    const QByteArray descarga = campoXml("cMunDescarga", m.descarga.codigo) + texto("xMunDescarga", m.descarga.nome) +
                                grupoXml("infNFe", digitos("chNFe", m.chNFe));
    // The count is fixed at 1 because the group above writes a single chNFe; the two must change
    // together.
    const QByteArray totais = campoXml("qNFe", 1) + campoXml("vCarga", m.vCarga.comPonto(2)) + campoXml("cUnid", comZeros(m.cUnid, 2)) +
                              campoXml("qCarga", m.qCarga.comPonto(4));
    const QByteArray informacao = texto("infCpl", m.infCpl, 5000);
    return grupoXml("infDoc", grupoXml("infMunDescarga", descarga)) + grupoXml("tot", totais) +
           (informacao.isEmpty() ? informacao : grupoXml("infAdic", informacao));
}

}  // namespace

QString Manifesto::chave() const {
    constexpr int zero = -2;  // a plain 0 would draw a code, and another at each call
    return GerarChaveAcesso(cUF(), dhEmi.date(), emitente.CNPJ, serie, nMDF, emissaoNormal, cMDF ? cMDF : zero, modelo);
}

QByteArray Manifesto::xml() const {
    const QByteArray grupos =
        ide(*this) + grupoDoEmitente(emitente) + grupoXml("infModal", rodo(*this), atributoXml("versaoModal", versao)) + carga(*this);
    const QString qrCode = "https://dfe-portal.svrs.rs.gov.br/mdfe/qrCode?chMDFe=" + chave() + "&tpAmb=" + codigo(tpAmb);
    // Preparar signs the element infMDFe, and the supplement with the QR code stands outside it.
    // The Id puts letters before the key, which readers strip with soDigitos.
    return grupoXml("MDFe",
        grupoXml("infMDFe", grupos, atributoXml("Id", "MDFe" + chave()) + atributoXml("versao", versao)) +
            grupoXml("infMDFeSupl", campoXml("qrCodMDFe", qrCode)),
        espacoDeNomes());
}

QByteArray documentoDoMDFe(QByteArrayView raiz, QByteArrayView conteudo) {
    // Serves both the requests and the stored mdfeProc, so a change of versao reaches them
    // together with the manifest.
    return grupoXml(raiz, conteudo, espacoDeNomes() + atributoXml("versao", versao));
}
