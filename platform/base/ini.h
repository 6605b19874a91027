#pragma once

#include <QStringList>
#include <optional>

inline constexpr char iniDaEstacao[] = "radiduzidav.ini";

// Plain Windows INI files, read anew at each call. A name without folder lies in the program's folder.
// `padrao` stands in for a missing key, not for an empty value.
QString LeIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& padrao = "");
void GravaIni(const QString& arquivo, const QString& secao, const QString& chave, const QString& valor);

// The same on a text in memory.
class TextoIni {
public:
    explicit TextoIni(const QString& texto = {});

    QString le(const QString& secao, const QString& chave, const QString& padrao = "") const;
    void grava(const QString& secao, const QString& chave, const QString& valor);
    QStringList secoes() const;
    QStringList chaves(const QString& secao) const;
    QString texto() const;

private:
    struct Trecho {
        qsizetype inicio, fim;
    };
    std::optional<Trecho> trecho(const QString& secao) const;
    qsizetype linhaDe(Trecho secao, const QString& chave) const;

    QStringList linhas_;
    QString quebra_;
};
