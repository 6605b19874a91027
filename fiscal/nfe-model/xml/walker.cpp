// The walker's way through groups and elements; its fields are in walker_fields.cpp.

#include "walker.h"

#include <libxml/tree.h>

#include "platform/xml/xml.h"

namespace {

// Of all lists together, twenty times the items that the layout allows: an empty <det/> costs its sender six bytes and us some kilobytes.
constexpr int maximoDeItensLidos = 20'000;

// The walker keeps its options by reference, so a reading one needs an object that outlives it;
// this static serves them all.
const TNFeXmlWriterOptions& semOpcoes() {
    static const TNFeXmlWriterOptions opcoes;
    return opcoes;
}

QString comoTexto(std::string_view nome) { return QString::fromUtf8(nome.data(), nome.size()); }
const char* letras(const xmlChar* texto) { return reinterpret_cast<const char*>(texto); }

// The final zero takes part in the comparison, so the loop never runs past a shorter name: "de"
// fails against "det" at its end, and "detPag" fails because a letter is left over.
bool temNome(const xmlNode* no, std::string_view nome) {
    if (no->type != XML_ELEMENT_NODE) return false;
    const char* letra = letras(no->name);
    for (const char esperada : nome)
        if (*letra++ != esperada) return false;
    return *letra == 0;
}

}  // namespace

XmlNFe::XmlNFe(TNFe& origem, const TNFeXmlWriterOptions& opcoes) : le(false), nfe(origem), opcoes(opcoes) {
    niveis_.reserve(12);
    // Room for the usual size, not a limit: two items reserve 4096 + 2048 = 6144 bytes.
    saida_.reserve(4096 + 1024 * origem.Det.size());
}

// Reading starts with an unnamed level for the given element, because procura looks among the
// children of the last level.
XmlNFe::XmlNFe(TNFe& destino, _xmlNode* elemento) : le(true), nfe(destino), opcoes(semOpcoes()), niveis_{{"", 0, elemento}} {}

// Even when just validating, the XML is built in full, since the alerts arise while writing it; it
// is dropped here.
XmlGerado XmlNFe::resultado() const { return {opcoes.SomenteValidar ? QByteArray() : QByteArray::fromStdString(saida_), alertas_}; }

// A level is pushed only when this returns true, and Grupo calls sai just in that case; the two
// must stay paired.
bool XmlNFe::entra(Nome tag, bool escreve) {
    xmlNode* const elemento = le ? procura(tag) : nullptr;
    if (le ? !elemento : !escreve) return false;
    if (!le) escreveMarca("<", tag);
    niveis_.push_back({tag, 0, elemento});
    return true;
}

// Returns the element found, from which lista continues its search for the next item. When writing
// there is none, and the result is null.
_xmlNode* XmlNFe::entraNoItem(Nome tag, _xmlNode* anterior, int posicao) {
    xmlNode* const elemento = le ? procura(tag, anterior) : nullptr;
    if (!le) escreveMarca("<", tag);
    niveis_.push_back({tag, posicao, elemento});
    return elemento;
}

void XmlNFe::sai() {
    if (!le) escreveMarca("</", niveis_.back().tag);
    niveis_.pop_back();
}

bool XmlNFe::atributo(const char* nome, QString& valor) {
    if (le) {
        xmlNode* const elemento = niveis_.back().elemento;
        if (!xmlHasProp(elemento, BAD_CAST nome)) return false;
        valor = ElementoXml(elemento).atributo(nome);
    } else {
        // Takes back the ">" that opening the group has just written, so this must come before
        // anything is written inside the group.
        saida_.pop_back();
        acrescenta(atributoXml(nome, valor));
        saida_ += '>';
    }
    return true;
}

void XmlNFe::textos(const char* id, Nome tag, QStringList& valores, int tamanho, int maximoDeItens) {
    if (le) {
        valores.clear();
        valores.reserve(conta(tag));
        for (xmlNode* item = procura(tag); item; item = procura(tag, item)) valores << QString::fromUtf8(conteudo(item));
        return;
    }
    confereQuantidade(id, tag, valores.size(), maximoDeItens);
    for (const QString& valor : std::as_const(valores)) escreveTexto(id, tag, valor, tamanho, tamanho, opcional);
}

// Looks at direct children only, after anterior if one is given; a tag of the same name deeper
// down is not found.
_xmlNode* XmlNFe::procura(Nome tag, _xmlNode* anterior) const {
    xmlNode* no = anterior ? anterior->next : niveis_.back().elemento->children;
    while (no && !temNome(no, tag)) no = no->next;
    return no;
}

// Runs before a list is resized, so an excessive count fails before memory is taken for its items.
// The counter spans the whole document: 15,000 items in one list and 5,001 in another fail
// together.
int XmlNFe::conta(Nome tag) {
    const int antes = itensLidos_;
    for (xmlNode* item = procura(tag); item; item = procura(tag, item))
        if (++itensLidos_ > maximoDeItensLidos)
            throw Erro(
                QString("Arquivo xml incorreto. Com <%1>, há mais de %2 grupos repetidos.").arg(comoTexto(tag)).arg(maximoDeItensLidos));
    return itensLidos_ - antes;
}

// Joins the text and CDATA pieces and skips other nodes, so a comment in the middle of a value
// does not cut it short.
QByteArrayView XmlNFe::conteudo(_xmlNode* elemento) {
    if (!elemento) return {};
    rascunho_.clear();
    for (const xmlNode* parte = elemento->children; parte; parte = parte->next)
        if ((parte->type == XML_TEXT_NODE || parte->type == XML_CDATA_SECTION_NODE) && parte->content) rascunho_ += letras(parte->content);
    return QByteArrayView(rascunho_).trimmed();
}

QString XmlNFe::textoLido(Nome tag) {
    const QByteArrayView lido = conteudo(tag);
    return lido.isEmpty() ? QString() : QString::fromUtf8(lido);
}

// No code is as long as the buffer, so a text cut to it is still unknown.
QStringView XmlNFe::codigoLido(Nome tag) {
    const QByteArrayView lido = conteudo(tag);
    const qsizetype tamanho = std::min<qsizetype>(lido.size(), std::size(codigoLido_));
    std::copy_n(lido.begin(), tamanho, codigoLido_);
    return {codigoLido_, tamanho};
}

void XmlNFe::acrescenta(QByteArrayView xmlPronto) { saida_.append(xmlPronto.data(), xmlPronto.size()); }

void XmlNFe::escreveMarca(std::string_view abertura, Nome tag) {
    for (const char letra : abertura) saida_ += letra;
    if (!opcoes.PrefixoPadrao.isEmpty()) acrescenta(opcoes.PrefixoPadrao + ':');
    saida_ += tag;
    saida_ += '>';
}

// The text is appended as it comes, so it must already be escaped. An empty mandatory field still
// writes its pair of tags, with an alert if it has an id; an empty optional one leaves no trace.
void XmlNFe::escreveCampo(const char* id, Nome tag, std::string_view escapado, Ocorrencia ocorrencia) {
    if (escapado.empty() && ocorrencia == opcional) return;
    if (escapado.empty() && id) alerta(id, tag, nenhumValor);
    escreveMarca("<", tag);
    saida_ += escapado;
    escreveMarca("</", tag);
}

void XmlNFe::confereQuantidade(const char* id, Nome tag, size_t quantidade, int maximo) {
    if (maximo != semLimite && quantidade > size_t(maximo))
        alerta(id, tag, "Número de ocorrências maior que o máximo permitido - Máximo " + QString::number(maximo));
}

// The path comes from the open levels, as in "NFe/infNFe/det[2]/prod". The message is filled in
// last, so a value from the invoice that contains "%ID%" or the like stays as it is.
void XmlNFe::alerta(const char* id, Nome tag, const QString& mensagem, const char* descricao) {
    if (le) return;
    QStringList caminho;
    for (const Nivel& nivel : niveis_) caminho << comoTexto(nivel.tag) + (nivel.posicao ? QString("[%1]").arg(nivel.posicao) : QString());
    alertas_ << QString(opcoes.FormatoAlerta)
                    .replace("%TAGNIVEL%", caminho.join(u'/'))
                    .replace("%TAG%", comoTexto(tag))
                    .replace("%ID%", id)
                    .replace("%DESCRICAO%", descricao ? QString(descricao) : descricaoDaTag(tag))
                    .replace("%MSG%", mensagem);
}
