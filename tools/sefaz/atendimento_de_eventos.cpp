#include "atendimento.h"
#include "fiscal/nfe-component/situacao_fiscal.h"
#include "fiscal/nfe-component/xml_fiscal.h"
#include "platform/base/texto.h"

namespace {

QByteArray repete(ElementoXml grupo, std::initializer_list<const char*> nomes) {
    QByteArray campos;
    for (const char* nome : nomes) campos += campoXml(nome, textoDe(grupo[nome]));
    return campos;
}

Recusa confereContraANota(const Atendimento& a, ElementoXml inf) {
    const QString chave = textoDe(inf["chNFe"]), tipo = textoDe(inf["tpEvento"]);
    const auto nota = a.arquivo.busca(ArquivoDaSefaz::Notas, chave);
    if (!nota) return tipo == "110140" ? Recusa() : 494;  // the contingency notice comes before its invoice
    if (tipo.startsWith('1') && cnpjOuCpfDe(inf) != cnpjOuCpfDe(nota->raiz().procura("emit"))) return 213;
    const int situacao = a.arquivo.situacao(chave);
    if (!cStatAutorizada(situacao)) return tipo == "110111" && cStatCancelada(situacao) ? 420 : 580;
    if (tipo != "110111") return {};
    const ElementoXml protocolo = nota->raiz()["protNFe"]["infProt"];
    if (textoDe(inf["detEvento"]["nProt"]) != textoDe(protocolo["nProt"])) return 222;
    const qint64 prazo = chave.mid(20, 2) == "65" ? 30 * 60 : 24 * 3600;
    const QDateTime autorizada = QDateTime::fromString(textoDe(protocolo["dhRecbto"]), Qt::ISODate);
    return autorizada.secsTo(QDateTime::currentDateTime()) > prazo && a.cena.cStat() != 155 ? 501 : Recusa();
}

Veredito julgaEvento(const Atendimento& a, ElementoXml evento) {
    const ElementoXml inf = evento["infEvento"];
    const Recusa ditada = a.recusaDaCena();
    if (ditada && !cStatEventoRegistrado(ditada->cStat)) return *ditada;
    const QString falha = a.esquemas.primeiraFalha(inf["detEvento"], "e" + soDigitos(textoDe(inf["tpEvento"])) + "_v1.00.xsd");
    if (!falha.isEmpty()) return {215, "[" + falha + "]"};
    Recusa recusa = confereAutor(evento, "infEvento", cnpjOuCpfDe(inf));
    const QString id = "ID" + textoDe(inf["tpEvento"]) + textoDe(inf["chNFe"]) + comZeros(inteiroDe(inf["nSeqEvento"]), 2);
    if (!recusa && inf.atributo("Id") != id) recusa = 502;
    if (!recusa && a.arquivo.busca(ArquivoDaSefaz::Eventos, id)) recusa = cStatEventoDuplicado;
    if (!recusa) recusa = confereContraANota(a, inf);
    return recusa.value_or(ditada.value_or(135));
}

QByteArray processaEvento(const Atendimento& a, ElementoXml evento) {
    const ElementoXml inf = evento["infEvento"];
    const Veredito veredito = julgaEvento(a, evento);
    const bool registrado = cStatEventoRegistrado(veredito.cStat);
    const QByteArray campos = a.abertura() + repete(inf, {"cOrgao"}) + veredito.xml() + repete(inf, {"chNFe", "tpEvento", "nSeqEvento"}) +
                              a.agora("dhRegEvento") + campoXml("nProt", registrado ? a.arquivo.proximoNumero(a.cUF()) : "");
    const QByteArray retorno = grupoXml("retEvento", grupoXml("infEvento", campos), atributoXml("versao", u"1.00"));
    if (registrado)
        a.arquivo.guarda(ArquivoDaSefaz::Eventos, inf.atributo("Id"), documentoFiscal("procEventoNFe", "1.00", evento.xml() + retorno));
    return retorno;
}

Recusa confereFaixa(const Atendimento& a, const QString& id) {
    if (id.size() != 41) return 502;
    if (a.arquivo.busca(ArquivoDaSefaz::Inutilizacoes, id)) return 563;
    const QString emitenteModeloESerie = id.mid(4, 19), inicial = id.mid(23, 9), final = id.mid(32, 9);
    for (const QString& faixa : a.arquivo.nomes(ArquivoDaSefaz::Inutilizacoes, "????" + emitenteModeloESerie + '*'))
        if (faixa.mid(23, 9) <= final && inicial <= faixa.mid(32, 9)) return 256;
    for (const QString& chave : a.arquivo.nomes(ArquivoDaSefaz::Notas, "??????" + emitenteModeloESerie + '*'))
        if (inicial <= chave.mid(25, 9) && chave.mid(25, 9) <= final) return 241;
    return {};
}

}  // namespace

QByteArray registraEventos(const Atendimento& a) {
    const Recusa recusa = a.recusaGeral("envEvento_v1.00.xsd");
    QByteArray campos = repete(a.pedido, {"idLote"}) + a.abertura() + repete(a.pedido["evento"]["infEvento"], {"cOrgao"}) +
                        recusa.value_or(cStatLoteDeEventosProcessado).xml();
    if (!recusa)
        for (const ElementoXml evento : a.pedido.filhos("evento")) campos += processaEvento(a, evento);
    return documentoFiscal("retEnvEvento", "1.00", campos);
}

QByteArray inutiliza(const Atendimento& a) {
    const ElementoXml inf = a.pedido["infInut"];
    const QString id = soDigitos(inf.atributo("Id"));
    Recusa recusa = a.recusaGeral("inutNFe_v4.00.xsd");
    if (!recusa) recusa = a.recusaDaCena();
    if (!recusa) recusa = confereAutor(a.pedido, "infInut", textoDe(inf["CNPJ"]));
    if (!recusa) recusa = confereFaixa(a, id);
    const QByteArray campos = a.abertura() + recusa.value_or(cStatInutilizada).xml() + campoXml("cUF", a.cUF()) +
                              (recusa ? QByteArray() : repete(inf, {"ano", "CNPJ", "mod", "serie", "nNFIni", "nNFFin"})) +
                              a.agora("dhRecbto") + campoXml("nProt", recusa ? "" : a.arquivo.proximoNumero(a.cUF()));
    const QByteArray retorno = documentoFiscal("retInutNFe", "4.00", grupoXml("infInut", campos));
    if (!recusa) a.arquivo.guarda(ArquivoDaSefaz::Inutilizacoes, id, documentoFiscal("ProcInutNFe", "4.00", a.pedido.xml() + retorno));
    return retorno;
}
