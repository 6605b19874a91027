#include "teste.h"

#include <QDir>
#include <QFileInfo>

QString pastaDoProjeto() { return BV_SOURCE; }

QString pastaDaCompilacao() { return BV_BUILD; }

QString programaCompilado(const QString& nome) { return pastaDaCompilacao() + "/bin/" + nome; }

QString pastaDosEsquemas() { return QFileInfo(BV_SCHEMAS).canonicalFilePath(); }

QString artefato(const QString& nome) {
    const QString arquivo = pastaDaCompilacao() + "/artifacts/" + nome;
    QDir().mkpath(QFileInfo(arquivo).path());
    return arquivo;
}
