#pragma once

#include <functional>

#include "valor.h"

struct Coluna {
    QByteArray nome;
    Valor::Tipo tipo = Valor::Texto;
    int tamanho = 0;  // characters of a text; 0 is unlimited
    int casas = 0;
    bool aceitaNulo = true;
};

// Rows in memory: the result of every query and every list that a screen fills itself. It outlives its transaction.
class Tabela {
public:
    Tabela() = default;
    explicit Tabela(std::vector<Coluna> colunas);
    Tabela(std::initializer_list<Linha> linhas);

    const std::vector<Coluna>& colunas() const { return colunas_; }
    const Coluna* coluna(const Nome& nome) const;  // null when absent

    bool vazia() const { return linhas_.empty(); }
    int tamanho() const { return int(linhas_.size()); }
    const Linha& operator[](int i) const { return linhas_.at(size_t(i)); }
    auto begin() const { return linhas_.begin(); }
    auto end() const { return linhas_.end(); }

    // Names the table does not know yet become columns; columns not named are NULL; texts are cut to a declared length.
    void acrescenta(const Linha& linha);
    void acrescentaValores(std::vector<Valor> naOrdemDasColunas);
    void altera(int i, const Linha& valores);
    void remove(int i);
    void limpa() { linhas_.clear(); }

    void calcula(const Nome& nome, const std::function<Valor(const Linha&)>& formula);  // fills that column in every row
    void ordena(const QByteArrayList& colunas);                                         // stable; "-NOME" is descending
    Tabela filtra(const std::function<bool(const Linha&)>& fica) const;
    int procura(const Linha& valores) const;                                         // first row with all of them, else -1
    int procuraInicio(const Nome& coluna, const QString& inicio, int de = 0) const;  // blind to case and accents
    Decimal soma(const Nome& coluna) const;

private:
    size_t posicao(const Nome& nome) const;
    size_t garanteColuna(const Nome& nome, const Valor& exemplo);

    std::vector<Coluna> colunas_;
    QByteArrayList nomes_;
    std::vector<Linha> linhas_;
};
