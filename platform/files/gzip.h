#pragma once

#include <QByteArray>

QByteArray comprimeGzip(QByteArrayView dados);
// Fails on damaged or cut data, and on data that would grow beyond the limit: it may come from anybody.
QByteArray descomprimeGzip(QByteArrayView comprimido, qsizetype limite = 256 << 20);
