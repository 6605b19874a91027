#pragma once

#include <QString>

// Until the program ends, its terminal takes UTF-8: those of Windows have code pages of their own.
void poeTerminalEmUtf8();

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
