#pragma once

#include <QString>

// Copies a picture into "FOTOS\PRODUTOS" of the program's folder and gives the copy's path.
// Where another picture bears its name, the copy gets a number.
QString guardaFotoDoProduto(const QString& arquivo);
