#pragma once

#include <QStringList>
#include <QTemporaryDir>

// The text of a PDF as it is laid out, pages apart by form feeds; the "corrido" form has single blanks between all words.
QString textoDoPdf(const QString& arquivo);
QString textoCorridoDoPdf(const QString& arquivo);

// What a scanner reads on that page, sorted.
QStringList codigosDoPdf(const QString& arquivo, int pagina = 1, int pontosPorPolegada = 300);

// While it lives, print jobs and previews become files in a folder of its own.
class Impressos {
public:
    Impressos();
    ~Impressos();

    QStringList arquivos() const;  // full paths, in the order of printing
    QString ultimo() const;        // the text of the last PDF, with single blanks; empty when nothing was printed

private:
    QTemporaryDir pasta_;
    QByteArray anterior_;
};
