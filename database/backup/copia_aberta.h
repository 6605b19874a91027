#pragma once

#include <QTemporaryDir>

#include "platform/database/copia_de_seguranca.h"

// A ".dts", unpacked into a private folder and proved. Every step takes long and belongs on a worker.
class CopiaAberta {
public:
    // Restores it into a scratch database beside the live one, which is not touched. Refuses, by name, an archive that is damaged,
    // is not ours or is newer than the program.
    CopiaAberta(const QString& dts, Conexao conexao);

    void substituiBanco(const AndamentoDaCopia& andamento) const;  // refused, with nothing harmed, while anybody is attached
    void preparaBanco() const;                                     // after it: the program's version, fresh statistics

    // The loose XML files, and those of the zips in the archive and beside it, each into the folder that is named for it, where what
    // lies there already stays; without one into `destino`. Gives a message for each that could not be copied.
    QStringList recuperaXmls(const QString& destino, const std::function<QString(const QString& nome)>& pastaDoArquivo) const;

private:
    QString copiaMaisNova() const;
    void prova() const;

    QString dts_, bck_;
    Conexao conexao_;
    QTemporaryDir pasta_;
};
