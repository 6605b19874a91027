#pragma once

#include <QFile>

// Points the client library to settings that let several programs share a database file, and to a lock folder for all of them.
// On Linux FIREBIRD and FIREBIRD_LOCK are kept where the installation has set them.
void preparaMotorEmbutido();

QString pastaDoFirebird();  // the installed one
bool enderecoEmbutido(const QString& endereco);

// Finishes a file that the embedded engine has made and closed: it bears the given name, and a server can open it too.
void terminaArquivoNovo(const QString& arquivo);

// Engines agree on a file through their lock folder, and two with different folders (two users of the machine) would ruin it.
// While this lives, the file is refused to every program with another lock folder. In Windows there is one folder alone.
class ReservaDoArquivo {
public:
    explicit ReservaDoArquivo(const QString& endereco);

private:
    QFile arquivo_;
};
