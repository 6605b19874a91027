#pragma once

#include "core/forms/filtros.h"

// ":T" in the condition is the typed number, or the customer's code.
struct ModoDeBusca {
    enum Pede { Numero, Periodo, ClienteEPeriodo };
    QString nome;
    Pede pede;
    QString condicao = {}, rotulo = {}, falta = {};
};

// "Consultar por", with the fields that its choice needs.
class TBuscaPorModo : public TComboBox, public Restricao {
public:
    TBuscaPorModo(Lugar* lugar, std::vector<ModoDeBusca> modos, const QString& colunaDaData);

    TAlignEdit EdtNum;
    TCodigo EdtCodCli;
    TPeriodo Periodo;

    void comeca();  // in the chosen mode's field
    void acerta();
    void restringe(QStringList& onde, Linha& valores) override;

private:
    const ModoDeBusca& modo() const { return modos_[std::max(indice(), 0)]; }
    Campo& campo();

    std::vector<ModoDeBusca> modos_;
};
