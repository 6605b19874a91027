#pragma once

#include <QString>

struct TResponsavelTecnico {
    bool Ativar = true;
    QString CNPJ, NomeContato, Email, Telefone;
};

// From [REPONSAVEL_TECNICO] of "PafEcf.ini", which gets the keys it lacks. The contact data have no built-in value: the
// installation fills them in.
TResponsavelTecnico CarregaDadosResponsavelTecnico();
