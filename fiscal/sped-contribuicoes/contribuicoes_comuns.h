#pragma once

#include "contribuicoes_codigos.h"

// Records that return in several blocks.
namespace sped::contribuicoes {

void confereEstabelecimento(TFiscSPED& a, const Registro& registro, const QString& CNPJ);

// It outlives a pass, so that the next one can add documents to it.
template <class Pai, Sigla S>
struct Estabelecimento : Reg<Pai, S> {
    static constexpr bool fica = true;
    Texto CNPJ{14};

    void confere(TFiscSPED& a) override { confereEstabelecimento(a, *this, CNPJ); }
};

// A lawsuit or an administrative process that its parent refers to.
template <class Pai, Sigla S, int tamanhoDoNumero = 0>
struct Processo : Reg<Pai, S> {
    Texto NUM_PROC{tamanhoDoNumero}, IND_PROC{opJusticaFederal};
};

}  // namespace sped::contribuicoes
