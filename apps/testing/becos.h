#pragma once

#include "core/forms/testing/usuario.h"

// Dead ends of a program. A screen is asked for by its name, so no linker notices one that is missing.

// The names of screens in the sources that the program is made of, and that this test's table of screens lacks, but for those
// that are meant to be absent. The test must link the program's screens.
QStringList nomesSemTela(const QString& programa, const QStringList& ausentes = {});

// Chooses every item of the window's menus and toolbars, and gives up whatever it opens. Gives back those that opened
// nothing or had something to say, as "Menu > Item: messages".
QStringList itensQueNaoAbrem(Usuario& u, const QWidget& principal);
