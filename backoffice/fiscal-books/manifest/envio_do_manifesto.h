#pragma once

#include <QString>

// What is done with a row of MDFE_NEW, under the parameters of the current company. Each reads the row anew.
namespace livros {

void enviaManifesto(int codigo);  // authorised and stored, or an exception
void imprimeManifesto(int codigo);
QString situacaoDoServicoDeManifestos();

}  // namespace livros
