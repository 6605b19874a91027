#pragma once

struct RuaDeExemplo {
    const char *cep, *logradouro, *bairro, *cidade, *uf, *ibge;
};

inline constexpr RuaDeExemplo ruasDeExemplo[] = {
    {"29010002", "Avenida Jerônimo Monteiro", "Centro", "Vitória", "ES", "3205309"},
    {"29146200", "Avenida Expedito Garcia", "Campo Grande", "Cariacica", "ES", "3201308"},
    {"81560000", "Avenida das Torres", "Uberaba", "Curitiba", "PR", "4106902"},
    {"13201015", "Rua do Rosário", "Centro", "Jundiaí", "SP", "3525904"},
    {"70040010", "Setor Bancário Norte, Quadra 1", "Asa Norte", "Brasília", "DF", "5300108"},
    {"13910000", "", "", "Jaguariúna", "SP", "3524709"},
};

struct EmpresaDeExemplo {
    const char *cnpj, *razao, *fantasia, *numero;
    const RuaDeExemplo& rua;
};

// The last one is in no table of the demonstration shop, so that it can be registered there.
inline constexpr EmpresaDeExemplo empresasDeExemplo[] = {
    {"11222333000181", "LOJA DEMONSTRACAO LTDA", "LOJA DEMONSTRACAO", "1200", ruasDeExemplo[0]},
    {"31222333000199", "DISTRIBUIDORA CAPIXABA DE ALIMENTOS LTDA", "", "4500", ruasDeExemplo[1]},
    {"42333444000199", "BEBIDAS IGUACU LTDA", "", "3100", ruasDeExemplo[2]},
    {"12345678000195", "MOINHO  SERRA & VALE INDUSTRIA, COMERCIO E IMPORTACAO DE FARINHAS LTDA", "MOINHO SERRA", "88", ruasDeExemplo[3]},
};
