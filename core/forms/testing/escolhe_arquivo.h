#pragma once

#include <QFileDialog>
#include <QLineEdit>

#include "usuario.h"

// In the file dialog that is in front: names that file, over whatever is there.
inline void escolheArquivo(Usuario& u, const QString& arquivo) {
    auto& dialogo = dynamic_cast<QFileDialog&>(*u.janela());
    dialogo.setOption(QFileDialog::DontConfirmOverwrite);
    dialogo.findChild<QLineEdit*>("fileNameEdit")->setText(arquivo);
    static_cast<QDialog&>(dialogo).accept();
}
