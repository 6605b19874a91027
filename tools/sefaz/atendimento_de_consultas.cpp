#include "atendimento.h"
#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/texto.h"
#include "platform/files/gzip.h"

namespace {

struct Distribuivel {
    QString esquema, chave;
    QByteArray xml;
};

// The documents in which the company takes part, by NSU: the running part of their protocol.
std::map<qint64, Distribuivel> documentosDe(const ArquivoDaSefaz& arquivo, const QString& cnpj) {
    std::map<qint64, Distribuivel> documentos;
    const auto junta = [&](const char* esquema, const QString& chave, ElementoXml raiz, const char* retorno) {
        documentos[textoDe(raiz[retorno].procura("nProt")).right(10).toLongLong()] = {esquema, chave, raiz.xml()};
    };
    for (const QString& chave : arquivo.nomes(ArquivoDaSefaz::Notas)) {
        const auto nota = arquivo.busca(ArquivoDaSefaz::Notas, chave);
        const ElementoXml inf = nota->raiz()["NFe"]["infNFe"];
        if (cnpjOuCpfDe(inf["emit"]) != cnpj && cnpjOuCpfDe(inf["dest"]) != cnpj) continue;
        junta("procNFe_v4.00.xsd", chave, nota->raiz(), "protNFe");
        for (const QString& evento : arquivo.nomes(ArquivoDaSefaz::Eventos, "??????" + chave + "??"))
            junta("procEventoNFe_v1.00.xsd", chave, arquivo.busca(ArquivoDaSefaz::Eventos, evento)->raiz(), "retEvento");
    }
    return documentos;
}

// All that a recipient gets of an invoice that he has not acknowledged.
Distribuivel resumoDe(const ArquivoDaSefaz& arquivo, const QString& chave) {
    const auto nota = arquivo.busca(ArquivoDaSefaz::Notas, chave);
    const ElementoXml inf = nota->raiz()["NFe"]["infNFe"];
    QByteArray campos = campoXml("chNFe", chave) + campoCnpjOuCpf(cnpjOuCpfDe(inf["emit"]));
    for (const char* campo : {"xNome", "IE", "dhEmi", "tpNF", "vNF", "dhRecbto", "nProt"})
        campos += campoXml(campo, textoDe(nota->raiz().procura(campo)));
    return {"resNFe_v1.01.xsd", chave, documentoFiscal("resNFe", "1.01", campos + campoXml("cSitNFe", 1))};
}

}  // namespace

QByteArray respondeConsulta(const Atendimento& a) {
    const QString chave = soDigitos(textoDe(a.pedido["chNFe"]));
    const auto responde = [&](const Veredito& veredito, const QByteArray& resto = {}) {
        const QByteArray campos = a.abertura() + veredito.xml() + campoXml("cUF", a.cUF()) + a.agora("dhRecbto") + campoXml("chNFe", chave);
        return documentoFiscal("retConsSitNFe", "4.00", campos + resto);
    };
    if (const Recusa recusa = a.recusaGeral("consSitNFe_v4.00.xsd")) return responde(*recusa);
    const Recusa ditada = a.recusaDaCena();
    if (ditada && !cStatCancelada(ditada->cStat)) return responde(*ditada);
    const auto nota = a.arquivo.busca(ArquivoDaSefaz::Notas, chave);
    if (!nota) return responde(cStatNaoConsta);

    const ElementoXml protocolo = nota->raiz()["protNFe"];
    if (a.cena.efeito == "atraso") return responde(protocoloDe(protocolo).cStat, protocolo.xml());
    QByteArray eventos;
    for (const QString& nome : a.arquivo.nomes(ArquivoDaSefaz::Eventos, "??????" + chave + "??"))
        eventos += a.arquivo.busca(ArquivoDaSefaz::Eventos, nome)->raiz().xml();
    return responde(ditada.value_or(a.arquivo.situacao(chave)), protocolo.xml() + eventos);
}

QByteArray respondeStatus(const Atendimento& a) {
    const Veredito veredito = a.recusaGeral("consStatServ_v4.00.xsd").value_or(a.recusaDaCena().value_or(cStatEmOperacao));
    return documentoFiscal(
        "retConsStatServ", "4.00", a.abertura() + veredito.xml() + campoXml("cUF", a.cUF()) + a.agora("dhRecbto") + campoXml("tMed", 1));
}

QByteArray distribui(const Atendimento& a) {
    constexpr int maiorLote = 50;
    Recusa recusa = a.recusaGeral("distDFeInt_v1.01.xsd");
    if (!recusa) recusa = a.recusaDaCena();
    const auto documentos = recusa ? std::map<qint64, Distribuivel>() : documentosDe(a.arquivo, cnpjOuCpfDe(a.pedido));
    const QString chave = textoDe(a.pedido["consChNFe"]);
    const qint64 unico = textoDe(a.pedido["consNSU"]).toLongLong();
    qint64 ultimo = textoDe(a.pedido["distNSU"]).toLongLong();
    QByteArrayList lote;
    for (const auto& [nsu, inteiro] : documentos) {
        const bool resumido = a.cena.efeito == "resumo" && inteiro.esquema.startsWith("procNFe");
        const Distribuivel documento = resumido ? resumoDe(a.arquivo, inteiro.chave) : inteiro;
        const bool pedido = a.pedido["distNSU"] ? nsu > ultimo : nsu == unico || documento.chave == chave;
        if (!pedido || lote.size() == maiorLote) continue;
        ultimo = nsu;
        const QByteArray atributos = atributoXml("NSU", comZeros(nsu, 15)) + atributoXml("schema", documento.esquema);
        lote << grupoXml("docZip", comprimeGzip(documento.xml).toBase64(), atributos);
    }
    const Veredito veredito = recusa.value_or(lote.isEmpty() ? cStatNenhumDocumento : cStatDocumentosLocalizados);
    const QByteArray campos = a.abertura() + veredito.xml() + a.agora("dhResp") + campoXml("ultNSU", comZeros(ultimo, 15)) +
                              campoXml("maxNSU", comZeros(documentos.empty() ? 0 : documentos.rbegin()->first, 15));
    return documentoFiscal("retDistDFeInt", "1.01", campos + (lote.isEmpty() ? QByteArray() : grupoXml("loteDistDFeInt", lote.join())));
}
