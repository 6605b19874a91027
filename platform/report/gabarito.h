#pragma once

#include <QHash>
#include <QString>
#include <optional>
#include <vector>

namespace bandas {

// An element of a template as it was written, with its inclusions and styles resolved.
struct No {
    QString tipo;
    QHash<QString, QString> atributos;
    QString conteudo;
    std::vector<No> filhos;

    QString operator[](const char* atributo) const { return atributos.value(QLatin1String(atributo)); }
};

std::optional<No> procuraGabarito(const QString& nome);
No leGabarito(const QByteArray& xml, const QString& nome);

}  // namespace bandas

// Changes to the bands and objects of a template, by their `nome`; all of that name are changed.
// A name the template lacks is passed over: a shop's own template may have dropped the object.
class Ajustavel {
public:
    virtual ~Ajustavel() = default;

    void mostra(const QString& nome, bool visivel);             // a hidden group takes its footers and totals with it
    void texto(const QString& nome, const QString& literal);    // brackets mean nothing here
    void campo(const QString& nome, const QString& expressao);  // of a text, column or group; empty switches a group off
    void ajusta(const QString& nome, const QString& atributo, const QString& valor);  // any attribute, as the template writes it
    void ajusta(const QString& nome, const QString& atributo, double medida);

protected:
    virtual bandas::No& raiz() = 0;
};
