#pragma once

#include "core/session/blocos.h"

// The products that a list hands to a window that works on many: their codes, separated by commas, in the value "PRODUTOS".
class SelecaoDeProdutos {
public:
    SelecaoDeProdutos() = default;
    explicit SelecaoDeProdutos(const Linha& valores);
    static Linha entrega(const std::vector<Linha>& selecionados);

    const std::vector<int>& codigos() const { return codigos_; }
    QString resumo() const;  // how many they are, for the user
    void exigeAlgum() const;
    // Besides these columns, one may get what an expression says of the product: "COLUMN = ...".
    void altera(const Linha& colunas, const AndamentoDosBlocos& andamento = {}, const QString& calculada = {}) const;

private:
    std::vector<int> codigos_;
};

void alteraProduto(const Valor& produto, const Linha& colunas);
