#pragma once

// Fiscal documents handled as text, so that no byte of a signed one changes.

#include <QByteArray>
#include <QCryptographicHash>
#include <QString>

bool XmlEstaAssinado(const QByteArray& xml);

// The value of the first attribute of that name, from the given element on; empty when there is none.
QString EncontrarURI(const QByteArray& xml, const QByteArray& elemento = {}, const QByteArray& atributo = "Id");

// One document out of a larger text, with the declaration of that text.
QByteArray ObterDFeXML(const QByteArray& xml, const QByteArray& grupo, const QByteArray& espacoDeNomes);

// A signature without values, for the signer to fill. The two ids are whole attributes, with their leading blank.
QByteArray SignatureElement(const QString& URI, bool comX509, const QByteArray& idDaAssinatura = {},
    QCryptographicHash::Algorithm resumo = QCryptographicHash::Sha1, const QByteArray& idDoValor = {});

QString CalcularHashCSRT(const QString& CSRT, const QString& chave);
