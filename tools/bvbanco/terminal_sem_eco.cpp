/*
 * Turns the terminal's echo off for the lifetime of an object and restores it on destruction or on
 * Ctrl+C.
 */
#include "terminal_sem_eco.h"

#include <csignal>

#ifdef _WIN32
#include <windows.h>
#else
#include <termios.h>
#include <unistd.h>
#endif

namespace {

// False when the standard input is not a terminal; the constructor then installs no handler and
// the destructor changes nothing.
bool ecoa(bool sim) {
#ifdef _WIN32
    const HANDLE entrada = GetStdHandle(STD_INPUT_HANDLE);
    DWORD modo = 0;
    return GetConsoleMode(entrada, &modo) && SetConsoleMode(entrada, sim ? modo | ENABLE_ECHO_INPUT : modo & ~ENABLE_ECHO_INPUT);
#else
    termios modo{};
    if (tcgetattr(STDIN_FILENO, &modo) != 0) return false;
    modo.c_lflag = sim ? modo.c_lflag | ECHO : modo.c_lflag & ~ECHO;
    return tcsetattr(STDIN_FILENO, TCSANOW, &modo) == 0;
#endif
}

// Ctrl+C runs no destructor, and must not leave the terminal blind.
void interrompe(int sinal) {
    ecoa(true);
    // The default action must be back before raising, or this handler would be called again.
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
