#pragma once

#include "fiscal/nfe-component/pastas_nfe.h"

// An empty file for each invoice that is on its way, made before it leaves and removed when its outcome is stored.
class PendenciasNFe {
public:
    explicit PendenciasNFe(const TArquivosConf& arquivos);

    void abre(const QString& chave) const;
    void fecha(const QString& chave) const;
    QStringList chaves() const;

private:
    QString pasta_;
};
