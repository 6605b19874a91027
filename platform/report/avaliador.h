#pragma once

#include <unordered_map>

#include "expressao.h"
#include "impresso.h"

namespace bandas {

// A table being walked: its current row, and the rows that sums cover.
struct Cursor {
    const Relatorio::Fonte* fonte = nullptr;
    std::shared_ptr<const Tabela> tabela;
    int linha = 0, de = 0, ate = 0;
    bool corrente = false;  // sums run up to the current row
    int impressas = 0;

    const Linha& atual() const;
};

// Gives expressions their values at the place the report has reached.
class Avaliador {
public:
    explicit Avaliador(const Relatorio::Dados& dados) : dados_(dados) {}

    std::vector<Cursor> cursores;  // the innermost last
    int pagina = 0, paginas = 0;
    QHash<const Relatorio::Fonte*, int> impressas, antesDaPagina;  // rows of each table that is no detail of another

    Cursor abre(const QString& tabela) const;  // below the current row; no name is the first table

    Valor valor(const Expressao& expressao);
    bool verdade(const Expressao& expressao);
    QString texto(const Frase& frase);

    void esquece() { somas_.clear(); }  // before expressions that were evaluated are destroyed

private:
    struct Soma {
        Decimal valor;
        int linhas = 0;
    };
    struct SomaGuardada {
        Cursor trecho;
        Soma soma;
    };

    const Relatorio::Fonte* fonte(const QString& nome) const;
    Cursor abre(const Relatorio::Fonte& fonte) const;
    Valor campo(const Expressao& nome) const;
    Valor campoDaTabela(const Expressao& nome) const;
    std::optional<Valor> embutida(const QString& nome) const;
    Decimal numero(const Expressao& expressao);
    Valor operacao(const Expressao& expressao);
    bool compara(const Expressao& expressao);
    Valor funcao(const Expressao& expressao);

    const Relatorio::Fonte* outraTabelaDe(const Expressao& expressao) const;
    Decimal agregado(const Expressao& expressao);
    void acumula(const Expressao& expressao, Cursor trecho, Soma& soma);

    const Relatorio::Dados& dados_;
    QDateTime agora_ = QDateTime::currentDateTime();
    std::unordered_map<const Expressao*, SomaGuardada> somas_;
};

}  // namespace bandas
