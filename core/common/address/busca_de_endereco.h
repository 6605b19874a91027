#pragma once

#include "campos_de_pessoa.h"

// The fields of a screen that take part. Those it lacks are left out.
struct CamposDoEndereco {
    TDocumento* documento = nullptr;
    Campo *nome = nullptr, *fantasia = nullptr;
    Campo *rua = nullptr, *numero = nullptr, *bairro = nullptr;  // without a field for the number, it follows the street
    TEdit* cidade = nullptr;
    Campo* uf = nullptr;
    TMaskEdit* cep = nullptr;
    Campo* ibge = nullptr;
    bool ibgeFica = false;  // also where the city is in no list
};

// Lets a screen's address be filled. Declared after its fields, it gives three of them a magnifier and F2: the document asks the
// company register, the postal code the postal-code service, the city opens the list of municipalities. The IBGE code follows a city or
// state that is typed.
//
//     BuscaDeEndereco busca{{.documento = &EdtCNPJ, .nome = &EdtNome, .rua = &EdtEnd, .cidade = &EdtCid, .uf = &ComboEst}};
class BuscaDeEndereco {
public:
    explicit BuscaDeEndereco(CamposDoEndereco campos);
    BuscaDeEndereco(const BuscaDeEndereco&) = delete;

    void peloDocumento();
    void peloCep();
    void peloMunicipio();

private:
    void poeCodigo(const Valor& ibge);
    void poeMunicipio(const QString& cidade, const QString& uf, const Valor& ibge);
    CamposDoEndereco campos_;
};
