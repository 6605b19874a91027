#pragma once

// Every coded field is an enumeration with one table of rows, found by its type. Four functions serve them all:
//   codigo(cst00) == "00"     descricao(fpCheque) == "Cheque"     doCodigo<TCSTIcms>(u"00")     exigeCodigo<TCSTIcms>(u"00")

#include <QString>

#include "platform/base/erro.h"

struct EFiscException : Erro {
    using Erro::Erro;
};

// Which of the readers knows a row.
enum LeituraDoCodigo : quint8 { sempreLido, soExato, soEscrito };

template <class E>
struct Codigo {
    E membro;
    const char* codigo;
    const char* descricao = "";
    LeituraDoCodigo leitura = sempreLido;
};

// The first row is what an unknown code reads as. Where a member or a code stands twice, the later row counts.
template <class E>
inline constexpr int codigos = 0;

template <class E>
inline constexpr const char* nomeDoTipo = "o código";

template <class E>
constexpr Codigo<E> linhaDoCodigo(E membro) {
    for (auto linha = std::rbegin(codigos<E>); linha != std::rend(codigos<E>); ++linha)
        if (linha->membro == membro) return *linha;
    return {membro, ""};
}

template <class E>
requires std::is_enum_v<E> QString codigo(E membro) { return QString::fromLatin1(linhaDoCodigo(membro).codigo); }

template <class E>
requires std::is_enum_v<E> QString descricao(E membro) { return QString::fromUtf8(linhaDoCodigo(membro).descricao); }

// Any letter case; never fails.
template <class E>
E doCodigo(QStringView texto, bool* achou = nullptr) {
    if (achou) *achou = true;
    for (auto linha = std::rbegin(codigos<E>); linha != std::rend(codigos<E>); ++linha) {
        const QLatin1StringView candidato(linha->codigo);
        if (linha->leitura == sempreLido && candidato.size() == texto.size() && texto.compare(candidato, Qt::CaseInsensitive) == 0)
            return linha->membro;
    }
    if (achou) *achou = false;
    return codigos<E>[0].membro;
}

// The exact code, or EFiscException.
template <class E>
E exigeCodigo(QStringView texto) {
    for (auto linha = std::rbegin(codigos<E>); linha != std::rend(codigos<E>); ++linha)
        if (linha->leitura != soEscrito && texto == QLatin1StringView(linha->codigo)) return linha->membro;
    throw EFiscException(QString("Valor string inválido para %1: %2").arg(QString::fromUtf8(nomeDoTipo<E>), texto));
}
