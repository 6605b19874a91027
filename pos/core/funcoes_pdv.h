#pragma once

#include <QString>

namespace pos {

bool ValidaCPF_CNPJ(const QString& texto);
QString RetiraPontuacao(QString texto);
QString CentralizaString(const QString& texto, int largura, QChar enchimento = u' ');
QString comZerosDoCaixa(const QString& codigo);  // where the station is set to fill codes

// The lookup of products that shows the prices of this table.
inline QString consultaDeProdutos(int iTabelaPreco) { return iTabelaPreco == 1 ? "TFrmConsProdAPrazo" : "TFrmConsProdPDV"; }

}  // namespace pos
