#pragma once

#include "cliente_firebird.h"

// How one value travels between the program and the engine.
struct Formato {
    unsigned tipo = SQL_SHORT;
    unsigned bytes = sizeof(qint16);
    int escala = 0;
    int subtipo = 0;
    unsigned conjunto = 0;  // of characters

    bool texto() const { return tipo == SQL_TEXT || tipo == SQL_VARYING; }
    bool escalado() const { return tipo == SQL_SHORT || tipo == SQL_LONG || tipo == SQL_INT64; }
    int caracteres() const;
    friend bool operator==(const Formato&, const Formato&) = default;
};

// What a blob is read and written in.
struct Contexto {
    Firebird::IAttachment* anexo;
    Firebird::ITransaction* transacao;
};

// The buffer of a statement's parameters or of one row of its result.
class MensagemSql {
public:
    MensagemSql() = default;
    explicit MensagemSql(Firebird::IMessageMetadata* metadados);  // takes over the reference
    explicit MensagemSql(const std::vector<Formato>& formatos);

    const std::vector<Formato>& formatos() const { return formatos_; }
    std::vector<Coluna> colunas() const;
    Firebird::IMessageMetadata* metadados() const { return formatos_.empty() ? nullptr : metadados_.get(); }
    void* dados() { return formatos_.empty() ? nullptr : dados_.data(); }

    std::vector<Valor> le(const Contexto& contexto) const;
    // Lays the message out anew where the values need it; the engine converts each to its destination.
    void escreve(const std::vector<Valor>& valores, const std::vector<Formato>& destinos, const Contexto& contexto);

private:
    struct Posicao {
        unsigned valor;
        unsigned nulo;
    };
    Referencia<Firebird::IMessageMetadata> metadados_;
    std::vector<Formato> formatos_;
    std::vector<Posicao> posicoes_;
    std::vector<char> dados_;
};

// The value as its destination takes it: texts fitted to the code page, typed numbers and dates read.
Valor ajustaAoDestino(const Valor& valor, const Formato& destino);
