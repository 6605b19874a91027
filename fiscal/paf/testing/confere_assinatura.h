#pragma once

#include <QString>

// Whether the `openssl` program, given the public key, recovers the digest of the file from its last line.
bool assinaturaConfere(const QString& arquivo);
