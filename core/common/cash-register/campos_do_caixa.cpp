#include "campos_do_caixa.h"

namespace {
constexpr int semBalanca = 7, semGaveta = 3;
}

DispositivosDoCaixa::DispositivosDoCaixa(Lugar* lugar, EditorDoCaixa editor)
    : noTerminal(editor == EditorDoCaixa::Terminal),
      ComboBalanca(lugar, "Modelo", "INDICE_BALANCA",
          {"Nenhuma", "Filizola", "Toledo", "Toledo2180", "Urano", "LucasTec", "Magna", "SEM BALANÇA"}, 0,
          {.inicial = noTerminal ? Valor(semBalanca) : Valor(), .colunas = 2, .grupo = "Balança"}),
      ComboPortaBal(lugar, "Porta", "PORTA_BALANCA",
          itensNumerados({"COM1", "COM2", "COM3", "COM4", "COM5", "COM6", "COM7", "COM8", "COM9"}, 1), {.colunas = 2}),
      ComboBaudBal(lugar, "Baud Rate", "BAUD_BALANCA",
          {{"1200", 1200}, {"2400", 2400}, {"4800", 4800}, {"9600", 9600}, {"19200", 19200}, {"38400", 38400}}, {.colunas = 2}),
      ComboGaveta(lugar, "Modelo", "INDICE_GAVETA", {"BEMATECH", "DARUMA", "SEM GAVETA"}, 1,
          {.inicial = noTerminal ? Valor(semGaveta) : Valor(), .colunas = 2, .grupo = "Gaveta"}) {}

void DispositivosDoCaixa::acerta() {
    const bool temPorta = ComboBalanca.codigo() != semBalanca && (!noTerminal || ComboBalanca.codigo() > 0);
    for (TComboBox* campo : {&ComboPortaBal, &ComboBaudBal}) {
        campo->libera(temPorta);
        campo->obriga(temPorta && noTerminal);
        if (!temPorta) campo->limpa();
    }
}

TefDoCaixa::TefDoCaixa(Lugar* lugar) : em(lugar) {
    CheckTEF.aoMudar([this] {
        if (CheckTEF) return;
        for (Campo* campo : {&EdtIPTef, &EdtIDLoja, &EdtIDTerminal}) campo->limpa();
    });
}

void TefDoCaixa::acerta() {
    for (Campo* campo : {&EdtIPTef, &EdtIDLoja, &EdtIDTerminal}) campo->libera(bool(CheckTEF));
}

ImpressoraDoCaixa::ImpressoraDoCaixa(Lugar* lugar, EditorDoCaixa editor) : em(lugar) {
    for (Campo* campo : std::initializer_list<Campo*>{&EdtMarcaECF, &EdtModeloECF, &EdtNumeroSerieECF, &EdtMemoriaAdicional, &EdtTipoECF,
             &EdtCodNacional, &EdtVersaoSB, &EdtDataSB, &EdtHoraSB, &EdtCNPJUsuario, &EdtIEUsuario, &EdtNumeroUsuario})
        campo->libera(editor == EditorDoCaixa::Terminal);
}
