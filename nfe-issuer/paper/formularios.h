#pragma once

#include <vector>

// Where things stand on one pre-printed form, by line and column. Column 0 is "not on this form".
struct Formulario {
    struct Fila {
        int linha;
        std::vector<int> colunas;
    };
    struct Item {
        int codigo, nome, letrasDoNome, cfop, classificacao, cst, unidade, quantidade, unitario, total, icms, ipi;
        const char* mascaraDaQuantidade = "#,##0.00";
    };

    int itensPorPagina, linhaDoTopo, colunaDaSaida, colunaDaEntrada, colunaDosCfops;
    Fila nome, endereco, cidade;
    int primeiroItem;
    Item item;
    int rotuloDoDesconto, valorDoDesconto;
    Fila impostos;
    int linhaDasDespesas;
    Fila transportadora, enderecoDaTransportadora, volumes;
    int informacoes, linhaDoPe, colunaDoPe;
    int numeroComPagina = 122;
    bool ocultaIcmsDoSimples = false, comCodigoEVencimentos = false;
};

// Layouts 1 to 4.
inline const Formulario formularios[] = {{.itensPorPagina = 27,
                                             .linhaDoTopo = 4,
                                             .colunaDaSaida = 90,
                                             .colunaDaEntrada = 110,
                                             .colunaDosCfops = 48,
                                             .nome = {14, {1, 88, 125}},
                                             .endereco = {17, {1, 66, 102, 125}},
                                             .cidade = {20, {1, 52, 83, 88, 125}},
                                             .primeiroItem = 24,
                                             .item = {1, 9, 56, 67, 0, 72, 77, 84, 101, 121, 132, 0},
                                             .rotuloDoDesconto = 9,
                                             .valorDoDesconto = 121,
                                             .impostos = {54, {11, 38, 68, 95, 114}},
                                             .linhaDasDespesas = 57,
                                             .transportadora = {61, {1, 79, 84, 105, 111}},
                                             .enderecoDaTransportadora = {64, {1, 69, 105, 111}},
                                             .volumes = {67, {1, 18, 45, 68, 95, 117}},
                                             .informacoes = 71,
                                             .linhaDoPe = 83,
                                             .colunaDoPe = 119},
    {.itensPorPagina = 23,
        .linhaDoTopo = 3,
        .colunaDaSaida = 85,
        .colunaDaEntrada = 104,
        .colunaDosCfops = 42,
        .nome = {14, {1, 86, 123}},
        .endereco = {16, {1, 64, 99, 123}},
        .cidade = {19, {1, 55, 79, 87, 123}},
        .primeiroItem = 28,
        .item = {2, 16, 45, 63, 71, 76, 81, 88, 96, 121, 133, 136, "##0.00"},
        .rotuloDoDesconto = 15,
        .valorDoDesconto = 118,
        .impostos = {54, {11, 38, 68, 95, 114}},
        .linhaDasDespesas = 57,
        .transportadora = {61, {1, 76, 82, 100, 107}},
        .enderecoDaTransportadora = {64, {1, 63, 100, 107}},
        .volumes = {66, {1, 24, 46, 68, 91, 113}},
        .informacoes = 72,
        .linhaDoPe = 84,
        .colunaDoPe = 120,
        .ocultaIcmsDoSimples = true},
    {.itensPorPagina = 21,
        .linhaDoTopo = 3,
        .colunaDaSaida = 88,
        .colunaDaEntrada = 108,
        .colunaDosCfops = 48,
        .nome = {14, {1, 88, 125}},
        .endereco = {17, {1, 64, 98, 125}},
        .cidade = {20, {1, 52, 81, 88, 125}},
        .primeiroItem = 29,
        .item = {1, 9, 54, 0, 0, 74, 80, 85, 99, 114, 124, 0},
        .rotuloDoDesconto = 9,
        .valorDoDesconto = 114,
        .impostos = {53, {11, 41, 68, 95, 114}},
        .linhaDasDespesas = 56,
        .transportadora = {60, {1, 72, 80, 101, 111}},
        .enderecoDaTransportadora = {63, {1, 64, 100, 110}},
        .volumes = {66, {1, 18, 72, 89, 100, 120}},
        .informacoes = 71,
        .linhaDoPe = 83,
        .colunaDoPe = 119},
    {.itensPorPagina = 24,
        .linhaDoTopo = 3,
        .colunaDaSaida = 83,
        .colunaDaEntrada = 100,
        .colunaDosCfops = 42,
        .nome = {14, {1, 86, 122}},
        .endereco = {17, {1, 63, 98, 122}},
        .cidade = {20, {1, 52, 79, 88, 122}},
        .primeiroItem = 24,
        .item = {1, 12, 54, 0, 0, 84, 89, 93, 108, 123, 134, 0},
        .rotuloDoDesconto = 12,
        .valorDoDesconto = 121,
        .impostos = {52, {11, 41, 68, 95, 114}},
        .linhaDasDespesas = 55,
        .transportadora = {59, {1, 76, 82, 99, 110}},
        .enderecoDaTransportadora = {62, {1, 64, 99, 110}},
        .volumes = {65, {1, 18, 72, 89, 100, 120}},
        .informacoes = 68,
        .linhaDoPe = 83,
        .colunaDoPe = 119,
        .numeroComPagina = 121,
        .comCodigoEVencimentos = true}};
