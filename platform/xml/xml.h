#pragma once

#include <QString>
#include <memory>
#include <string_view>
#include <vector>

#include "platform/base/erro.h"

struct _xmlDoc;
struct _xmlNode;

struct ErroDeXml : Erro {
    using Erro::Erro;
};

// An element of a document, valid as long as the document lives. Names are local names, whatever the name space.
// An absent element answers every question with nothing, so that paths can be chained: raiz["ide"]["nNF"].texto().
class ElementoXml {
public:
    ElementoXml() = default;
    explicit ElementoXml(_xmlNode* no) : no_(no) {}
    explicit operator bool() const { return no_; }

    std::string_view nome() const;
    QString espacoDeNomes() const;
    QString texto() const;  // with that of its descendants, not trimmed
    QString atributo(const char* nome) const;

    ElementoXml operator[](std::string_view nome) const;                // the first child of that name
    std::vector<ElementoXml> filhos(std::string_view nome = {}) const;  // without a name: all
    ElementoXml procura(std::string_view nome) const;                   // itself, or its first descendant of that name
    ElementoXml primeiroFilho() const;
    ElementoXml proximo() const;
    ElementoXml pai() const;

    // The element alone, in UTF-8, with the name spaces that it uses and no others: a signature in it still holds.
    QByteArray xml() const;

    _xmlNode* nativo() const { return no_; }

private:
    _xmlNode* no_ = nullptr;
};

// A parsed text. It may come from anybody: nothing is fetched, and a DOCTYPE is refused. Copies share the document.
class DocumentoXml {
public:
    explicit DocumentoXml(QByteArrayView texto);  // UTF-8 unless it declares otherwise; ErroDeXml when malformed

    ElementoXml raiz() const;
    _xmlDoc* nativo() const { return documento_.get(); }

private:
    std::shared_ptr<_xmlDoc> documento_;
};

// Documents are written as text: what is signed must stay the same to the byte.
inline constexpr char declaracaoXml[] = R"(<?xml version="1.0" encoding="UTF-8"?>)";

QByteArray escapaXml(QStringView texto);  // UTF-8, for content and attributes; control characters that XML forbids become blanks
QByteArray atributoXml(QByteArrayView nome, QStringView valor);  // with a blank in front
QByteArray campoXml(QByteArrayView nome, QStringView texto);     // nothing for an empty text
QByteArray grupoXml(QByteArrayView nome, QByteArrayView conteudo, QByteArrayView atributos = {});
QByteArray semDeclaracaoXml(const QByteArray& texto);  // also without byte order mark and outer blanks
