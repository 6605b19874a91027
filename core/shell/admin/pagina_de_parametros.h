#pragma once

#include "core/forms/telas.h"

// A page of the configuration window, whose fields are columns of PARAMETROS.
struct PaginaDeParametros : Pagina {
    using Pagina::Pagina;
    virtual void acerta() {}

protected:
    static inline const Op meia{.colunas = 6};
    static Op exigido(const QString& mensagem) { return {.falta = mensagem, .colunas = 6, .naoCadastrado = mensagem}; }
    static TComboBox::Itens simOuNao() { return {{"Sim", "S"}, {"Não", "N"}}; }
};
