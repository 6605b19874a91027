#pragma once

#include <QStringList>

#include "nfe-issuer/invoice/saidas_da_nota.h"

// Percentages of the ICMS that a sale to a consumer of another state leaves there.
struct TAliquotasDifal {
    Currency AliqInterestadual, AliqDestino;
};

// All that an NF-e is made of.
struct DadosDaNFe {
    Linha nota;            // of NOTA_FISCAL
    Linha empresa;         // of EMPRESA
    Linha destinatario;    // as destinatarioDaNota gives it
    Linha transportadora;  // of TRANSPORTADORA, or empty
    Tabela itens;          // of ITENS_NOTA_FISCAL, with the fiscal columns of product and CFOP
    Tabela faturas;        // by due date
    Linha forma;           // that paid most of its sale, TIPO and DESCRICAO; empty for a typed note
    QStringList chavesDeCupons, referencias;
    TAliquotasDifal difal;

    QDateTime agora;  // on the issuer's wall clock
    bool bReformaFiscal = false;
    QString sMD5PAF;
    bool doEmissor = true;
    QString justificativa = "FALHA DE COMUNICACAO COM A SEFAZ";  // of a contingency

    TipoDeNota tipo() const { return tipoDaNota(nota); }
    bool interestadual() const;
    bool simplesNacional() const;
};

// Of the current company. A read that fails stops it: no note leaves with parts missing.
DadosDaNFe leDadosDaNFe(int codNF, const EscolhasDaNota& escolhas = escolhasDaNota);

inline QString aparado(const Valor& valor) { return valor.texto().trimmed(); }
inline QString emReais(Currency quantia) { return "R$ " + quantia.formata(); }
