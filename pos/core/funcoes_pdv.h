#pragma once

#include <QString>

namespace pos {

bool ValidaCPF_CNPJ(const QString& texto);
QString RetiraPontuacao(QString texto);
QString CentralizaString(const QString& texto, int largura, QChar enchimento = u' ');
QString comZerosDoCaixa(const QString& codigo);  // where the station is set to fill codes

}  // namespace pos
