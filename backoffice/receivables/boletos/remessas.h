#pragma once

#include "cobranca.h"
#include "platform/base/tabela.h"

// A remittance is its row of REMESSAS. Every change holds that row, so that its file and its list of boletos agree.
namespace receber {

inline constexpr char tituloDasRemessas[] = "Gerenciamento de Remessas";

// Of the issuer COD_CEDENTE, created from DE to ATE. Below them those of other days whose boletos no bank has got yet, and ATUAL: once it
// was sent, a second "Gerar" would otherwise send the one that moved up.
Tabela remessasDoPeriodo(const Linha& busca);

Linha criaRemessa(int cedente);
void excluiRemessa(const Linha& remessa);
void exigeNaoEnviada(const Linha& remessa);

Tabela boletosDaRemessa(const Linha& remessa);
Tabela boletosPendentes(const Linha& remessa);
void exigeAberta(const Linha& remessa);
void poeNaRemessa(const Linha& remessa, const std::vector<Linha>& pendentes);
void tiraDaRemessa(const Linha& remessa, const std::vector<Linha>& boletos);

QString pastaDasRemessas();
QString arquivoDaRemessa(const Linha& remessa);
bool outraRemessaTemOMesmoArquivo(const Linha& remessa);  // the name does not tell the issuers of a company apart
void geraRemessa(const Linha& remessa, const Cedente& cedente, const QString& arquivo);

}  // namespace receber
