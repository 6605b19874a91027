#pragma once

#include <QProcess>
#include <QStringList>
#include <QTemporaryDir>

// Tests use programs that only the machine has, such as the database server or a reader of PDF files. Also those that run in Wine do, which
// start them outside of it: there the machine sees our files under other names.
QString nomeNaMaquina(const QString& arquivo);

// A script for the shell, its arguments as "$1" and so on. What is to be killed must take the shell's place (exec).
class ProgramaDaMaquina {
public:
    explicit ProgramaDaMaquina(const QString& roteiro, const QStringList& argumentos = {});
    ~ProgramaDaMaquina() { derruba(); }

    bool terminou(int esperaEmMs = 0);
    int codigo() const;  // after its end
    void derruba();      // as a power cut would

    // What it has written until now.
    QByteArray saida() const { return le("saida"); }
    QByteArray queixas() const { return le("queixas"); }

private:
    QByteArray le(const QString& nome) const;

    QTemporaryDir pasta_;
    QProcess processo_;
};

// All that such a script writes. One that fails throws.
QByteArray saidaDaMaquina(const QString& roteiro, const QStringList& argumentos);
