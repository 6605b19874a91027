#pragma once

#include <QString>

QString pastaDoPrograma();  // PASTA_PROGRAMA, else the executable's folder

// Any stored or built-in path ("Report\vale.fr3", "c:\BVNFCe\XML", "\\servidor\pasta") as a path of this machine.
QString caminho(const QString& texto);
QString caminhoParaGravar(const QString& arquivo);  // the same, with the folder of the file made
// Fails when the name, which came from an archive or a peer, leads out of the folder.
QString caminhoDentroDe(const QString& pasta, const QString& nome);

// These take paths as `caminho` does. Writing makes missing folders, and leaves either the whole file or the former one.
bool existeArquivo(const QString& arquivo);
QByteArray leArquivo(const QString& arquivo);
void gravaArquivo(const QString& arquivo, QByteArrayView conteudo);
