#pragma once

#include <QDate>
#include <QStringList>

#include "fiscal/nfe-model/codes/event_codes.h"

// Where documents are kept: base folder, then the levels that are switched on. The date is always the document's own.
struct TArquivosConf {
    QString PathSalvar, PathNFe, PathEvento, PathInu;  // as stored, Windows paths too; an empty one means PathSalvar
    QString PathSchemas = "Schemas\\ve400";
    bool SepararPorCNPJ = false, SepararPorModelo = false;
    bool SepararPorAno = false, SepararPorMes = false;
    bool SepararPorDia = false;  // only below the month
    bool AdicionarLiteral = false;

    // A folder of this machine with its final separator, made when missing. No date is today.
    QString GetPathSalvar() const;
    QString GetPathNFe(QDate data = {}, const QString& cnpj = {}, const QString& ie = {}, int modelo = 55) const;
    QString GetPathEvento(TFiscTipoEvento tipo, QDate data = {}, const QString& cnpj = {}) const;
    QString GetPathInu(QDate data = {}, const QString& cnpj = {}) const;

    // The stored file, sought in the period of the key, then the next, the current and the previous one. Empty when there is none.
    QString caminhoNFe(const QString& chave) const;
    QString caminhoEvento(TFiscTipoEvento tipo, const QString& chave, int sequencia = 1) const;
};

QString nomeDoArquivoDaNota(const QString& chave);                                         // key + "-nfe.xml"
QString nomeDoArquivoDoEvento(TFiscTipoEvento tipo, const QString& chave, int sequencia);  // ... + "-procEventoNFe.xml"
