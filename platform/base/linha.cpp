/*
 * Keeps one row as two parallel lists, names and values, joined by position: `indice` finds a name
 * in the first, and that index leads to its value in the second. The constructor and `junta` both
 * add through `poe`, so a repeated name replaces the earlier value and keeps its place.
 */
#include "erro.h"
#include "valor.h"

namespace {

bool mesmoNome(const QByteArray& maiusculo, QByteArrayView nome) {
    // std::equal is given no end for the second range, so unequal sizes must leave here.
    if (maiusculo.size() != nome.size()) return false;
    return std::equal(nome.begin(), nome.end(), maiusculo.constData(),
        [](char dado, char guardado) { return (dado >= 'a' && dado <= 'z' ? dado - 'a' + 'A' : dado) == guardado; });
}

}  // namespace

Linha::Linha(std::initializer_list<Par> pares) {
    nomes_.reserve(qsizetype(pares.size()));
    valores_.reserve(pares.size());
    for (const Par& par : pares) poe(par.nome, par.valor);
}

int Linha::indice(const Nome& nome) const {
    for (qsizetype i = 0; i < nomes_.size(); ++i)
        if (mesmoNome(nomes_[i], nome.bytes)) return int(i);
    return -1;
}

const Valor& Linha::operator[](const Nome& nome) const {
    if (const int i = indice(nome); i >= 0) return em(i);
    if (!vazia()) throw Erro(QString("Campo \"%1\" não encontrado.").arg(QLatin1String(nome.bytes)));
    static const Valor nulo;
    return nulo;
}

Valor Linha::ou(const Nome& nome, const Valor& padrao) const {
    const int i = indice(nome);
    return i < 0 ? padrao : em(i);
}

Linha& Linha::poe(const Nome& nome, Valor valor) {
    if (const int i = indice(nome); i >= 0) {
        valores_[size_t(i)] = std::move(valor);
    } else {
        // Stored in capitals because `mesmoNome` raises only the name it is asked for.
        nomes_.append(nome.bytes.toByteArray().toUpper());
        valores_.push_back(std::move(valor));
    }
    return *this;
}

Linha& Linha::junta(const Linha& outra) {
    for (int i = 0; i < outra.tamanho(); ++i) poe(outra.nomes_[i], outra.em(i));
    return *this;
}
