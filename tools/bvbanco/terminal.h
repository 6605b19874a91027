#pragma once

#include <QString>
#include <cstdio>

// To the standard output or that of errors: UTF-8, but for Windows' terminals, which have letters of their own.
void escreve(std::FILE* saida, const QString& texto);

// While it lives, what is typed at the terminal is not shown.
class TerminalSemEco {
public:
    TerminalSemEco();
    ~TerminalSemEco();
    TerminalSemEco(const TerminalSemEco&) = delete;

    bool ativo() const { return ativo_; }  // false when the standard input is a file or a pipe
    QString leLinha() const;               // from whichever it is

private:
    bool ativo_;
};
