#include "pendencias_nfe.h"

#include <QDir>

#include "fiscal/nfe-model/access_key.h"
#include "platform/base/caminhos.h"

PendenciasNFe::PendenciasNFe(const TArquivosConf& arquivos)
    : pasta_(caminho((arquivos.PathNFe.trimmed().isEmpty() ? arquivos.GetPathSalvar() : arquivos.PathNFe.trimmed()) + "/Pendentes/")) {}

void PendenciasNFe::abre(const QString& chave) const { gravaArquivo(pasta_ + chave, {}); }

// A mark that stays behind costs one consultation too many, no more.
void PendenciasNFe::fecha(const QString& chave) const { QFile::remove(pasta_ + chave); }

QStringList PendenciasNFe::chaves() const {
    QStringList nomes = QDir(pasta_).entryList(QDir::Files, QDir::Name);
    nomes.removeIf([](const QString& nome) { return nome.size() != 44 || !ValidarChave(nome); });
    return nomes;
}
