#pragma once

#include "platform/database/banco.h"

// The load files of label-printing scales, in memory.
struct CargaDaBalanca {
    QMap<QString, QByteArray> arquivos;  // by name; none without a product
    QStringList recusados;               // a message for each product that was left out
};

QStringList modelosDeBalanca();
Tabela produtosDaBalanca(Transacao& t);
QString avisoDosSemSetor(Transacao& t);  // names the weighed products that no load has, maybe none
CargaDaBalanca cargaDaBalanca(const QString& modelo, const Tabela& produtos, bool porCodigoDeBarras);  // fails for an unavailable model
