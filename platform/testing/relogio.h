#pragma once

#include <QDate>

// One clock for the test, its stand-ins and whatever it starts, the server too: all run under libfaketime, and read one file.
namespace relogio {

bool falso();
int recomecaComRelogioFalso(int argc, char** argv);  // runs this program again; its exit code

void amanhece(QDate dia);  // eight o'clock; the other processes follow within a second or two

QString desvio();  // names a moved clock, also one that whoever runs the tests has moved; empty where the time is the machine's

}  // namespace relogio
