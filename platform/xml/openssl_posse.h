#pragma once

#include <openssl/bio.h>

#include <QByteArray>
#include <memory>

// Ownership of an object of a C library: Posse<X509, X509_free>.
template <auto libera>
struct Liberador {
    template <class T>
    void operator()(T* objeto) const {
        libera(objeto);
    }
};
template <class T, auto libera>
using Posse = std::unique_ptr<T, Liberador<libera>>;

// What `escreve` writes to the stream that it is given.
template <class F>
QByteArray escritoPor(F escreve) {
    const Posse<BIO, BIO_free> memoria(BIO_new(BIO_s_mem()));
    escreve(memoria.get());
    char* bytes = nullptr;
    const long tamanho = BIO_get_mem_data(memoria.get(), &bytes);
    return {bytes, tamanho};
}

// Older certificate files use ciphers that OpenSSL keeps in its legacy provider.
void carregaCifrasAntigas();
