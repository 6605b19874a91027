#pragma once

#include <QStringList>

// Contacts as vCard 3.0, in UTF-8 with CR LF.
class VCard {
public:
    // The property comes from the code, with its parameters: "TEL;TYPE=CELL". The value may be any text.
    void poe(const char* propriedade, const QString& valor) { poePartes(propriedade, {valor}); }
    void poePartes(const char* propriedade, const QStringList& partes);  // N has five, ADR seven

    QByteArray bytes() const;  // one contact, from BEGIN to END; a file is several of them in a row

private:
    QByteArray linhas_;
};
