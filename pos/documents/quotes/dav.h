#pragma once

#include "documento.h"

namespace pos {

// The auxiliary sales document, as the fiscal printer's 48 columns take it.
struct DAV {
    QString tipo;  // "ORÇAMENTO"
    Linha cabecalho;
    Tabela itens;
    QStringList objeto = {};       // what a service order repairs
    QStringList anteriores = {};   // the numbers of those it absorbed
    QStringList complemento = {};  // further lines of the head
};

DAV leDAV(const Documento& documento, int codigo);  // the head with the names of client, seller, sale type and company

int imprimeNaECF(const DAV& dav, const QString& relatorio);  // with the register's index of that report; gives the COO
bool imprimeNaImpressoraComum(DAV dav);                      // by its preview; false when it was only looked at

// F5 of a quote or service order: the printout, where there is a fiscal printer, and then total, COO and register.
void fechaDAV(const Documento& documento, const DAV& dav, const QString& relatorio, const QString& erro);

}  // namespace pos
