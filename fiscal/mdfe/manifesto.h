#pragma once

#include <QDateTime>

#include "fiscal/nfe-model/codes/header_codes.h"
#include "platform/base/numeros.h"

// A road manifest (MDF-e, layout 3.00) of one vehicle, one driver and one NF-e. Documents and plates may hold their punctuation.
struct Manifesto {
    struct Municipio {
        int codigo = 0;
        QString nome;
    };
    struct Emitente {
        QString CNPJ, IE, xNome, xFant, xLgr, nro, xBairro;
        Municipio municipio;
        QString CEP, UF, fone;
    };
    struct Veiculo {
        QString placa, RENAVAM;
        int tara = 0, capKG = 0, capM3 = 0;
        int tpRod = 1, tpCar = 0;
        QString UF;
    };
    enum Unidade { KG = 1, Tonelada = 2 };

    TFiscTipoAmbiente tpAmb = taHomologacao;
    int tpEmit = 2;  // 1 a carrier, 2 own cargo
    int serie = 1, nMDF = 0, cMDF = 0;
    QDateTime dhEmi;  // on the clock of the issuer's state
    QString UFIni, UFFim;
    Municipio carrega, descarga;
    Emitente emitente;
    QString RNTRC, CIOT;
    Veiculo veiculo;
    QString nomeDoCondutor, cpfDoCondutor;
    QString chNFe;
    Currency vCarga;
    Unidade cUnid = KG;
    Currency qCarga;
    QString infCpl;

    int cUF() const { return emitente.municipio.codigo / 100000; }
    QString chave() const;
    QByteArray xml() const;  // not signed yet
};

QByteArray documentoDoMDFe(QByteArrayView raiz, QByteArrayView conteudo);  // root with name space and version
