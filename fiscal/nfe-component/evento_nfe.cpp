/*
 * Writes events on invoices as XML for sending and reads stored ones back. Two tables drive this:
 * `tipos` says which fields a kind of event has and where it goes, `campos` ties a field name to a
 * member of TDetEvento. xmlDoEvento takes the names from the first, finds the members in the
 * second and lets Escrita write them by type; leEvento goes from the elements it meets to the same
 * members through Leitura. A new field needs a row in `campos`, and its name in `tipos` if it is
 * to be sent. A name missing from `campos` is skipped without an error.
 */
#include "evento_nfe.h"

#include <variant>

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/xml/xml_text.h"
#include "xml_fiscal.h"

namespace {

struct TipoDeEvento {
    TFiscTipoEvento tipo;
    const char* descricao;
    const char* campos = nullptr;  // of detEvento, after the description; without them it is only read
    // A row that doesn't say otherwise goes to the state.
    enum { Estadual, Nacional } servico = Estadual;
    const char* condicoesDeUso = "";
};

constexpr char condicoesDaCarta[] =
    "A Carta de Correcao e disciplinada pelo paragrafo 1o-A do art. 7o do Convenio S/N, de 15 de dezembro de 1970 e pode ser utilizada "
    "para regularizacao de erro ocorrido na emissao de documento fiscal, desde que o erro nao esteja relacionado com: I - as variaveis "
    "que determinam o valor do imposto tais como: base de calculo, aliquota, diferenca de preco, quantidade, valor da operacao ou da "
    "prestacao; II - a correcao de dados cadastrais que implique mudanca do remetente ou do destinatario; III - a data de emissao ou de "
    "saida.";

constexpr auto Nacional = TipoDeEvento::Nacional;
// An empty list of fields is not the same as none: teManifDestCiencia with "" is sent with its
// description alone, while a row without a list, such as teCancSubst, makes linhaParaEnviar throw.
// The names are written in the order given here, so it has to be the order of the schema.
constexpr TipoDeEvento tipos[] = {
    {teCancelamento, "Cancelamento", "nProt xJust"},
    {teCCe, "Carta de Correcao", "xCorrecao xCondUso", TipoDeEvento::Estadual, condicoesDaCarta},
    {teEPECNFe, "EPEC", "cOrgaoAutor tpAutor verAplic dhEmi tpNF IE dest", Nacional},
    {teAtorInteressadoNFe, "Ator interessado na NF-e", "cOrgaoAutor tpAutor verAplic autXML tpAutorizacao xCondUso"},
    {teComprEntregaNFe, "Comprovante de Entrega da NF-e",
        "cOrgaoAutor tpAutor verAplic dhEntrega nDoc xNome latGPS longGPS hashComprovante dhHashComprovante"},
    {teCancComprEntregaNFe, "Cancelamento Comprovante de Entrega da NF-e", "cOrgaoAutor tpAutor verAplic nProtEvento"},
    {teInsucessoEntregaNFe, "Insucesso na Entrega da NF-e",
        "cOrgaoAutor verAplic dhTentativaEntrega nTentativa tpMotivo xJustMotivo latGPS longGPS hashTentativaEntrega "
        "dhHashTentativaEntrega"},
    {teCancInsucessoEntregaNFe, "Cancelamento Insucesso na Entrega da NF-e", "cOrgaoAutor verAplic nProtEvento"},
    {teManifDestConfirmacao, "Confirmacao da Operacao", "", Nacional},
    {teManifDestCiencia, "Ciencia da Operacao", "", Nacional},
    {teManifDestDesconhecimento, "Desconhecimento da Operacao", "", Nacional},
    {teManifDestOperNaoRealizada, "Operacao nao Realizada", "xJust", Nacional},
    {teCancSubst, "Cancelamento por substituicao"},
    {tePedProrrog1, "Pedido de Prorrogacao"},
    {tePedProrrog2, "Pedido de Prorrogacao"},
    {teCanPedProrrog1, "Cancelamento de Pedido de Prorrogacao"},
    {teCanPedProrrog2, "Cancelamento de Pedido de Prorrogacao"},
    {teConcFinanceira, "ECONF"},
    {teCancConcFinanceira, "Cancelamento Conciliacao Financeira"},
};

using Det = TDetEvento;
// The pointer to member says where a field lives without needing an object. Its type picks the
// overload in Escrita and Leitura, so a new type in the variant needs one in both.
struct Campo {
    const char* nome;
    std::variant<QString Det::*, int Det::*, QDateTime Det::*, TnfTipoAutor Det::*, TTipoNFe Det::*, TAutorizacao Det::*, TtpMotivo Det::*,
        QStringList Det::*, TDestDoEvento Det::*>
        membro;
};

constexpr Campo campos[] = {{"descEvento", &Det::descEvento}, {"nProt", &Det::nProt}, {"xJust", &Det::xJust},
    {"xCorrecao", &Det::xCorrecao}, {"xCondUso", &Det::xCondUso}, {"cOrgaoAutor", &Det::cOrgaoAutor}, {"tpAutor", &Det::tpAutor},
    {"verAplic", &Det::verAplic}, {"nProtEvento", &Det::nProtEvento}, {"chNFeRef", &Det::chNFeRef},
    {"idPedidoCancelado", &Det::idPedidoCancelado}, {"dhEmi", &Det::dhEmi}, {"tpNF", &Det::tpNF}, {"IE", &Det::IE}, {"dest", &Det::dest},
    {"autXML", &Det::autXML}, {"tpAutorizacao", &Det::tpAutorizacao}, {"dhEntrega", &Det::dhEntrega}, {"nDoc", &Det::nDoc},
    {"xNome", &Det::xNome}, {"latGPS", &Det::latGPS}, {"longGPS", &Det::longGPS}, {"hashComprovante", &Det::hashComprovante},
    {"dhHashComprovante", &Det::dhHashComprovante}, {"dhTentativaEntrega", &Det::dhTentativaEntrega}, {"nTentativa", &Det::nTentativa},
    {"tpMotivo", &Det::tpMotivo}, {"xJustMotivo", &Det::xJustMotivo}, {"hashTentativaEntrega", &Det::hashTentativaEntrega},
    {"dhHashTentativaEntrega", &Det::dhHashTentativaEntrega}};

// Writes the field `nome` in the form that its type asks for. `det` is needed because the totals
// of `dest` are kept beside it, not in it.
struct Escrita {
    const char* nome;
    const Det& det;
    int cUF;

    QByteArray operator()(const QString& texto) const { return campoXml(nome, texto); }
    // Zero counts as not filled: nTentativa 0 leaves no element, 2 gives one.
    QByteArray operator()(int numero) const { return numero ? campoXml(nome, numero) : QByteArray(); }
    QByteArray operator()(const QDateTime& momento) const {
        return campoXml(nome, momento.isValid() ? dataHoraDoEstado(momento, cUF) : "");
    }
    // An exact match for enums, so that they give their layout code instead of turning into an
    // int.
    template <class E>
    requires std::is_enum_v<E> QByteArray operator()(E membro) const { return campoXml(nome, codigo(membro)); }
    // Two documents give two groups of the same name, each with its own CNPJ or CPF.
    QByteArray operator()(const QStringList& documentos) const {
        QByteArray grupos;
        for (const QString& documento : documentos) grupos += grupoXml(nome, campoCnpjOuCpf(documento));
        return grupos;
    }
    QByteArray operator()(const TDestDoEvento& dest) const {
        // A recipient without CNPJ or CPF is identified by idEstrangeiro. grupoXml takes finished
        // XML, so that text has to be escaped here.
        const QByteArray documento =
            dest.CNPJCPF.isEmpty() ? grupoXml("idEstrangeiro", escapaXml(dest.idEstrangeiro)) : campoCnpjOuCpf(dest.CNPJCPF);
        const QByteArray valores =
            campoXml("vNF", det.vNF.comPonto(2)) + campoXml("vICMS", det.vICMS.comPonto(2)) + campoXml("vST", det.vST.comPonto(2));
        return grupoXml(nome, campoXml("UF", dest.UF) + documento + campoXml("IE", dest.IE) + valores);
    }
};

struct Leitura {
    ElementoXml elemento;
    Det& det;

    void operator()(QString& texto) const { texto = textoDe(elemento); }
    void operator()(int& numero) const { numero = inteiroDe(elemento); }
    void operator()(QDateTime& momento) const { momento = momentoDe(elemento); }
    template <class E>
    requires std::is_enum_v<E>
    void operator()(E& membro) const { membro = doCodigo<E>(textoDe(elemento)); }
    // Appends, since each autXML element carries one document; assigning would keep the last
    // alone.
    void operator()(QStringList& documentos) const { documentos << cnpjOuCpfDe(elemento); }
    void operator()(TDestDoEvento& dest) const {
        dest = {textoDe(elemento["UF"]), cnpjOuCpfDe(elemento), textoDe(elemento["idEstrangeiro"]), textoDe(elemento["IE"])};
        // The totals stand inside dest in the XML but in `det` here, the same split that Escrita
        // bridges when writing.
        for (const auto& [nome, valor] : {std::pair("vNF", &det.vNF), {"vICMS", &det.vICMS}, {"vST", &det.vST}})
            *valor = quantiaDoXml(textoDe(elemento[nome]).toLatin1());
    }
};

const Campo* campoChamado(std::string_view nome) {
    const auto campo = std::ranges::find(campos, nome, &Campo::nome);
    return campo == std::end(campos) ? nullptr : campo;
}

const TipoDeEvento* linhaDe(TFiscTipoEvento tipo) {
    const auto linha = std::ranges::find(tipos, tipo, &TipoDeEvento::tipo);
    return linha == std::end(tipos) ? nullptr : linha;
}

const TipoDeEvento& linhaParaEnviar(const TInfEvento& evento) {
    const TipoDeEvento* linha = linhaDe(evento.tpEvento);
    // A kind without a row is refused like one without fields, before any XML is made.
    if (!linha || !linha->campos) throw Erro("Evento não disponível: " + evento.TipoEvento());
    return *linha;
}

QByteArray xmlDosDetalhes(const TInfEvento& evento, int cUF) {
    const TipoDeEvento& linha = linhaParaEnviar(evento);
    // A copy, so that the caller's event stays unchanged. Where the table has conditions of use
    // they replace the xCondUso given; teAtorInteressadoNFe has none there, so its own text is
    // written.
    Det det = evento.detEvento;
    if (*linha.condicoesDeUso) det.xCondUso = linha.condicoesDeUso;
    // The description comes from the table; a det.descEvento that was read or set is not sent.
    QByteArray xml = campoXml("descEvento", QString(linha.descricao));
    // Splitting "" gives one empty name, which campoChamado doesn't find, so such an event ends up
    // with descEvento alone.
    for (const QByteArray& nome : QByteArray(linha.campos).split(' '))
        if (const Campo* campo = campoChamado(nome.constData()))
            xml += std::visit([&](auto membro) { return Escrita{campo->nome, det, cUF}(det.*membro); }, campo->membro);
    return grupoXml("detEvento", xml, atributoXml("versao", evento.versaoEvento));
}

}  // namespace

// A code that was read but not mapped comes back as the file had it. Once tpEvento is set,
// codigoLido no longer counts.
QString TInfEvento::TipoEvento() const { return tpEvento == teNaoMapeado && !codigoLido.isEmpty() ? codigoLido : codigo(tpEvento); }

QString TInfEvento::DescEvento() const {
    // The table goes first; the text from the file serves for kinds without a row.
    if (const TipoDeEvento* linha = linhaDe(tpEvento)) return linha->descricao;
    return detEvento.descEvento.isEmpty() ? descricao(tpEvento) : detEvento.descEvento;
}

bool TEventoNFe::LerXML(const QString& arquivo) {
    const DocumentoXml documento(leArquivoFiscal(arquivo));
    // Checked before the list grows, so a file that fails leaves Evento as it was.
    if (!documento.raiz().procura("evento")["infEvento"]) throw Erro("O arquivo não contém um evento de NF-e: " + arquivo);
    Evento.push_back(leEvento(documento.raiz()));
    Evento.back().RetInfEvento.NomeArquivo = arquivo;
    return true;
}

TInfEventoCollectionItem leEvento(ElementoXml eventoOuProcEvento) {
    const ElementoXml inf = eventoOuProcEvento.procura("evento")["infEvento"];
    TInfEvento evento;
    evento.ID = inf.atributo("Id");
    evento.chNFe = textoDe(inf["chNFe"]);
    evento.CNPJ = cnpjOuCpfDe(inf);
    // Without cOrgao, the state code in the key takes its place.
    evento.cOrgao = inf["cOrgao"] ? inteiroDe(inf["cOrgao"]) : ExtrairUFChaveAcesso(evento.chNFe);
    evento.tpAmb = doCodigo<TFiscTipoAmbiente>(textoDe(inf["tpAmb"]));
    evento.dhEvento = momentoDe(inf["dhEvento"]);
    // The raw code is kept because the mapping may not know it, and TipoEvento then has nothing
    // else to give.
    evento.codigoLido = textoDe(inf["tpEvento"]);
    evento.tpEvento = StrToTpEventoDFe(evento.codigoLido, "NFe");
    evento.nSeqEvento = inteiroDe(inf["nSeqEvento"]);
    evento.versaoEvento = textoDe(inf["verEvento"]);
    // Elements without a row are passed over here but stay in the item's XML, which holds the
    // whole text.
    for (const ElementoXml elemento : inf["detEvento"].filhos())
        if (const Campo* campo = campoChamado(elemento.nome()))
            std::visit([&](auto membro) { Leitura{elemento, evento.detEvento}(evento.detEvento.*membro); }, campo->membro);
    return {evento, leRetornoDoEvento(eventoOuProcEvento.procura("retEvento")), eventoOuProcEvento.xml()};
}

// NomeArquivo stays empty, as the element doesn't know its file; LerXML sets it afterwards.
TRetInfEvento leRetornoDoEvento(ElementoXml retEvento) {
    const ElementoXml inf = retEvento["infEvento"];
    return {.cStat = inteiroDe(inf["cStat"]),
        .cOrgao = inteiroDe(inf["cOrgao"]),
        .nSeqEvento = inteiroDe(inf["nSeqEvento"]),
        .xMotivo = textoDe(inf["xMotivo"]),
        .chNFe = textoDe(inf["chNFe"]),
        .nProt = textoDe(inf["nProt"]),
        .xEvento = textoDe(inf["xEvento"]),
        .tpEvento = StrToTpEventoDFe(textoDe(inf["tpEvento"]), "NFe"),
        .dhRegEvento = momentoDe(inf["dhRegEvento"]),
        .NomeArquivo = {}};
}

// Nothing is filled in here: ID, cOrgao, nSeqEvento and the rest are written as they stand, so
// they must be complete before the call.
QByteArray xmlDoEvento(const TInfEvento& evento) {
    // Times are written for the state in the key, since cOrgao may name another body.
    const int cUF = ExtrairUFChaveAcesso(evento.chNFe);
    const QByteArray inf = campoXml("cOrgao", evento.cOrgao) + campoXml("tpAmb", codigo(evento.tpAmb)) + campoCnpjOuCpf(evento.CNPJ) +
                           campoXml("chNFe", evento.chNFe) + campoXml("dhEvento", dataHoraDoEstado(evento.dhEvento, cUF)) +
                           campoXml("tpEvento", evento.TipoEvento()) + campoXml("nSeqEvento", evento.nSeqEvento) +
                           campoXml("verEvento", evento.versaoEvento) + xmlDosDetalhes(evento, cUF);
    return documentoFiscal("evento", "1.00", grupoXml("infEvento", inf, atributoXml("Id", evento.ID)));
}

bool eventoNacional(const TInfEvento& evento) { return linhaParaEnviar(evento).servico == Nacional; }

QString esquemaDoEvento(const TInfEvento& evento) {
    // Cancelamento gives "e110111_v1.00.xsd"; teAtorInteressadoNFe is the one kind without the
    // leading "e".
    return (evento.tpEvento == teAtorInteressadoNFe ? "" : "e") + evento.TipoEvento() + "_v1.00.xsd";
}
