#pragma once

#include "platform/files/linha_fixa.h"

// The records of the Sintegra file. A record is its type and its fields by name; a field that is not given is blank or zero.
namespace sintegra {

enum TTipoReceita { trPropria = 1, trTerceiros, trRessarcimento };
enum TVersaoEan { eanIndefinido, ean8 = 8, ean12 = 12, ean13, ean14 };

struct Campo {
    CampoFixo fixo;
    QString (*prepara)(const QString& texto) = nullptr;
};

class Leiaute {
public:
    Leiaute(const QString& tipo, std::vector<Campo> campos);
    static const Leiaute& de(const QString& tipo);

    QByteArray escreve(Linha registro) const;                                    // with its CR LF
    QByteArray trecho(const QByteArray& linha, const QStringList& nomes) const;  // those fields as they were written

private:
    std::vector<CampoFixo> fixos() const;
    QByteArray alargada(const std::vector<Valor>& valores) const;

    QString tipo_;
    std::vector<Campo> campos_;
    LinhaFixa linha_;
};

Erro registroInvalido(const QByteArray& texto);
QString semPontuacao(const QString& texto);

}  // namespace sintegra
