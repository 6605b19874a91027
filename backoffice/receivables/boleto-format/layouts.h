#pragma once

#include <functional>

#include "cedente.h"
#include "platform/base/tabela.h"

// The tables of the banks' files. README.md beside this file tells how they are read.
namespace receber {

// Titles in the first row, cells apart by tabs.
Tabela tabelaDeTsv(const QByteArray& conteudo);

struct CampoCnab {
    int de, ate;
    QString tipo, conteudo, quando;

    int tamanho() const { return ate - de + 1; }
    bool temNome() const { return !conteudo.isEmpty() && !conteudo.startsWith(u'\''); }
};

// Columns of a return's record; `segmento` only in CNAB 240.
struct Trecho {
    static std::vector<Trecho> de(const QString& celula);  // "63-70", "25-27 72-77", "U 78-92+T 199-213"

    QString segmento;
    int inicio, tamanho;  // from 0
};

// One bank's CNAB 240, or its CNAB 400.
struct LayoutCnab {
    // Nothing, and `exige` a failure that names bank and layout, where none is established for such an issuer.
    static std::optional<LayoutCnab> de(const Cedente& cedente, bool cnab240);
    static LayoutCnab exige(const Cedente& cedente, bool cnab240);

    bool cnab240() const { return nome == u"240"; }
    int tamanho() const { return cnab240() ? 240 : 400; }
    int tamanho(const QString& registro) const { return nome == u"BRB" && registro == u"header" ? 39 : tamanho(); }
    bool tem(const QString& registro) const;

    // The fields of a remittance's record of which something is left when all that hold have been written.
    std::vector<CampoCnab> campos(const QString& registro, const std::function<bool(const QString& quando)>& vale) const;
    QString especie(const QString& sigla) const;

    QString nome, banco;
    Linha retorno;  // its row of retornos.tsv
};

}  // namespace receber
