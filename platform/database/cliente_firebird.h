#pragma once

#include <firebird/Interface.h>

#include "banco.h"

// The client library's entry; its first use prepares the embedded engine's folder.
Firebird::IMaster* clienteFirebird();

// Where a call leaves its outcome. A failed call throws FbException.
class Situacao : public Firebird::ThrowStatusWrapper {
public:
    Situacao() : ThrowStatusWrapper(clienteFirebird()->getStatus()) {}
    Situacao(const Situacao&) = delete;
    ~Situacao() { dispose(); }
};

struct SoltaReferencia {
    void operator()(Firebird::IReferenceCounted* objeto) const { objeto->release(); }
};
template <class T>
using Referencia = std::unique_ptr<T, SoltaReferencia>;

// Commit, close and detach give up a reference when they succeed, and only then. This keeps the caller's reference either way.
template <class T>
void finaliza(T* objeto, void (T::*operacao)(Situacao*)) {
    Situacao situacao;
    objeto->addRef();
    Referencia<T> extra(objeto);
    (objeto->*operacao)(&situacao);
    static_cast<void>(extra.release());
}

// For cleaning up: what cannot be ended any more has been ended by the engine, together with the connection.
template <class T>
bool finalizaSePuder(T* objeto, void (T::*operacao)(Situacao*)) noexcept {
    try {
        finaliza(objeto, operacao);
        return true;
    } catch (const Firebird::FbException&) {
        return false;
    }
}

// The client library takes over SIGINT and SIGTERM at its first connection, and then shuts the database down but leaves the program
// running. This gives them back: a program that is told to end ends, and what it had committed is on the disk.
void devolveOsSinais();
