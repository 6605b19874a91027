#pragma once

#include "fiscal/nfe-component/pastas_nfe.h"
#include "platform/base/valor.h"

// Where one program keeps a company's invoices, events and voidings, and their PDFs. Paths are as stored: see caminho().
struct PastasDeDocumentos {
    TArquivosConf arquivos;
    QString pdf;

    QStringList raizes() const;  // of this machine, each once, existing or not; the files lie in them or below
};

PastasDeDocumentos pastasDoEmissor(const QString& cnpj);
PastasDeDocumentos pastasDoPdv(const QString& cnpj);  // below the station's PASTA_NFCE
PastasDeDocumentos pastasDaRetaguarda(const Linha& parametros);

TArquivosConf pastasDaNFCe(const QString& chave);  // those of the CNPJ in the key: the company's may have changed since

// Where the issuer or the counter files the invoice or event of that name, by the access key in it. Empty for any other file.
QString pastaDoDocumento(const QString& nomeDoArquivo);

// Those of all three programs on this station, in that order. The back office's may hold other companies' files too.
std::vector<PastasDeDocumentos> pastasDosDocumentos(const QString& cnpj);
QStringList raizesDosDocumentos(const QString& cnpj);  // the folders in which their files lie, at any depth

// The company's and those in its invoices' keys, since it may have changed: of all of them, or of one month ("2603").
QStringList cnpjsDaEmpresa(const Valor& empresa, const QString& mes = "");
