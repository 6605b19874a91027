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
QString leSegredo(const QString& arquivo, const QString& secao, const QString& chave);  // typed into an INI file, where it is protected now

// Where the key lies: [Seguranca] ArquivoChave of the station's settings, else "instalacao.chave" in the program's folder.
// The first secret that is protected makes it. All stations of one database need the same file.
QString arquivoDaChave();
