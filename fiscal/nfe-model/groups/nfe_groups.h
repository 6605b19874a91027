#pragma once

// The groups of the layout, each described once for writing and reading. Each function opens its own group, unless it is the
// content of a list's item.

#include "fiscal/nfe-model/xml/walker.h"

void identificacao(XmlNFe& x, TIde& ide);
void participantes(XmlNFe& x, TNFe& nfe);

void camposDoItem(XmlNFe& x, TDetCollectionItem& item);
void camposDaObservacao(XmlNFe& x, TobsItem& observacao, const char* idDoCampo, const char* idDoTexto);
void produtoEspecifico(XmlNFe& x, TProd& produto);
void impostos(XmlNFe& x, TImposto& imposto, const TProd& produto);
void icms(XmlNFe& x, TICMS& icms);

void reformaNaIdentificacao(XmlNFe& x, TIde& ide);
void reformaNoItem(XmlNFe& x, TImposto& imposto);
void reformaNosTotais(XmlNFe& x, TTotal& total);

void totais(XmlNFe& x, TTotal& total);
void transporte(XmlNFe& x, TTransp& transporte);
void cobranca(XmlNFe& x, TCobr& cobranca);
void pagamentos(XmlNFe& x, TpagCollection& pagamentos);
void gruposFinais(XmlNFe& x, TNFe& nfe);

void suplemento(XmlNFe& x, TinfNFeSupl& suplemento);
void assinatura(XmlNFe& x, TSignature& assinatura);
void protocolo(XmlNFe& x, TProcNFe& protocolo, QString versao, QString id = {});
