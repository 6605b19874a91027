#pragma once

#include <QByteArrayList>
#include <QStringList>

// A statement taken apart at its ":NOME" parameters. The colons of procedures, triggers and the body of a block are their own.
struct TextoSql {
    explicit TextoSql(const QString& sql);

    // With "?" for each parameter, cast where a type is given at its place.
    QString paraOMotor(const QStringList& tipos = {}) const;
    bool ehFator(qsizetype parametro) const;  // it stands beside "*" or "/"

    QString verbo;              // the first word, in capitals
    QByteArrayList parametros;  // in their order, with repetitions
    QStringList trechos;        // the text around them
};

// The statements of a script, without terminators, leading comments and the SET commands that only concern its reader.
QStringList comandosDoScript(const QString& script);
