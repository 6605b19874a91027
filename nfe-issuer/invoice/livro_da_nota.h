#pragma once

#include "platform/database/banco.h"

// Writes a stored note into the book of exits or of entries, in place of its former record, when its company keeps the books here.
// One that was made from a movement is always written; its exit lines then show ICMS only for a company of Lucro Real.
void GerarSintegra(Transacao& t, int codigoDaNota);

struct RegistroDaNota {
    QString tela;        // the book's window
    int codigo = 0;      // none
    bool emDia = false;  // it exists, and has the note's total
};
RegistroDaNota registroDaNota(const Linha& nota);
