#pragma once

#include <QStringList>

#include "platform/xml/xml.h"

// What the authority refuses in every case, one line each, led by its number where it has one. Sums that it accepts within a
// tolerance are left to it. Judged is the text that would be sent, not the model.
QStringList falhasDeRegras(ElementoXml infNFe);
