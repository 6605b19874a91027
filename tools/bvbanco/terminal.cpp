/*
 * Console input and output for the tool, with one implementation for Windows and one for POSIX
 * terminals. TerminalSemEco turns the echo off when built and back on when destroyed, and whether
 * that worked also tells leLinha if it reads from a terminal or a pipe.
 */
#include "terminal.h"

#include <csignal>
#include <iostream>

#ifdef _WIN32

#include <windows.h>

namespace {

// Fails when the standard input is no console, which is how ativo_ becomes false. Only the echo
// bit changes; the other modes are kept.
bool ecoa(bool sim) {
    const HANDLE entrada = GetStdHandle(STD_INPUT_HANDLE);
    DWORD modo = 0;
    return GetConsoleMode(entrada, &modo) && SetConsoleMode(entrada, sim ? modo | ENABLE_ECHO_INPUT : modo & ~ENABLE_ECHO_INPUT);
}

QString leLinhaDe(bool terminal) {
    std::string bytes;
    std::wstring letras(1024, L' ');
    DWORD lidas = 0;
    if (terminal) {  // read as bytes, an accent would come in its code page, or not at all
        ReadConsoleW(GetStdHandle(STD_INPUT_HANDLE), letras.data(), DWORD(letras.size()), &lidas, nullptr);
        // Enter arrives as "\r\n": the "\n" goes here, the "\r" in leLinha.
        return QString::fromWCharArray(letras.data(), int(lidas)).remove(u'\n');
    }
    std::getline(std::cin, bytes);
    // A lone byte 0x87 is not valid UTF-8, so it is converted from the OEM code page, where 850
    // makes it "ç".
    if (QByteArrayView(bytes).isValidUtf8()) return QString::fromStdString(bytes);
    letras.resize(bytes.size());  // the terminal's own commands pipe in that code page too
    MultiByteToWideChar(CP_OEMCP, 0, bytes.data(), int(bytes.size()), letras.data(), int(letras.size()));
    return QString::fromStdWString(letras);
}

}  // namespace

void escreve(std::FILE* saida, const QString& texto) {
    const HANDLE terminal = GetStdHandle(saida == stdout ? STD_OUTPUT_HANDLE : STD_ERROR_HANDLE);
    DWORD escritas = 0;
    // Succeeds for a console only; redirected output takes the other branch, as UTF-8.
    if (GetConsoleMode(terminal, &escritas))
        WriteConsoleW(terminal, texto.utf16(), DWORD(texto.size()), &escritas, nullptr);
    else
        std::fputs(qUtf8Printable(texto), saida);
}

#else

#include <termios.h>
#include <unistd.h>

namespace {

bool ecoa(bool sim) {
    termios modo{};
    if (tcgetattr(STDIN_FILENO, &modo) != 0) return false;
    modo.c_lflag = sim ? modo.c_lflag | ECHO : modo.c_lflag & ~ECHO;
    return tcsetattr(STDIN_FILENO, TCSANOW, &modo) == 0;
}

QString leLinhaDe(bool) {
    std::string linha;
    std::getline(std::cin, linha);
    return QString::fromStdString(linha);
}

}  // namespace

void escreve(std::FILE* saida, const QString& texto) { std::fputs(qUtf8Printable(texto), saida); }

#endif

namespace {

// Ctrl+C runs no destructor, and must not leave the terminal blind.
void interrompe(int sinal) {
    ecoa(true);
    // With the default action back, raising the signal again ends the process as an ordinary
    // Ctrl+C would.
    std::signal(sinal, SIG_DFL);
    std::raise(sinal);
}

}  // namespace

TerminalSemEco::TerminalSemEco() : ativo_(ecoa(false)) {
    if (ativo_) std::signal(SIGINT, interrompe);
}

TerminalSemEco::~TerminalSemEco() {
    if (!ativo_) return;
    std::signal(SIGINT, SIG_DFL);
    ecoa(true);
}

QString TerminalSemEco::leLinha() const { return leLinhaDe(ativo_).remove(u'\r'); }
