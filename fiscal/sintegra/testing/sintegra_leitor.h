#pragma once

#include <QStringList>

// Plays the authority's validator on the bytes of a finished file, with positions of its own. A signature at the end is passed over.
// Each fault begins with its kind: "forma", "periodo", "ordem", "totais", "nota", "item", "produto", "ECF", "resumo" or "frete".
QStringList falhasDoSintegra(const QByteArray& arquivo);
