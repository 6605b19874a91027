#pragma once

#include <QString>

// The federal tax authority's public register of companies. Its calls block: a window makes them on a worker.
struct SiteDaReceita {
    QString endereco;  // of the form that asks for the text of a picture; empty where only a browser gets in
    QString pagina;    // for the user's own browser
    QString autoridades;

    struct Captcha {
        QByteArray png, sessao;
    };
    Captcha captcha() const;
    QString comprovante(const QString& cnpj, const QString& digitado, const QByteArray& sessao) const;  // the page, in HTML
};

// From section [Receita] of the workstation's settings: Endereco, Pagina, Autoridades (a PEM file).
SiteDaReceita siteDaReceita();
