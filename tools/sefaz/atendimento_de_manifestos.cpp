#include "atendimento.h"
#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/xml/assinatura.h"

namespace {

QByteArray documento(const char* raiz, const QByteArray& conteudo) {
    return grupoXml(raiz, conteudo, atributoXml("xmlns", u"http://www.portalfiscal.inf.br/mdfe") + atributoXml("versao", u"3.00"));
}

// The statuses are the invoice's, under another name.
QByteArray situacao(const Veredito& veredito) { return veredito.xml().replace("da NF-e", "do MDF-e").replace("NF-e", "MDF-e"); }

Recusa confereNumero(const Atendimento& a, const QString& chave) {
    const QString usada = a.arquivo.nomes(ArquivoDaSefaz::Manifestos, "??????" + chave.mid(6, 28) + '*').value(0);
    if (usada.isEmpty()) return {};
    return usada == chave ? Veredito(cStatDuplicada) : Veredito(cStatDuplicadaComOutraChave, "[chMDFe:" + usada + "]");
}

Recusa confereTransporte(const Atendimento& a, const QString& chave) {
    const auto recusa = [](const char* cStat, const QString& motivo) { return Veredito(Cena{cStat, motivo}); };
    const ElementoXml inf = a.pedido["infMDFe"], rodo = inf["infModal"]["rodo"];
    if (!rodo || !a.esquemas.primeiraFalha(rodo, "mdfeModalRodoviario_v3.00.xsd").isEmpty())
        return recusa("580", "Falha no Schema XML especifico para o modal");
    if (!textoDe(a.pedido["infMDFeSupl"]["qrCodMDFe"]).endsWith("?chMDFe=" + chave + "&tpAmb=" + a.tpAmb))
        return recusa("481", "Parametro chMDFe do QR Code divergente do MDF-e");
    if (textoDe(rodo["veicTracao"]["tpRod"]) == "03" && !rodo["veicReboque"])
        return recusa("523", "Cavalo mecanico deve ter ao menos um reboque");
    if (textoDe(inf["ide"]["tpEmit"]) == "1" && !inf["seg"])
        return recusa("698", "Seguro da carga e obrigatorio para Prestador de Servico de Transporte no modal rodoviario");
    return {};
}

}  // namespace

QByteArray autorizaManifesto(const Atendimento& a) {
    const auto responde = [&](const Veredito& veredito, const QByteArray& protocolo = {}) {
        return documento("retMDFe",
            campoXml("tpAmb", a.tpAmb) + campoXml("cUF", a.cUF()) + campoXml("verAplic", u"SEFAZ-LOCAL") + situacao(veredito) + protocolo);
    };
    const ElementoXml inf = a.pedido["infMDFe"];
    const QString chave = inf.atributo("Id").mid(4);
    Recusa recusa = a.recusaGeral("mdfe_v3.00.xsd");
    if (!recusa) recusa = a.recusaDaCena();
    if (!recusa) recusa = confereAutor(a.pedido, "infMDFe", cnpjOuCpfDe(inf["emit"]));
    if (!recusa) recusa = confereChave(inf, "nMDF", "cMDF");
    if (!recusa) recusa = confereNumero(a, chave);
    if (!recusa) recusa = confereTransporte(a, chave);
    if (recusa) return responde(*recusa);

    const QByteArray campos = a.abertura() + campoXml("chMDFe", chave) + a.agora("dhRecbto") +
                              campoXml("nProt", a.arquivo.proximoNumero(a.cUF())) + campoXml("digVal", resumoAssinado(a.pedido)) +
                              situacao(100);
    const QByteArray protocolo = grupoXml("protMDFe", grupoXml("infProt", campos), atributoXml("versao", u"3.00"));
    a.arquivo.guarda(ArquivoDaSefaz::Manifestos, chave, documento("mdfeProc", a.pedido.xml() + protocolo));
    return responde(100, protocolo);
}

QByteArray respondeConsultaDoManifesto(const Atendimento& a) {
    const auto responde = [&](const Veredito& veredito, const QByteArray& protocolo = {}) {
        return documento("retConsSitMDFe", a.abertura() + situacao(veredito) + campoXml("cUF", a.cUF()) + protocolo);
    };
    if (const Recusa recusa = a.recusaGeral("consSitMDFe_v3.00.xsd")) return responde(*recusa);
    if (const Recusa recusa = a.recusaDaCena()) return responde(*recusa);
    const auto manifesto = a.arquivo.busca(ArquivoDaSefaz::Manifestos, textoDe(a.pedido["chMDFe"]));
    return manifesto ? responde(100, manifesto->raiz()["protMDFe"].xml()) : responde(cStatNaoConsta);
}

QByteArray respondeStatusDoManifesto(const Atendimento& a) {
    const Veredito veredito = a.recusaGeral("consStatServMDFe_v3.00.xsd").value_or(a.recusaDaCena().value_or(cStatEmOperacao));
    return documento("retConsStatServMDFe", a.abertura() + situacao(veredito) + campoXml("cUF", a.cUF()) + a.agora("dhRecbto"));
}
