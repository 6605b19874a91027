/*
 * Serialises one element of a parsed document by running libxml2's canonicaliser over the whole
 * document with a filter that lets through only that element's subtree.
 */
#include "canonico.h"

#include <libxml/c14n.h>

#include "openssl_posse.h"

// Climbs from pai, not from the node, because name space nodes have no parent link of their own.
static int estaDentro(void* elemento, xmlNode* no, xmlNode* pai) {
    while (pai && pai != elemento) pai = pai->parent;
    return no == elemento || pai;
}

QByteArray canonico(ElementoXml elemento) {
    xmlNode* const no = elemento.nativo();
    const Posse<xmlOutputBuffer, xmlOutputBufferClose> saida(xmlAllocOutputBuffer(nullptr));
    if (xmlC14NExecute(no->doc, estaDentro, no, XML_C14N_1_0, nullptr, 0, saida.get()) < 0)
        throw ErroDeXml("Não foi possível preparar o XML para a assinatura.");
    // Copies the bytes, as the buffer is freed on return.
    return {reinterpret_cast<const char*>(xmlOutputBufferGetContent(saida.get())), qsizetype(xmlOutputBufferGetSize(saida.get()))};
}
