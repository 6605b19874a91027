#pragma once

#include "platform/base/arquivos_em_uso.h"
#include "platform/base/erro.h"
#include "platform/base/valor.h"

namespace sintegra {

// Takes the records in the order of the file, from record 10 on, and counts them. The file appears only with `fecha`.
class Arquivo {
public:
    enum Fecho {
        UmRegistro90,     // all counts in one line, which has no line end
        DoisRegistros90,  // the types, if there are any, and then the total
    };

    explicit Arquivo(const QString& nome);

    void escreve(const QString& tipo, const Linha& registro);
    void escrevePronta(const QByteArray& linha);
    void fecha(Fecho fecho);

private:
    QByteArray registro90(const QByteArray& totais, int quantos) const;
    Erro falha() const;

    ArquivoNovo arquivo_;
    QByteArray registro10_;
    QMap<QByteArray, int> porTipo_;
    int linhas_ = 0;
};

}  // namespace sintegra
