#pragma once

#include <QByteArrayList>
#include <QDateTime>
#include <memory>
#include <vector>

#include "platform/base/erro.h"

struct evp_pkey_st;

inline constexpr char pastaDosCertificados[] = "Certificados";

struct ErroDeCertificado : Erro {
    enum Causa { Ausente, Ilegivel, SenhaInvalida, ForaDaValidade, DeOutraEmpresa };
    ErroDeCertificado(Causa causa, const QString& texto) : Erro(texto), causa(causa) {}
    Causa causa;
};

struct DadosDoCertificado {
    QString titular, cnpj, emissor, numeroSerie;
    QDateTime validoDesde, validoAte;
    QString arquivo;
};

// Hexadecimal capitals without separators and leading zeros: the form in which serial numbers are compared.
QString numeroDeSerieNormal(const QString& digitado);

// A digital certificate, with its private key unless it came from a signed document. Copies share both.
// The certificates at hand are the given file, the PKCS#12 files of the folder "Certificados" beside the program, and those that the
// system keeps (repositorio_do_sistema.h), which have no file.
class Certificado {
public:
    static Certificado doArquivo(const QString& arquivo, const QString& senha);
    static Certificado publico(const QByteArray& der);
    static Certificado doSistema(const QByteArray& der);
    // An empty number takes the given file, or else the only one of the folder.
    static Certificado abre(const QString& numeroSerie, const QString& senha, const QString& arquivo = {});
    // Those that last longest first. A file tells nothing without its password: listed are those that this one opens or, without one, those
    // that were opened before.
    static std::vector<DadosDoCertificado> lista(const QString& senha = {}, const QString& arquivo = {});

    const DadosDoCertificado& dados() const;
    void exigeValidade() const;
    void exigeEmpresa(const QString& cnpj) const;  // any branch of the company may use it

    QByteArray assinaSha1(QByteArrayView bytes) const;
    bool confereSha1(QByteArrayView bytes, QByteArrayView assinatura) const;

    const QByteArray& der() const;              // the holder's certificate alone
    const QByteArrayList& autoridades() const;  // DER
    evp_pkey_st* chave() const;

private:
    struct Conteudo;
    std::shared_ptr<const Conteudo> conteudo_;
};
