/*
 * Reads XML through libxml2 and writes it as plain text. DocumentoXml first scans the raw bytes
 * for oversized tags, then parses them, stopping at a DOCTYPE, and shares the resulting tree among
 * its copies. ElementoXml is only a pointer into that tree, so navigating copies nothing, but a
 * document must outlive its elements. On the writing side escapaXml guards texts and attribute
 * values, while grupoXml takes its content as finished XML and escapes nothing.
 */
#include "xml.h"

#include <libxml/parser.h>

namespace {

const char* emBytes(const xmlChar* texto) { return reinterpret_cast<const char*>(texto); }

// Takes over a string that libxml2 has allocated and frees it after copying. Null becomes a null
// QString, which is how an absent attribute arrives.
QString tomaTexto(xmlChar* texto) {
    const QString copia = QString::fromUtf8(emBytes(texto));
    xmlFree(texto);
    return copia;
}

// Begins with the given node itself and skips text, comments and the like; null goes in and out
// unchanged.
xmlNode* elementoDesde(xmlNode* no) {
    while (no && no->type != XML_ELEMENT_NODE) no = no->next;
    return no;
}

// The parser compares each attribute with all others of its tag: some megabytes of them keep it busy for minutes.
constexpr qsizetype maiorTag = 64 * 1024;

// A > within quotes does not end the tag: in <a b='>'> the result is 8, not 6. If the tag is not
// closed, the end of the text is returned, so that the whole rest counts towards its size.
qsizetype fimDaTag(QByteArrayView texto, qsizetype inicio) {
    char aspas = 0;
    for (qsizetype i = inicio; i < texto.size(); ++i) {
        const char letra = texto[i];
        if (aspas)
            aspas = letra == aspas ? 0 : aspas;
        else if (letra == '"' || letra == '\'')
            aspas = letra;
        else if (letra == '>')
            return i;
    }
    return texto.size();
}

// What begins here and is no tag; its end is looked for as a whole.
const char* fimDoQueNaoETag(QByteArrayView texto) {
    if (texto.startsWith("<!--")) return "-->";
    if (texto.startsWith("<![CDATA[")) return "]]>";
    // Null tells the caller that this is a tag, whose end depends on quotes.
    return texto.startsWith("<?") ? "?>" : nullptr;
}

bool temTagImensa(QByteArrayView texto) {
    for (qsizetype inicio = texto.indexOf('<'); inicio >= 0; inicio = texto.indexOf('<', inicio)) {
        const char* fim = fimDoQueNaoETag(texto.sliced(inicio));
        const qsizetype ate = fim ? texto.indexOf(fim, inicio) : fimDaTag(texto, inicio);
        // A comment, CDATA section or instruction without an end: no tag can follow, and the
        // parser will report the error.
        if (ate < 0) return false;
        // Only tags are measured; a long comment or CDATA section may pass. A distance of exactly
        // 65,536 is still accepted.
        if (!fim && ate - inicio > maiorTag) return true;
        // The end lies beyond the < found before, so each round moves on and the scan stays a
        // single pass.
        inicio = ate;
    }
    return false;
}

// Stops at the DOCTYPE itself, before any entity in it is read.
void recusaDoctype(void* leitor, const xmlChar*, const xmlChar*, const xmlChar*) {
    // libxml2 hands its own context to the callbacks. The flag behind _private is a local of the
    // DocumentoXml constructor, which needs it to tell this stop from a malformed text.
    auto* contexto = static_cast<xmlParserCtxt*>(leitor);
    *static_cast<bool*>(contexto->_private) = true;
    xmlStopParser(contexto);
}

}  // namespace

// The view points into the document's memory and must not outlive it.
std::string_view ElementoXml::nome() const { return no_ ? emBytes(no_->name) : ""; }

QString ElementoXml::espacoDeNomes() const { return no_ && no_->ns ? QString::fromUtf8(emBytes(no_->ns->href)) : QString(); }

QString ElementoXml::texto() const {
    if (!no_ || !no_->children) return {};
    // The usual leaf has a single text node, which is read without the detour of an allocated
    // copy. Anything else is joined from its descendants: <v>a<b>c</b></v> gives "ac".
    if (const xmlNode* unico = no_->children; !unico->next && unico->type == XML_TEXT_NODE)
        return QString::fromUtf8(emBytes(unico->content));
    return tomaTexto(xmlNodeGetContent(no_));
}

QString ElementoXml::atributo(const char* nome) const {
    return no_ ? tomaTexto(xmlGetProp(no_, reinterpret_cast<const xmlChar*>(nome))) : QString();
}

ElementoXml ElementoXml::primeiroFilho() const { return ElementoXml(no_ ? elementoDesde(no_->children) : nullptr); }

ElementoXml ElementoXml::proximo() const { return ElementoXml(no_ ? elementoDesde(no_->next) : nullptr); }

ElementoXml ElementoXml::pai() const {
    // The parent of the root is the document node, which is no element, so the root answers with
    // an absent one.
    return ElementoXml(no_ && no_->parent && no_->parent->type == XML_ELEMENT_NODE ? no_->parent : nullptr);
}

ElementoXml ElementoXml::operator[](std::string_view nome) const {
    ElementoXml filho = primeiroFilho();
    while (filho && filho.nome() != nome) filho = filho.proximo();
    return filho;
}

std::vector<ElementoXml> ElementoXml::filhos(std::string_view nome) const {
    std::vector<ElementoXml> achados;
    for (ElementoXml filho = primeiroFilho(); filho; filho = filho.proximo())
        if (nome.empty() || filho.nome() == nome) achados.push_back(filho);
    return achados;
}

// Goes depth first, in document order, so a match deep in the first child comes before the second
// child itself.
ElementoXml ElementoXml::procura(std::string_view procurado) const {
    if (nome() == procurado) return *this;
    for (ElementoXml filho = primeiroFilho(); filho; filho = filho.proximo())
        if (const ElementoXml achado = filho.procura(procurado)) return achado;
    return {};
}

QByteArray ElementoXml::xml() const {
    if (!no_) return {};
    // A copy into a document of its own declares just the name spaces that it uses.
    const std::unique_ptr<xmlDoc, decltype(&xmlFreeDoc)> avulso(xmlNewDoc(nullptr), xmlFreeDoc);
    xmlNode* copia = xmlDocCopyNode(no_, avulso.get(), 1);
    // From here the copy belongs to avulso and is freed with it.
    xmlDocSetRootElement(avulso.get(), copia);
    const std::unique_ptr<xmlBuffer, decltype(&xmlBufferFree)> saida(xmlBufferCreate(), xmlBufferFree);
    // The zeros switch off indentation: added blanks would change the content and break a
    // signature in it.
    if (!copia || xmlNodeDump(saida.get(), avulso.get(), copia, 0, 0) < 0) throw ErroDeXml("Não foi possível escrever o XML.");
    return {emBytes(xmlBufferContent(saida.get())), xmlBufferLength(saida.get())};
}

DocumentoXml::DocumentoXml(QByteArrayView texto) {
    // Runs once, even when several threads parse their first document at the same time.
    [[maybe_unused]] static const bool iniciada = (xmlInitParser(), true);
    if (texto.isEmpty()) throw ErroDeXml("XML inválido: o texto está vazio.");
    // Must come before the parser, which would already spend its time on such a tag.
    if (temTagImensa(texto)) throw ErroDeXml("XML inválido: uma das marcas é grande demais.");
    const std::unique_ptr<xmlParserCtxt, decltype(&xmlFreeParserCtxt)> leitor(xmlNewParserCtxt(), xmlFreeParserCtxt);
    bool temDoctype = false;
    leitor->_private = &temDoctype;
    leitor->sax->internalSubset = recusaDoctype;
    // Blank nodes are kept, as signed content needs them, and entities are not asked to be
    // replaced. Errors are not printed, but remain in the context for the message below.
    const int opcoes = XML_PARSE_NONET | XML_PARSE_NOERROR | XML_PARSE_NOWARNING | XML_PARSE_COMPACT;
    documento_.reset(xmlCtxtReadMemory(leitor.get(), texto.data(), int(texto.size()), nullptr, nullptr, opcoes), xmlFreeDoc);
    // Asked before the document is looked at, so that the user reads the real reason and not the
    // error of an interrupted parse.
    if (temDoctype) throw ErroDeXml("XML inválido: a declaração DOCTYPE não é aceita.");
    if (documento_) return;
    const xmlError& erro = leitor->lastError;
    // The message is inserted last, so a % sign in it is not taken for a placeholder. Its trailing
    // line break goes with simplified().
    throw ErroDeXml(QString("XML inválido: o conteúdo não é um documento XML, ou está incompleto ou danificado.\nLinha %1: %2")
                        .arg(erro.line)
                        .arg(QString::fromUtf8(erro.message).simplified()));
}

ElementoXml DocumentoXml::raiz() const { return ElementoXml(xmlDocGetRootElement(documento_.get())); }

QByteArray escapaXml(QStringView texto) {
    QByteArray saida;
    saida.reserve(texto.size());
    // Going byte by byte is possible because UTF-8 uses no ASCII values within longer characters.
    // The cast to uchar matters: where char is signed, the bytes of é would be negative and turn
    // into blanks.
    for (const char letra : texto.toUtf8()) {
        if (letra == '&')
            saida += "&amp;";
        else if (letra == '<')
            saida += "&lt;";
        else if (letra == '>')
            saida += "&gt;";
        else if (letra == '"')
            saida += "&quot;";
        else
            saida += uchar(letra) < ' ' && letra != '\t' && letra != '\n' && letra != '\r' ? ' ' : letra;
    }
    return saida;
}

QByteArray atributoXml(QByteArrayView nome, QStringView valor) { return " " + nome.toByteArray() + "=\"" + escapaXml(valor) + '"'; }

QByteArray campoXml(QByteArrayView nome, QStringView texto) { return texto.isEmpty() ? QByteArray() : grupoXml(nome, escapaXml(texto)); }

QByteArray grupoXml(QByteArrayView nome, QByteArrayView conteudo, QByteArrayView atributos) {
    QByteArray grupo;
    // The five are the signs <, >, </ and >. For nNF with the content 12 that makes 2 * 3 + 2 + 5
    // = 13, the length of <nNF>12</nNF>.
    grupo.reserve(2 * nome.size() + atributos.size() + conteudo.size() + 5);
    grupo.append('<').append(nome).append(atributos).append('>').append(conteudo).append("</").append(nome).append('>');
    return grupo;
}

QByteArray semDeclaracaoXml(const QByteArray& texto) {
    // The byte order mark has three bytes and must go first, since with it in front neither the
    // trimming nor the search for the declaration would work.
    const QByteArray resto = texto.mid(texto.startsWith("\xEF\xBB\xBF") ? 3 : 0).trimmed();
    return resto.startsWith("<?xml") ? resto.mid(resto.indexOf("?>") + 2).trimmed() : resto;
}
