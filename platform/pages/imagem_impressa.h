#pragma once

#include <QImage>

#include "platform/base/valor.h"

namespace papel {

// From a file's name, or from the picture's own bytes, also in a text or as Base64. Null when it is none of these.
QImage leFigura(const Valor& origem);

}  // namespace papel
