#pragma once

#include <QStringList>

namespace pos {

// All that the counter prints besides fiscal documents, on the printer of "PafEcf.ini". Nothing here writes to the database.
class TDMRelatorios {
public:
    // A receipt of free lines under the company's heading. A line is cut at 40 characters; without lines nothing is printed.
    static constexpr int colunas = 40;
    void Abre_Simula();
    void Imprime_Linha(const QString& linha);
    void Imprime_Strings(const QStringList& linhas);
    void Fecha_Simula();

    void ImprimirCupom(int CodVenda, int nTag);  // of a closed sale; with nTag 0 its order ticket follows
    void ImprimeFicha(int CodVenda);             // nothing on a register that prints no tickets
    void ImprimirSemConsumo(int Conta);

private:
    QStringList linhas_;
};

extern TDMRelatorios DMRelatorios;

}  // namespace pos
