#pragma once

#include "fiscal/nfe-model/codes/header_codes.h"
#include "nfe-issuer/invoice/nota_fiscal.h"

class NotaFiscal;
class TFiscNFe;
class Transacao;

// What the actions on a stored note share. A `nota` is its row of NOTA_FISCAL.

Linha leCabecalho(int codNF);  // as it is now, whatever a list shows; it must be of the current company
NotaEmMemoria leNotaInteira(int codNF);
void alteraNota(const Linha& nota, const Linha& valores);
void alteraNota(Transacao& t, const Linha& nota, const Linha& valores);
void LimpaNota(int codNF);  // as if it had never been sent

// Before it leaves, so that nobody changes it and after a power cut the list shows what must be asked about. It refuses a note
// that is no longer as it was read: the authority would get one thing and the books keep another.
void marcaComoEnviada(const NotaEmMemoria& lida, const QString& chave2);

QString chaveDe(const Linha& nota);
bool jaEnviada(const Linha& nota);
bool semDesfecho(const Linha& nota);  // it left, or its DANFE did, and the authority has not said yes or no
// Of those, one of emission form 2 or 5: its DANFE is valid already, and the very file that was printed must reach the authority.
bool emContingencia(const Linha& nota);
void exigeTransmitida(const Linha& nota);
void exigeChaveEProtocolo(const Linha& nota);

// In the folders of either program on this station; empty when there is none.
QString arquivoDaNota(const TFiscNFe& nfe, const QString& chave);

// Loads the stored XML of that key, or refuses with these words and the place where it should be.
NotaFiscal& carregaXml(TFiscNFe& nfe, const QString& chave, const QString& seFalta = "NFe não encontrada");

QString codigoDoAmbiente(TFiscTipoAmbiente ambiente);  // as in AMBIENTE
