#pragma once

#include "core/forms/telas.h"

// The keys of the documents that a note refers to, in memory until it is saved.
class ReferenciasDaNota {
public:
    explicit ReferenciasDaNota(Lugar* lugar);

    TEdit EdtChave;
    TBotao BtnIncluir, BtnImportar;
    TDBGrid Lista;

    QStringList chaves() const;
    void mostraChaves(const QStringList& chaves);
    void incluiDigitada();
    void importa(const QString& arquivo);
    void acerta(bool doTipoDaNota);

private:
    void InsereReferencia(const QString& chave);
    void procura();
};
