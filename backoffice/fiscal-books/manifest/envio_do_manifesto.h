#pragma once

#include "platform/database/banco.h"

// What is done with a row of MDFE_NEW, under the parameters of the current company. Each reads the row anew.
namespace livros {

void enviaManifesto(int codigo);            // authorised and stored, or an exception
void exigeManifestoNaoEnviado(int codigo);  // asks the authority about one whose answer was lost
void exigeManifestoSemProtocolo(Transacao& t, const Linha& chave);
void imprimeManifesto(int codigo);
QString situacaoDoServicoDeManifestos();

}  // namespace livros
