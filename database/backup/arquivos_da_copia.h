#pragma once

#include <QDateTime>
#include <vector>

// The files of a backup folder bear their moment in their name: "BackupQuorlan_31122025_1830.dts".
QString nomeComMomento(const QString& prefixo, const QDateTime& momento, const QString& extensao);
QDateTime momentoDoNome(const QString& arquivo);  // none when the name holds no date and time

bool ehArquivoDeTrabalho(const QString& nome);  // a ".bck" or a zip that a backup made, and that the next one may delete

struct CopiaGuardada {
    QString arquivo;
    QDateTime momento;
};
std::vector<CopiaGuardada> copiasDaPasta(const QString& pasta);  // its dated ".dts", the newest first
