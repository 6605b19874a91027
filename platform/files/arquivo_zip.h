#pragma once

#include <QStringList>
#include <vector>

// Zip archives of any size, in constant memory. Paths are taken as `caminho` does; every failure names the archive.

struct EntradaZip {
    QString arquivo;
    QString nome = {};  // in the archive, "/" between folders; by default the file's own, without folder
};

struct OpcoesZip {
    bool substituiArquivo = true;  // false: an existing archive stays, and the call fails
    bool soDoDono = false;         // no other account of the machine may read it, where the folder knows modes
    bool numeraRepetidos = false;  // a name that comes again replaces the earlier entry, or becomes "nome (2).ext"
};

// The archive gets its name only when it is on the disk and every entry has been read back: the files may then be deleted.
void gravaZip(const QString& zip, const std::vector<EntradaZip>& entradas, const OpcoesZip& opcoes = {});

// These refuse an archive that is cut, or has an entry whose name leads out of a folder.
QStringList listaZip(const QString& zip);  // its files
void confereZip(const QString& zip);       // every entry against its CRC
// The entries that match the mask ("*.bck", blind to case), over existing files; gives their paths. A damaged entry leaves no file.
QStringList extraiZip(const QString& zip, const QString& pasta, const QString& mascara = "*");
