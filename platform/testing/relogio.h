#pragma once

#include <QDate>

// One clock for the test, its stand-ins and whatever it starts, the server too: all run under libfaketime, and read one file.
namespace relogio {

bool falso();
int recomecaComRelogioFalso(int argc, char** argv);  // runs this program again; its exit code

void amanhece(QDate dia);  // eight o'clock; the other processes follow within a second or two

}  // namespace relogio
