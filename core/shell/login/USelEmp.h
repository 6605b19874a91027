#pragma once

#include "core/forms/telas.h"

Tabela empresasDoUsuario();  // COD_EMP and RAZAO_EMP of those that the logged user may enter

// Gives back the chosen row, or nothing when the user leaves. Who must follow the choice says so with `aoMudarEmpresa`.
class TFrmSelEmp : public TForm {
public:
    TFrmSelEmp();

    Janela janela{this, "Selecionar Empresa", 5};
    TDBGrid DBGrid{this, {{"Empresa", "RAZAO_EMP"}}, {.linhas = 6, .busca = "RAZAO_EMP"}};
    TBotao BtnOk{this, "&Entrar", "", [this] { entra(); }, {.principal = true}};
    TSair BtnSair{this};

private:
    void abre(const Linha&) override;
    void acerta() override { BtnOk.libera(DBGrid.indice() >= 0); }
    void entra();
};
