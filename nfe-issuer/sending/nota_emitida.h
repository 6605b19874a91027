#pragma once

#include "core/tax/accounting/integracao_contabil.h"
#include "nfe-issuer/invoice/nota_fiscal.h"

class NotaFiscal;
class TFiscNFe;
struct TProcNFe;

// What the actions on a stored note share. A `nota` is its row of NOTA_FISCAL.

Linha leCabecalho(int codNF);  // as it is now, whatever a list shows; it must be of the current company
NotaEmMemoria leNotaInteira(int codNF);
void alteraNota(const Linha& nota, const Linha& valores);
void LimpaNota(int codNF);  // as if it had never been sent

// Before it leaves, so that nobody changes it and after a power cut the list shows what must be asked about. It refuses a note
// that is no longer as it was read: the authority would get one thing and the books keep another.
void marcaComoEnviada(const NotaEmMemoria& lida, const QString& chave2);

QString chaveDe(const Linha& nota);
bool jaEnviada(const Linha& nota);
void exigeTransmitida(const Linha& nota);
void exigeChaveEProtocolo(const Linha& nota);

// Loads the stored XML of that key, or refuses with these words and the place where it should be.
NotaFiscal& carregaXml(TFiscNFe& nfe, const QString& chave, const QString& seFalta = "NFe não encontrada");

// What the authority said of it. An authorisation is posted to the accountant.
void gravaAutorizacao(const Linha& nota, const TProcNFe& protocolo, const QString& arquivo);
void gravaDenegacao(const Linha& nota, const TProcNFe& protocolo);
void gravaCancelamento(const Linha& nota, const QString& justificativa);

// A failure is shown, and undoes nothing.
void contabiliza(const Linha& nota, contabil::Documento::Tipo tipo, const QString& chave, const QString& arquivo);
