#pragma once

#include "core/forms/telas.h"
#include "tipos_de_campo.h"

// The fields of a CAIXA row, in groups, for every window that edits a register. They state their lengths: the terminal's
// configurator shows them before there is a database to ask. Code and name are each window's own.

// The terminal proposes what lets it sell at once, and alone knows its printer. The back office proposes next to nothing.
enum class EditorDoCaixa { Terminal, Retaguarda };

// What only the back office sets.
struct EmissaoDoCaixa {
    explicit EmissaoDoCaixa(Lugar* lugar) : em(lugar) {}
    Lugar* const em;

    TListaPorPosicao cbTipoEmissao{
        em, "Tipo de Emissão", "TP_EMISSAO", {"Ambos", "Somente NFCe", "Somente Orçamento"}, 0, {.colunas = 2, .grupo = "Emissão"}};
    TRadioGroup rgFicha{em, "Imprimir Ficha", "IMPRIME_FICHA", {{"Sim", "S"}, {"Não", "N"}}, {.inicial = "N", .colunas = 2}};
    TComboBox ComboPortaECF{em, "Porta do ECF", "PORTA_IMP", {{"COM1"}, {"COM2"}}, {.colunas = 2}};
    TEdit edtCaminhoMonitor{em, "Caminho Monitor", "CAMINHO_MONITOR", {.tamanho = 60, .vazioNulo = false, .colunas = 6}};
};

struct CupomDoCaixa {
    CupomDoCaixa(Lugar* lugar, EditorDoCaixa editor) : em(lugar), noTerminal(editor == EditorDoCaixa::Terminal) {}
    Lugar* const em;
    const bool noTerminal;

    TAlignEdit EdtTamDesc{em, "Tam.da Descrição", "TAMANHO_DESC_CUPOM",
        {.obrigatorio = !noTerminal, .inicial = noTerminal ? Valor(40) : Valor(), .tamanho = 3, .colunas = 2, .grupo = "Cupom"}};
    TComboBox RDGDecimaisQuant{
        em, "Casas Decimais Quantidade", "CASAS_DECIMAIS", {{"2 Casas", 2}, {"3 Casas", 3}}, {.inicial = 3, .colunas = 2}};
    TComboBox RDGDecimaisUnitario{
        em, "Casas Decimais Valor Unitário", "CASAS_DECIMAIS_UNITARIO", {{"2 Casas", 2}, {"3 Casas", 3}}, {.inicial = 2, .colunas = 2}};
    TCheckBox CheckTrunca{em, "Truncar", "TRUNCAR_CAI", {.novaLinha = true}};
    TCheckBox CheckCortaPapel{em, "Corta Papel", "CORTA_PAPEL"};
    TCheckBox CheckComprovante{em, "Imprimir Comprovante Não Fiscal (Promissória)", "IMPRIMIR_COMPROVANTE_ECF", {.colunas = 4}};
};

struct MensagemDoCaixa {
    explicit MensagemDoCaixa(Lugar* lugar) : em(lugar) {}
    Lugar* const em;

    TTextoAparado EdtLinha1{em, "Linha 1", "LINHA1", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6, .grupo = "Mensagem"}};
    TTextoAparado EdtLinha2{em, "Linha 2", "LINHA2", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6}};
    TTextoAparado EdtLinha3{em, "Linha 3", "LINHA3", {.tamanho = 48, .letras = Op::ComoDigitado, .colunas = 6}};
};

struct DispositivosDoCaixa {
    DispositivosDoCaixa(Lugar* lugar, EditorDoCaixa editor);
    void acerta();  // no scale, no port

    const bool noTerminal;
    TListaPorPosicao ComboBalanca;
    TComboBox ComboPortaBal, ComboBaudBal;
    TListaPorPosicao ComboGaveta;
};

struct TefDoCaixa {
    explicit TefDoCaixa(Lugar* lugar);
    void acerta();
    Lugar* const em;

    TCheckBox CheckTEF{em, "Habilita TEF", "TEF_CAI", {.colunas = 6, .grupo = "TEF"}};
    TTextoAparado EdtIPTef{
        em, "IP Servidor TEF", "IP_SERVIDOR_TEF", {.tamanho = 15, .letras = Op::ComoDigitado, .colunas = 2, .novaLinha = true}};
    TTextoAparado EdtIDLoja{em, "TEF Discado(1), VSPague Dedicado(6)", "ID_LOJA_TEF", {.tamanho = 8, .colunas = 3}};
    TTextoAparado EdtIDTerminal{em, "ID Terminal", "ID_TERMINAL_TEF", {.tamanho = 8, .colunas = 1}};
};

// The back office only shows the printer's identification.
struct ImpressoraDoCaixa {
    ImpressoraDoCaixa(Lugar* lugar, EditorDoCaixa editor);
    Lugar* const em;

    TCheckBox CheckMFD{em, "MFD", "ECF_MFD"};
    TTextoAparado EdtMarcaECF{em, "Marca ECF", "R01_MARCA_ECF", {.tamanho = 20, .colunas = 2, .grupo = "Identificação do ECF"}};
    TTextoAparado EdtModeloECF{em, "Modelo ECF", "R01_MODELO_ECF", {.tamanho = 20, .colunas = 2}};
    TTextoAparado EdtNumeroSerieECF{em, "Número de Série", "R01_NUMERO_SERIE", {.tamanho = 20, .colunas = 2}};
    TTextoAparado EdtMemoriaAdicional{em, "MF Adicional", "R01_MF_ADICIONAL", {.tamanho = 1}};
    TTextoAparado EdtTipoECF{em, "Tipo ECF", "R01_TIPO_ECF", {.tamanho = 7}};
    TTextoAparado EdtCodNacional{em, "Cod.Nacional", "CODIGO_NACIONAL_IDENTIFICACAO", {.tamanho = 6}};
    TTextoAparado EdtVersaoSB{em, "Versao SB", "R01_VERSAO_SB", {.tamanho = 10}};
    TDataComHora EdtDataSB{em, "Data SB", "R01_DATAHORA_SB", EdtHoraSB, {}};
    TTimeEdit EdtHoraSB{em, "Hora SB"};
    TTextoAparado EdtCNPJUsuario{em, "CNPJ Usuário", "R01_CNPJ_USUARIO", {.tamanho = 14, .letras = Op::SoDigitos, .colunas = 2}};
    TTextoAparado EdtIEUsuario{em, "Insc.Estadual Usuário", "R01_IE_USUARIO", {.tamanho = 14, .colunas = 2}};
    TAlignEdit EdtNumeroUsuario{em, "Num.Usuário", "R01_NUMERO_USUARIO", {.tamanho = 2}};
};

struct RelatoriosDoCaixa {
    explicit RelatoriosDoCaixa(Lugar* lugar) : em(lugar) {}
    Lugar* const em;

    TTextoAparado EdtIndiceOS{
        em, "Ordem de Serviço", "INDICE_GER_OS", {.inicial = "1", .tamanho = 15, .colunas = 2, .grupo = "Índice Rel.Gerencial"}};
    TTextoAparado EdtIndiceOrcamento{em, "Orçamento", "INDICE_GER_ORCAMENTO", {.inicial = "1", .tamanho = 15, .colunas = 2}};
    TTextoAparado EdtIndiceMesa{em, "Conferência de Mesa", "INDICE_GER_MESA", {.inicial = "1", .tamanho = 15, .colunas = 2}};
    TRotulo Notas{em, "* Bematech - Usar Número no Índice.  Ex.: 01\n* Daruma - Usar a Descricao como Índice.  Ex.: DAV-OS"};
};

struct ComunicadorDoCaixa {
    explicit ComunicadorDoCaixa(Lugar* lugar) : em(lugar) {}
    Lugar* const em;

    TCheckBox CheckExportar{em, "Exportar Dados", "EXPORTAR_DADOS", {.colunas = 6, .grupo = "Comunicador"}};
    TTextoAparado EdtCaminhoBanco{em, "Caminho Banco", "CAMINHO_BANCO", {.tamanho = 60, .letras = Op::ComoDigitado, .colunas = 6}};
    TNumeroOuZero EdtIntervaloRecebe{em, "Intervalo RX (seg)", "INTERVALO_RECEBE", {.colunas = 2, .novaLinha = true}};
    TNumeroOuZero EdtIntervaloTransmite{em, "Intervalo TX (seg)", "INTERVALO_TRANSMITE", {.colunas = 2}};
    TNumeroOuZero EdtDiasPAF{em, "Dias Atualiza PAF", "DIAS_ATUALIZACAO_PAF", {.colunas = 2}};
};
