#pragma once

#include <QString>
#include <stdexcept>

// A failure whose Portuguese text can be shown as it is.
struct Erro : std::runtime_error {
    explicit Erro(const QString& texto) : std::runtime_error(texto.toStdString()) {}
    QString texto() const { return QString::fromUtf8(what()); }
};
