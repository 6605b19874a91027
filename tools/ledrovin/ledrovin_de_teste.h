#pragma once

#include <QFileInfo>

#include "platform/base/caminhos.h"

// Installs the stand-in of the accounting library in the program's folder.
struct LedrovinDeTeste {
    LedrovinDeTeste() { gravaArquivo("Ledrovin." + QFileInfo(LEDROVIN_LOCAL).suffix(), leArquivo(LEDROVIN_LOCAL)); }

    void responde(const QString& texto) { gravaArquivo("ledrovin-resposta.txt", texto.toUtf8()); }  // instead of the id 4711
    QStringList chamadas() const {
        const QString diario = "ledrovin-chamadas.txt";
        return existeArquivo(diario) ? QString::fromUtf8(leArquivo(diario)).split('\n', Qt::SkipEmptyParts) : QStringList();
    }
};
