#pragma once

#include "comunicacao.h"

// The steps that sending, consulting and events share.

// Asks for the situation of a key; the answer's status goes to `resposta`.
DocumentoXml perguntaSituacao(Comunicacao& comunicacao, const QString& chave, RespostaDoServico& resposta, int msNoMaximo = 0);

bool ehProtocoloDeUso(ElementoXml protNFe);  // of an authorisation or a denial: the number is spent

// Stores an invoice that has just got its protocol. When that fails, the text says that the authorisation stands.
void guardaComProtocolo(TFiscNFe& nfe, NotaFiscal& nota);

// Stores a registered event and notes where.
void guardaEvento(TFiscNFe& nfe, TInfEventoCollectionItem& evento);
