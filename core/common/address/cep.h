#pragma once

#include <QStringList>

struct EnderecoDoCep {
    QString Rua, Bairro, Cidade, Estado, ibge;
};

// "street, district, city, state, IBGE code". What is no code, as in an answer that is a complaint, leaves `ibge` empty.
EnderecoDoCep ProcessaRetConsCep(const QString& Ret);

// The outside postal-code service. Its calls block: a window makes them inside `aguarda`.
struct CEPServicePort {
    QString endereco, espacoDeNomes, usuario, senha, autoridades;

    bool configurado() const { return !endereco.isEmpty(); }
    QString obterVersao() const;
    QString obterLogradouro(const QString& cep) const;
    QString obterLogradouroAuth(const QString& cep) const;
    QStringList obterCEP(const QString& logradouro, const QString& localidade, const QString& UF) const;
    QStringList obterCEPAuth(const QString& logradouro, const QString& localidade, const QString& UF) const;
};

// From section [CEP] of the workstation's settings: Endereco, EspacoDeNomes, Usuario, Senha, Autoridades (a PEM file).
// A password that was written there in the clear is replaced by its protected form.
CEPServicePort GetCEPServicePort();
