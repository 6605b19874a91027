#pragma once

#include <QStringList>

#include "platform/base/tabela.h"

namespace pos {

// All that the counter prints besides fiscal documents, on the printer of "PafEcf.ini". Nothing here writes to the database.
class TDMRelatorios {
public:
    // A receipt of free lines under the company's heading. A line is cut at its width; without lines nothing is printed.
    static constexpr int colunas = 40;
    void Abre_Simula(int largura = colunas);  // a wider one has smaller type
    void Imprime_Linha(const QString& linha);
    void Imprime_Negrito(const QString& linha);
    void Imprime_Strings(const QStringList& linhas);
    void Fecha_Simula();

    void ImprimirCupom(int CodVenda, int nTag);  // of a closed sale; with nTag 0 its order ticket follows
    void ImprimeFicha(int CodVenda);             // nothing on a register that prints no tickets
    void ImprimirSemConsumo(int Conta);

private:
    Tabela linhas_;
    int largura_ = colunas;
};

extern TDMRelatorios DMRelatorios;

}  // namespace pos
