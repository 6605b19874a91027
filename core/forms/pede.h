#pragma once

#include "campos.h"

// A small window that asks for one thing, and gives nothing when it is cancelled. `op` is its field's: `.inicial`, `.tamanho`, `.senha`...

// With `.linhas` a memo; with a mask, a masked field. Capitals, unless `.letras` says otherwise.
std::optional<QString> pedeTexto(const QString& titulo, const QString& rotulo, Op op = {}, const QString& mascara = {});
std::optional<Currency> pedeValor(const QString& titulo, const QString& rotulo, Op op = {});
