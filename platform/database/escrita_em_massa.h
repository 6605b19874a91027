#pragma once

#include "banco.h"

// One statement for many rows, dozens a call: over a network a call takes as long as the writing of dozens of rows.
// Its parameters are called as columns of the table, and typed after them; what is the same for all rows may stand in `comuns`.
// Without a statement it inserts the rows. All is written in the caller's transaction; MudancaEmMassa commits in between.
class EscritaEmMassa {
public:
    EscritaEmMassa(Transacao& transacao, const QString& tabela, const QString& comando = {}, const Linha& comuns = {});

    void poe(const Linha& linha);  // every row has the names of the first
    void termina();                // writes those that still wait for company

    static int porChamada(qsizetype colunas);  // so many rows go together

private:
    QString comandoPara(int quantas) const;

    Transacao& transacao_;
    QString tabela_, comando_;
    QByteArrayList nomes_;  // first the common ones
    std::vector<Valor> comuns_, valores_;
};
