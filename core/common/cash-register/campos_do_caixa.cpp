#include "campos_do_caixa.h"

namespace {

constexpr int semBalanca = 7, semGaveta = 3;

TComboBox::Itens numerados(const QStringList& textos, int primeiro) {
    TComboBox::Itens itens;
    for (const QString& texto : textos) itens.push_back({texto, primeiro++});
    return itens;
}

}  // namespace

DispositivosDoCaixa::DispositivosDoCaixa(Lugar* lugar)
    : ComboBalanca(lugar, "Modelo", "INDICE_BALANCA",
          numerados({"Nenhuma", "Filizola", "Toledo", "Toledo2180", "Urano", "LucasTec", "Magna", "SEM BALANÇA"}, 0),
          {.inicial = semBalanca, .colunas = 2, .grupo = "Balança"}),
      ComboPortaBal(lugar, "Porta", "PORTA_BALANCA", numerados({"COM1", "COM2", "COM3", "COM4", "COM5", "COM6", "COM7", "COM8", "COM9"}, 1),
          {.colunas = 2}),
      ComboBaudBal(lugar, "Baud Rate", "BAUD_BALANCA",
          {{"1200", 1200}, {"2400", 2400}, {"4800", 4800}, {"9600", 9600}, {"19200", 19200}, {"38400", 38400}}, {.colunas = 2}),
      ComboGaveta(lugar, "Modelo", "INDICE_GAVETA", numerados({"BEMATECH", "DARUMA", "SEM GAVETA"}, 1),
          {.inicial = semGaveta, .colunas = 2, .grupo = "Gaveta"}) {}

void DispositivosDoCaixa::acerta() {
    const bool temBalanca = ComboBalanca.codigo() > 0 && ComboBalanca.codigo() != semBalanca;
    for (TComboBox* campo : {&ComboPortaBal, &ComboBaudBal}) {
        campo->libera(temBalanca);
        campo->obriga(temBalanca);
        if (!temBalanca) campo->limpa();
    }
}
