#pragma once

#include <QFile>

#include "core/forms/testing/usuario.h"
#include "platform/testing/impressos.h"

struct Papeis : Impressos {
    // The text of the last printout, which stays in build/artifacts/sales under that name.
    QString guarda(const QString& nome) const {
        const QString copia = artefato("sales/" + nome + ".pdf");
        QFile::remove(copia);
        QFile::copy(arquivos().value(arquivos().size() - 1), copia);
        return ultimo();
    }
};
