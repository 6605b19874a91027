#pragma once

#include "core/forms/telas.h"

// What the lists of an account's lines have in common.
namespace pos {

inline constexpr char mascaraDeQuantidade[] = ",#0.000", mascaraDeDinheiro[] = ",#0.00";

inline bool itemCancelado(const Linha& item) { return item["CANCELADO"].sim(); }
inline QColor corDoItem(const Linha& item) { return itemCancelado(item) ? vermelho : QColor(); }

inline ColunaDaGrade colunaDeStatusDoItem() {
    return {.titulo = "STATUS", .largura = 12, .texto = [](const Linha& item) { return QString(itemCancelado(item) ? "CANCELADO" : ""); }};
}

// ORDEM to TOTAL, over `Conta::itens`.
inline std::vector<ColunaDaGrade> colunasDosItens() {
    const auto produto = [](const Linha& item) { return item["PRODUTO"].texto().toUpper(); };
    return {{"ITEM", "ORDEM"}, {"COD.", "COD_PRO"}, {.titulo = "PRODUTO", .texto = produto}, {"QUANT.", "QUANT", 0, mascaraDeQuantidade},
        {"UNITÁRIO", "VALOR", 0, mascaraDeDinheiro}, {"TOTAL", "TOTAL", 0, mascaraDeDinheiro}};
}

// For the pictures of the windows that need an account.
inline Linha contaDeExemplo() { return leLinha("SELECT CODIGO, ORDEM FROM ITENS_CONTA_CLIENTE WHERE COD_EMP = :CODEMP ORDER BY 1, 2"); }

}  // namespace pos
