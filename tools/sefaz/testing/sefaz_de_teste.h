#pragma once

#include <QStringList>
#include <memory>

#include "fiscal/nfe-component/configuracoes_nfe.h"

inline constexpr char cnpjDeTeste[] = "11222333000181";

// The authority's stand-in, running inside a test, and a station that talks to it:
//   SefazDeTeste sefaz(cnpj);           // the company's certificate has the password SefazDeTeste::senha
//   sefaz.diz("NFeAutorizacao4 mudo");  // what happens next; tools/sefaz/README.md lists the lines
// The station is the folder PASTA_PROGRAMA, which is set to a temporary one while there is none. It gets "Certificados", with this one
// certificate, so that an empty serial number finds it, and "NFeConfig.ini". Make it after the application object.
class SefazDeTeste {
public:
    static constexpr char senha[] = "1234";
    static constexpr char idCsc[] = "1";
    static constexpr char csc[] = "CSC-DE-TESTE-0123456789ABCDEF";

    explicit SefazDeTeste(const QString& cnpj = cnpjDeTeste);
    ~SefazDeTeste();

    void diz(const QString& linha);
    void desliga();  // as if the internet were gone
    void liga();
    void esquece();  // all documents, lines and counts

    int pedidos(const QString& operacao = "NFeAutorizacao4") const;  // how many arrived
    QStringList chaves() const;                                      // of the invoices that it holds
    int situacao(const QString& chave) const;                        // the cStat that a consultation would give

    QString instalaOutroCertificado(const QString& cnpj);  // gives its serial number; from then on every company needs its own
    QString numeroSerie() const;
    QString estacao() const;
    QString pasta() const;  // its own; "certificados" in it has "vencido.pfx" and "antigo.pfx" of the same company

    // Password, CSC, homologation in ES, folders in the station and no waiting between questions.
    ConfiguracoesNFe configuracoes(TnfModeloDF modelo = moNFe) const;

private:
    struct Partes;
    std::unique_ptr<Partes> partes_;
};

// Makes a small sale that the authority accepts, issued now in ES, of an invoice that has its model and environment.
void preencheNotaDeTeste(TNFe& nota, int numero, int itens = 1, const QString& cnpj = cnpjDeTeste);

// What the authority's schema of that name finds wrong with a text; nothing where the schemas are not at hand.
QString falhasContraOEsquema(const QByteArray& xml, const QString& esquema);
// What the program xmlsec1 finds wrong with the signature in a file, trusting the stand-in's authority alone.
QString falhasDeAssinatura(const SefazDeTeste& sefaz, const QString& arquivo, const QString& elementoAssinado);
