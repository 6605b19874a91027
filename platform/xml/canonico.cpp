#include "canonico.h"

#include <libxml/c14n.h>

#include <QVarLengthArray>

#include "openssl_posse.h"

namespace {

std::string_view letras(const xmlChar* texto) { return texto ? reinterpret_cast<const char*>(texto) : ""; }

int estaDentro(void* elemento, xmlNode* no, xmlNode* pai) {
    while (pai && pai != elemento) pai = pai->parent;
    return no == elemento || pai;
}

QByteArray pelaBiblioteca(xmlNode* elemento) {
    const Posse<xmlOutputBuffer, xmlOutputBufferClose> saida(xmlAllocOutputBuffer(nullptr));
    if (xmlC14NExecute(elemento->doc, estaDentro, elemento, XML_C14N_1_0, nullptr, 0, saida.get()) < 0)
        throw ErroDeXml("Não foi possível preparar o XML para a assinatura.");
    return {reinterpret_cast<const char*>(xmlOutputBufferGetContent(saida.get())), qsizetype(xmlOutputBufferGetSize(saida.get()))};
}

bool semPrefixos(const xmlNode* elemento) {
    for (const xmlNs* espaco = elemento->nsDef; espaco; espaco = espaco->next)
        if (espaco->prefix) return false;
    for (const xmlAttr* atributo = elemento->properties; atributo; atributo = atributo->next)
        if (atributo->ns) return false;
    return !elemento->ns || !elemento->ns->prefix;
}

void escapa(std::string_view texto, bool emAtributo, std::string& saida) {
    for (const char letra : texto) {
        const char* entidade = letra == '&' ? "&amp;" : letra == '<' ? "&lt;" : letra == '\r' ? "&#xD;" : nullptr;
        if (!emAtributo && letra == '>') entidade = "&gt;";
        if (emAtributo && !entidade) entidade = letra == '"' ? "&quot;" : letra == '\t' ? "&#x9;" : letra == '\n' ? "&#xA;" : nullptr;
        entidade ? saida += entidade : saida += letra;
    }
}

void escreveAtributo(std::string_view nome, std::string_view valor, std::string& saida) {
    saida.append(" ").append(nome).append("=\"");
    escapa(valor, true, saida);
    saida += '"';
}

// False at anything but elements, attributes and text without prefixes.
bool escreveSimples(const xmlNode* elemento, std::string_view espacoDeFora, std::string& saida) {
    if (elemento->type != XML_ELEMENT_NODE || !semPrefixos(elemento)) return false;
    saida.append("<").append(letras(elemento->name));
    const std::string_view espaco = letras(elemento->ns ? elemento->ns->href : nullptr);
    if (espaco != espacoDeFora) escreveAtributo("xmlns", espaco, saida);

    QVarLengthArray<std::pair<std::string_view, std::string_view>, 4> atributos;
    for (const xmlAttr* atributo = elemento->properties; atributo; atributo = atributo->next) {
        if (atributo->children != atributo->last) return false;
        atributos.append({letras(atributo->name), letras(atributo->children ? atributo->children->content : nullptr)});
    }
    std::ranges::sort(atributos);
    for (const auto& [nome, valor] : atributos) escreveAtributo(nome, valor, saida);
    saida += '>';

    for (const xmlNode* filho = elemento->children; filho; filho = filho->next)
        if (filho->type == XML_TEXT_NODE)
            escapa(letras(filho->content), false, saida);
        else if (!escreveSimples(filho, espaco, saida))
            return false;
    saida.append("</").append(letras(elemento->name)).append(">");
    return true;
}

}  // namespace

// The library's general way takes a third of the time of the signature itself, and our own documents need none of its generality.
QByteArray canonico(ElementoXml elemento) {
    bool simples = true;
    for (ElementoXml acima = elemento.pai(); acima; acima = acima.pai()) simples = simples && semPrefixos(acima.nativo());
    std::string saida;
    return simples && escreveSimples(elemento.nativo(), {}, saida) ? QByteArray::fromStdString(saida) : pelaBiblioteca(elemento.nativo());
}
