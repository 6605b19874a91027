#pragma once

#include <QString>

// Hands a whole raw job to a printer that the system knows. Gives the reason when it is refused, else nothing.
QString enviaParaFila(const QString& impressora, const QByteArray& trabalho);

// The printer that Windows has behind "LPT1" or "\\maquina\impressora". Empty when there is none, and elsewhere.
QString impressoraDaPorta(const QString& porta);
