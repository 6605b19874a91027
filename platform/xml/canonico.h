#pragma once

#include "xml.h"

// The element in Canonical XML 1.0, without comments: the bytes that a signature is about.
QByteArray canonico(ElementoXml elemento);
