#pragma once

#include <QFile>

#include "platform/files/linha_fixa.h"

namespace paf {

using Campos = std::vector<CampoFixo>;

QString soLetrasEDigitos(QString documento);

// One type of record. Texts become ASCII, and documents lose their punctuation.
// A record that is not valid has the blanks of its marked field written as "?".
class Registro {
public:
    Registro(const QString& tipo, std::initializer_list<Campos> trechos, const QString& marcado = {});

    QByteArray linha(std::vector<Valor> valores, bool valido = true) const;  // in the order of the fields: the quick way
    QByteArray porNome(const Linha& valores) const;                          // valid unless it has an ALTERADO other than "N"

private:
    LinhaFixa formato_;
    Campos comNome_;
    QString marcado_;
};

// A file that is written record by record. Every failure of the disk is an Erro.
class Arquivo {
public:
    explicit Arquivo(const QString& caminho);

    void escreve(const QByteArray& linha);
    void fecha();

private:
    void confere(bool feito) const;

    QFile arquivo_;
};

}  // namespace paf
