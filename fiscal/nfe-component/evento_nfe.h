#pragma once

#include <deque>

#include "fiscal/nfe-model/codes/event_codes.h"
#include "fiscal/nfe-model/document/nfe_header.h"
#include "platform/xml/xml.h"

struct TDestDoEvento {
    QString UF, CNPJCPF, idEstrangeiro, IE;
};

// The details of all kinds of event; each kind has a few of them.
struct TDetEvento {
    QString descEvento, nProt, xJust, xCorrecao, xCondUso;
    int cOrgaoAutor = 0;
    TnfTipoAutor tpAutor = taEmpresaEmitente;
    QString verAplic, nProtEvento, chNFeRef, idPedidoCancelado;

    QDateTime dhEmi;
    TTipoNFe tpNF = tnSaida;
    QString IE;
    TDestDoEvento dest;
    Currency vNF, vICMS, vST;

    QStringList autXML;  // CNPJ or CPF
    TAutorizacao tpAutorizacao = taNaoInformar;

    QDateTime dhEntrega, dhHashComprovante, dhTentativaEntrega, dhHashTentativaEntrega;
    QString nDoc, xNome, latGPS, longGPS, hashComprovante, hashTentativaEntrega, xJustMotivo;
    int nTentativa = 0;
    TtpMotivo tpMotivo = tmNaoEncontrado;
};

// What is left empty is filled on sending, from the key and the loaded invoice.
struct TInfEvento {
    QString ID, chNFe, CNPJ;
    int cOrgao = 0;
    TFiscTipoAmbiente tpAmb = taHomologacao;  // always set on sending
    QDateTime dhEvento;
    TFiscTipoEvento tpEvento = teNaoMapeado;
    int nSeqEvento = 0;
    QString versaoEvento;
    TDetEvento detEvento;
    QString codigoLido;  // the type as a file has it, known to us or not

    QString TipoEvento() const;  // "110111"
    QString DescEvento() const;  // "Cancelamento"
};

struct TRetInfEvento {
    int cStat = 0, cOrgao = 0, nSeqEvento = 0;
    QString xMotivo, chNFe, nProt, xEvento;
    TFiscTipoEvento tpEvento = teNaoMapeado;
    QDateTime dhRegEvento;
    QString NomeArquivo;  // full path of the stored file, when registered
};

struct TInfEventoCollectionItem {
    TInfEvento InfEvento;
    TRetInfEvento RetInfEvento;
    QByteArray XML;  // <evento>, or <procEventoNFe> once it has its answer
};

struct TInfEventoCollection : std::deque<TInfEventoCollectionItem> {
    void Clear() { clear(); }
    TInfEventoCollectionItem& Add() { return emplace_back(); }
    int Count() const { return int(size()); }
};

struct TEventoNFe {
    TInfEventoCollection Evento;
    bool LerXML(const QString& arquivo);  // adds the event of a stored file
};

TInfEventoCollectionItem leEvento(ElementoXml eventoOuProcEvento);
TRetInfEvento leRetornoDoEvento(ElementoXml retEvento);

// These fail with "Evento não disponível: ..." for a kind that can be read but not sent.
QByteArray xmlDoEvento(const TInfEvento& evento);  // not signed
bool eventoNacional(const TInfEvento& evento);     // goes to the national environment
QString esquemaDoEvento(const TInfEvento& evento);
