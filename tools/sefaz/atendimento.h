#pragma once

#include <QDateTime>

#include "arquivo_da_sefaz.h"
#include "cenario.h"
#include "platform/xml/certificado.h"
#include "platform/xml/esquema.h"

// A status and its reason, as the authority words it.
struct Veredito {
    Veredito(int cStat, const QString& complemento = {});
    explicit Veredito(const Cena& cena);
    QByteArray xml() const;

    int cStat;
    QString xMotivo;
};
using Recusa = std::optional<Veredito>;

// The authority's schemas, each read once. Without a folder, and for a schema that it lacks, everything passes.
class EsquemasDaSefaz {
public:
    explicit EsquemasDaSefaz(const QString& pasta) : pasta_(pasta) {}
    QString primeiraFalha(ElementoXml elemento, const QString& esquema);

private:
    QString pasta_;
    QMap<QString, std::optional<EsquemaXml>> lidos_;
};

// One request, and what its operation needs to answer it.
struct Atendimento {
    ElementoXml pedido;
    QString tpAmb;  // of the address that was called
    Cena cena;
    ArquivoDaSefaz arquivo;
    QString csc;
    EsquemasDaSefaz& esquemas;

    // Stopped service, schema and environment: what every operation checks first.
    Recusa recusaGeral(const QString& esquema, int cStatDoEsquema = 215) const;
    Recusa recusaDaCena() const;
    QByteArray abertura() const;  // tpAmb and verAplic
    QString cUF() const;
    QByteArray agora(const char* campo) const;
};

// The signature of a document of the request, and that it is the company's. Gives who signed.
Recusa confereAutor(ElementoXml documento, const char* assinado, const QString& cnpj, std::optional<Certificado>* autor = nullptr);
Recusa confereChave(ElementoXml inf, const char* campoDoNumero, const char* campoDoCodigo);
Recusa confereConteudo(ElementoXml infNFe);
qint64 segundosDesde(ElementoXml momento);

QByteArray autoriza(const Atendimento& a);
QByteArray respondeRecibo(const Atendimento& a);
QByteArray respondeConsulta(const Atendimento& a);
QByteArray respondeStatus(const Atendimento& a);
QByteArray distribui(const Atendimento& a);
QByteArray registraEventos(const Atendimento& a);
QByteArray inutiliza(const Atendimento& a);

QByteArray autorizaManifesto(const Atendimento& a);
QByteArray respondeConsultaDoManifesto(const Atendimento& a);
QByteArray respondeStatusDoManifesto(const Atendimento& a);
