#pragma once

#include <stdexcept>

#include "impressos.h"
#include "platform/base/caminhos.h"
#include "teste.h"

// Keeps the last printout as the artifact nome + ".pdf", and gives its text.
inline QString guarda(const Impressos& impressos, const QString& nome) {
    if (impressos.arquivos().isEmpty()) throw std::runtime_error("nothing was printed for " + nome.toStdString());
    gravaArquivo(artefato(nome + ".pdf"), leArquivo(impressos.arquivos().last()));
    return impressos.ultimo();
}
