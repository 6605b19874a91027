#pragma once

#include <QWidget>
#include <memory>

namespace pos {

// From the settings files to the main window, by way of the configurator where needed. Nothing when the program is to end.
// The command line may give user and password, in place of the login window.
std::unique_ptr<QWidget> abrePontoDeVenda(const QStringList& argumentos);

}  // namespace pos
