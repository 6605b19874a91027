#pragma once

#include <QWidget>
#include <functional>
#include <memory>

#include "conexao_da_estacao.h"
#include "entrada_do_usuario.h"

// How all three programs start and end:
//
//     int main(int argc, char** argv) {
//         return executaPrograma(argc, argv, "Título", [](const QStringList& argumentos) -> std::unique_ptr<QWidget> {
//             preparaEstacao();
//             if (!pedeLogin()) return nullptr;
//             return std::make_unique<TFrmMenu>();
//         });
//     }
//
// The function gets the command line without the program's name and without "--picture FILE", and gives the main window, which is
// shown; the program runs until its last window closes or QCoreApplication::exit is called. No window ends it at once. An exception
// is shown and logged: from the function it ends the program with 1, from a handler the program goes on. At the end the workers are
// stopped, then the windows go, then the connection. Each start leaves a line with version and commit in the log.
//
// With "--picture FILE" the program runs off screen, saves the window that comes to rest in front, and ends. Messages on the way
// go to the standard error output, and questions are answered with no.
using Partida = std::function<std::unique_ptr<QWidget>(const QStringList& argumentos)>;
int executaPrograma(int argc, char** argv, const QString& titulo, const Partida& partida);

extern const char* commitDoPrograma;  // of the source that it was built from; empty where that had no history

bool tirandoFoto();
