#pragma once

#include <QString>

// What a line of the scenario asks of one request.
struct Cena {
    QString efeito;  // a word or a number; empty: behave as the authority would
    QString resto;

    int cStat() const { return efeito.toInt(); }
    bool erroHttp() const { return resto.isEmpty() && (cStat() == 403 || cStat() == 500 || cStat() == 502 || cStat() == 503); }
};

// The file "cenario.txt" of the stand-in's folder, read at every request. README.md lists its lines.
class Cenario {
public:
    explicit Cenario(const QString& pasta) : arquivo_(pasta + "/cenario.txt") {}

    void diz(const QString& linha) const;
    Cena toma(const QString& operacao) const;

private:
    QStringList linhas() const;
    void grava(const QStringList& linhas) const;

    QString arquivo_;
};
