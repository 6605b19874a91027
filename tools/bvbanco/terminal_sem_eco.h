#pragma once

// While it lives, what is typed at the terminal is not shown.
class TerminalSemEco {
public:
    TerminalSemEco();
    ~TerminalSemEco();
    TerminalSemEco(const TerminalSemEco&) = delete;

    bool ativo() const { return ativo_; }  // false when the standard input is a file or a pipe

private:
    bool ativo_;
};
