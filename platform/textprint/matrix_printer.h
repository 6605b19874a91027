#pragma once

#include <optional>

#include "platform/devices/porta.h"

// Plain text and ESC/P commands straight to the port of a dot-matrix printer. Any failure closes the port and ends the print.
class TMatrixPrinter {
public:
    void BeginPrintProcess(const QString& porta);
    void EndPrintProcess();

    // Only downwards and to the right. The text starts after coluna + 1 blanks.
    void PutIntoPrinter(int linha, int coluna, const QString& texto);
    int PRow() const { return linha_; }
    int PCol() const { return coluna_; }

    void InitializePrinter() { envia("\033@"); }
    void Eject() { envia("\f"); }
    void Normal() { envia("\033P"); }
    void R12cpi() { envia("\033M"); }
    void BoldOn() { envia("\033E"); }
    void BoldOff() { envia("\033F"); }
    void CondensedOn() { envia("\017"); }
    void CondensedOff() { envia("\022"); }
    void ExpOn() { envia("\033W\001"); }
    void ExpOff() { envia(QByteArray("\033W").append('\0')); }
    void ItalicOn() { envia(QByteArray("\033") + "4"); }
    void ItalicOff() { envia(QByteArray("\033") + "5"); }
    void UnderlineOn() { envia("\033-1"); }
    void UnderlineOff() { envia("\033-0"); }
    void LineSpacingMode() { envia(QByteArray("\033") + "2"); }  // six lines an inch
    void SetLengthPageinLines(int linhas);

private:
    void envia(const QByteArray& bytes);
    [[noreturn]] void desiste(const QString& motivo);

    std::optional<Porta> porta_;
    int linha_ = 0;
    int coluna_ = 0;
};
