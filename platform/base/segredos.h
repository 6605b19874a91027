#pragma once

#include <QString>

// Passwords that are only compared. An older clear value is still accepted; an empty stored one matches nothing.
QString resumoDaSenha(const QString& senha);
bool senhaConfere(const QString& digitada, const QString& guardada);
bool ehResumo(const QString& guardada);

// Secrets that must be handed on, under the key of the installation. An older clear value is revealed as it is; empty stays empty.
QString protege(const QString& segredo);
QString revela(const QString& guardado);
bool ehProtegido(const QString& guardado);
