#pragma once

#include <QSaveFile>
#include <functional>

// Windows neither opens, replaces nor removes a file that another program has taken, and a virus scanner takes each new one for a moment.
// There `tenta` has a second to succeed; elsewhere it runs once.
bool insiste(const std::function<bool()>& tenta);

// Puts a finished file in the place of another, or removes it when that fails. Both are paths of this machine, on one disk.
void substituiArquivo(const QString& arquivo, const QString& novo);

// Takes its place when it is whole, as QSaveFile does, and waits until the former one lets go of it.
class ArquivoNovo : public QSaveFile {
public:
    explicit ArquivoNovo(const QString& destino);
    QString fileName() const override { return destino_; }
    bool open(OpenMode modo) override;
    bool commit();

private:
    const QString destino_;
};
