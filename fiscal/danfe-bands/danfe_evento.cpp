// The printout of an event.

#include "dados_do_danfe.h"
#include "leiautes_do_danfe.h"

namespace danfe {
namespace {

// A box without text is not printed.
struct Textos {
    QString titulo;
    // The empty defaults let textosDe name just the leading texts: {"ECONF"} sets the title and
    // leaves the other four empty.
    QString justificativa{};
    QString tituloDoQuadro{}, quadro{};
    QString correcao{};
};

// Gives one line per document, with breaks only between them; an empty list gives an empty text,
// and so no box.
QString atores(const QStringList& documentos) {
    QStringList linhas;
    for (const QString& documento : documentos) linhas << "CNPJ/CPF: " + documento;
    return linhas.join(u'\n');
}

// Chooses the texts by the type of event. The values in braces follow the order of the fields in
// Textos, so {} in second place skips the justification; reordering the fields would move texts
// into other boxes.
Textos textosDe(const TFiscNFeDANFeRL& opcoes, const TInfEvento& evento) {
    const TDetEvento& d = evento.detEvento;
    switch (evento.tpEvento) {
        case teCCe:
            // The conditions of use arrive as running text. The replacement starts their first
            // numbered item on a line of its own: "com: I - " becomes "com:" and, below it, "I -
            // ".
            return {"CARTA DE CORREÇÃO ELETRÔNICA", {}, "CONDIÇÕES DE USO", opcoes.comQuebras(d.xCondUso).replace(": I", ":\r\nI"),
                opcoes.comQuebras(d.xCorrecao)};
        case teCancelamento:
            return {"CANCELAMENTO DE NF-E", d.xJust};
        case teManifDestConfirmacao:
            return {"CONFIRMAÇÃO DA OPERAÇÃO"};
        case teManifDestCiencia:
            return {"CIÊNCIA DA EMISSÃO/OPERAÇÃO"};
        case teManifDestDesconhecimento:
            return {"DESCONHECIMENTO DA OPERAÇÃO"};
        case teManifDestOperNaoRealizada:
            return {"OPERAÇÃO NÃO REALIZADA", d.xJust};
        case teEPECNFe:
            // The labels are padded to 16 characters so that the colons line up in a font of fixed
            // width. A new line here needs the same padding; the proof of delivery below uses 12.
            return {"EVENTO PRÉVIO DE EMISSÃO EM CONTINGÊNCIA - EPEC", {}, "DESCRIÇÃO",
                "Destinatário    : " + d.dest.CNPJCPF + "\nValor da Nota   : " + dinheiro(d.vNF) +
                    "\nValor do ICMS   : " + dinheiro(d.vICMS) + "\nValor do ICMS ST: " + dinheiro(d.vST)};
        case tePedProrrog1:
        case tePedProrrog2:
            return {"EVENTO DE PEDIDO DE PRORROGAÇÃO"};
        case teCanPedProrrog1:
        case teCanPedProrrog2:
            return {"EVENTO DE CANCELAMENTO DO PEDIDO DE PRORROGAÇÃO", {}, "Identificação do Pedido Cancelado", d.idPedidoCancelado};
        case teCancSubst:
            // The referenced key goes below the justification, in the same box.
            return {"CANCELAMENTO DE NF-E POR SUBSTITUIÇÃO", d.xJust + "\r\n" + d.chNFeRef};
        case teComprEntregaNFe:
            return {"EVENTO DE COMPROVANTE DE ENTREGA", {}, "DESCRIÇÃO",
                "Destinatário: " + d.xNome + "\nData/Hora   : " + d.dhEntrega.toString("yyyy-MM-ddTHH:mm:ss") +
                    "\nNum. Doc.   : " + d.nDoc};
        case teCancComprEntregaNFe:
            return {"EVENTO DE CANCELAMENTO DO COMPROVANTE DE ENTREGA"};
        case teAtorInteressadoNFe:
            return {"EVENTO DE ATOR INTERESSADO", {}, "ATOR", atores(d.autXML)};
        case teInsucessoEntregaNFe:
            return {"INSUCESSO DE ENTREGA DE NFE", d.xJustMotivo};
        case teCancInsucessoEntregaNFe:
            return {"CANCELAMENTO DE INSUCESSO DE ENTREGA DE NFE", d.xJustMotivo};
        case teConcFinanceira:
            return {"ECONF"};
        case teCancConcFinanceira:
            return {"CANCELAMENTO DE ECONF"};
        default:
            // A type without a case of its own is titled with its description in capitals or,
            // where it has none, with its code, as in "EVENTO 999999". Its justification is
            // printed if there is one.
            return {evento.DescEvento().isEmpty() ? "EVENTO " + evento.TipoEvento() : evento.DescEvento().toUpper(), d.xJust};
    }
}

}  // namespace

// The invoice may be null. Then temNota is false and the records EMITENTE and DESTINATARIO are not
// supplied, so the template can use them only where temNota is true.
void preencheEvento(Relatorio& relatorio, const TFiscNFeDANFeRL& opcoes, const TInfEventoCollectionItem& evento, const TNFe* nota) {
    const Textos textos = textosDe(opcoes, evento.InfEvento);
    // Only the justification goes through comQuebras here. The texts of the correction letter have
    // already been through it in textosDe, and the other panels are composed there with their own
    // breaks.
    relatorio.registro(
        "EVENTO", camposDoEvento(evento).junta({{"TITULO", textos.titulo}, {"JUSTIFICATIVA", opcoes.comQuebras(textos.justificativa)},
                      {"TITULO_DO_QUADRO", textos.tituloDoQuadro}, {"QUADRO", textos.quadro}, {"CORRECAO", textos.correcao}}));
    relatorio.variavel("temLogo", temLogo(opcoes)).variavel("temNota", nota != nullptr);
    if (nota) relatorio.registro("EMITENTE", pessoa(nota->Emit)).registro("DESTINATARIO", pessoa(nota->Dest));
}

}  // namespace danfe
