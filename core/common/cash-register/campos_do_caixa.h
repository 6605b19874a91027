#pragma once

#include "core/forms/campos.h"

// The fields of a CAIXA row, in groups, for every window that edits a register. They state their lengths: the terminal's
// configurator shows them before there is a database to ask.

struct CupomDoCaixa {
    explicit CupomDoCaixa(Lugar* lugar) : em(lugar) {}
    Lugar* const em;

    TAlignEdit EdtTamDesc{em, "Tam.da Descrição", "TAMANHO_DESC_CUPOM", {.inicial = 40, .tamanho = 3, .colunas = 2, .grupo = "Cupom"}};
    TComboBox RDGDecimaisQuant{
        em, "Casas Decimais Quantidade", "CASAS_DECIMAIS", {{"2 Casas", 2}, {"3 Casas", 3}}, {.inicial = 3, .colunas = 2}};
    TComboBox RDGDecimaisUnitario{
        em, "Casas Decimais Valor Unitário", "CASAS_DECIMAIS_UNITARIO", {{"2 Casas", 2}, {"3 Casas", 3}}, {.inicial = 2, .colunas = 2}};
    TCheckBox CheckTrunca{em, "Truncar", "TRUNCAR_CAI", {.novaLinha = true}};
    TCheckBox CheckCortaPapel{em, "Corta Papel", "CORTA_PAPEL"};
    TCheckBox CheckComprovante{em, "Imprimir Comprovante Não Fiscal (Promissória)", "IMPRIMIR_COMPROVANTE_ECF"};
    TEdit EdtLinha1{em, "Linha 1", "LINHA1", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6, .grupo = "Mensagem"}};
    TEdit EdtLinha2{em, "Linha 2", "LINHA2", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6}};
    TEdit EdtLinha3{em, "Linha 3", "LINHA3", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6}};
};

struct DispositivosDoCaixa {
    explicit DispositivosDoCaixa(Lugar* lugar);
    void acerta();  // no scale, no port

    TComboBox ComboBalanca, ComboPortaBal, ComboBaudBal, ComboGaveta;
};
