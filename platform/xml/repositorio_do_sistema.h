#pragma once

#include <openssl/evp.h>

#include <QByteArrayList>
#include <functional>

#include "openssl_posse.h"

// The certificates that the system keeps for its user, a token's among them. Each is known by its DER form, and its key only signs:
// PKCS #1 v1.5 over a digest, whose algorithm is named by its NID. A PIN is asked for by the system.
struct RepositorioDoSistema {
    std::function<QByteArrayList()> certificados;                      // those with an RSA key
    std::function<QByteArrayList(const QByteArray& der)> autoridades;  // from its issuer upwards
    std::function<QByteArray(const QByteArray& der, int algoritmo, QByteArrayView resumo)> assina;
};

// Windows has one; elsewhere it is empty, and a test may put its own.
extern RepositorioDoSistema repositorioDoSistema;

using ChaveOpenSsl = Posse<EVP_PKEY, EVP_PKEY_free>;

// The private key of that certificate for OpenSSL: the system makes its signatures.
ChaveOpenSsl chaveDoSistema(EVP_PKEY* publica, const QByteArray& der);

// How many milliseconds such a key last took in this thread: its user may have been typing a PIN. It is told once.
int demoraDaChave();

// A failure cannot pass through OpenSSL: whoever had it use such a key asks afterwards, in the same thread, and gets it here.
void relancaFalhaDaChave();
