#pragma once

#include <deque>

#include "fiscal/nfe-model/document/nfe_document.h"
#include "platform/xml/xml.h"

class ComponenteNFe;

// An invoice: its model and, once generated or loaded, its text. The text is what is signed, sent and stored;
// a change of the model reaches it only through GerarXML.
class NotaFiscal {
public:
    explicit NotaFiscal(ComponenteNFe& componente) : componente_(&componente) {}

    TNFe NFe;
    QByteArray XML;  // <NFe>, or <nfeProc> once it has its protocol
    QStringList Alertas;
    QString NomeArq;  // where it was last read or written

    QString Chave() const;    // 44 digits
    bool Confirmada() const;  // authorised
    bool Denegada() const;    // has used its number, and may not be sent again

    // Each does the steps before it that are missing.
    void GerarXML();  // anew, without signature; refused once it has a protocol
    void Assinar();   // an NFC-e gets its QR code too
    void Validar();   // schema and rules: "Falha na validação da nota ..."

    // Gives the path; by default in the folder of its emission date. A file with a protocol is never replaced by one without,
    // and another signed text of the same key is kept beside it, for that may be the one which the authority has.
    QString GravarXML(const QString& arquivo = {});
    void Imprimir() const;
    QString ImprimirPDF() const;

    void LerXML(const QByteArray& xml);
    QByteArray xmlAssinado() const;  // <NFe> alone

    // Joins the protocol to the text whose digest it names: this one, or a stored one of the same key, which then takes its place.
    // False when there is no such text.
    bool recebeProtocolo(ElementoXml protNFe);

private:
    ComponenteNFe* componente_;
};

class TNotasFiscais {
public:
    explicit TNotasFiscais(ComponenteNFe& componente) : componente_(componente) {}

    void Clear() { notas_.clear(); }
    NotaFiscal& Add();  // with model, layout, state, environment and emission type of the settings
    int Count() const { return int(notas_.size()); }
    NotaFiscal& operator[](int i);
    NotaFiscal* daChave(const QString& chave);  // null when it is not loaded
    auto begin() { return notas_.begin(); }
    auto end() { return notas_.end(); }

    // These add an <NFe> or <nfeProc> to the list, or fail.
    bool LoadFromFile(const QString& arquivo);
    bool LoadFromString(const QByteArray& xml);

    void GerarNFe();
    void Assinar();
    void Validar();
    void GravarXML();
    void Imprimir();
    void ImprimirPDF();

private:
    ComponenteNFe& componente_;
    std::deque<NotaFiscal> notas_;
};
