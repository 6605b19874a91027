#pragma once

#include "pos/core/venda_aberta.h"

// A sale that another program has written for the counter. Its format is in docs/settings.md.
namespace pos {

struct ArquivoDeVenda {
    struct Cliente {
        int linha = 0;
        QString documento = {}, nome = {}, endereco = {}, numero = {}, bairro = {}, cidade = {}, estado = {};
    };
    struct Item {
        int linha = 0;
        QString barras, descricao, unidade;
        Currency quantidade, preco, desconto;
    };

    QString auxiliar;
    Currency desconto;
    bool emDinheiro = false;
    Cliente cliente;
    std::vector<Item> itens;
    std::vector<TFormasC> formas;
    std::vector<TParcelas> parcelas;

    Currency totalLiquido(bool bTruncar) const;
};

ArquivoDeVenda leArquivoDeVenda(const QByteArray& conteudo, bool bTruncar);  // a failure names the line

// Runs `trabalho`, whose failure is then that line's.
void naLinha(int linha, const std::function<void()>& trabalho);

}  // namespace pos
