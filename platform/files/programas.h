#pragma once

#include <QStringList>
#include <optional>

struct OpcoesDoPrograma {
    QString pasta = {};                          // the program's own folder when empty
    std::optional<QString> linhaDeEntrada = {};  // on its standard input, then closed: for what no list of processes may show
};

// Starts a program without waiting for it; it outlives ours. A bare name is looked for in the program's folder, beside our executable
// and then on the system's path; ".exe" counts only where programs have it.
void iniciaPrograma(const QString& programa, const QStringList& argumentos = {}, const OpcoesDoPrograma& opcoes = {});

// A file or folder, with the program that the user has for it.
void abreParaOUsuario(const QString& arquivoOuPasta);

// False when a program of this name already runs on this station. Holds until the program ends, however it ends.
bool garanteInstanciaUnica(const QString& nome);

// Ends the event loop; once this program has closed everything it starts anew, with the same arguments.
void reiniciaPrograma();
