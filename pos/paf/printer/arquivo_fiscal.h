#pragma once

#include "platform/devices/impressora_fiscal.h"
#include "pos/core/espera.h"

namespace pos {

inline const QString pastaDoPAF = "C:\\PAF_ECF\\";

struct ArquivoFiscal {
    QString arquivo, espera;
    QString aviso = "Arquivo %1 gerado com sucesso!";  // with its path; empty says nothing
};

// Has the file written beside its place, signs it, and only then names and announces it: after a failure the former one stays.
void geraArquivoFiscal(const ArquivoFiscal& pedido, const std::function<void(const QString& provisorio, Espera&)>& escreve);

void GravaEspelho(LeituraDaMemoria leitura);  // the kind of reading names the file

QString caminhoVisivel(const QString& arquivo);

}  // namespace pos
