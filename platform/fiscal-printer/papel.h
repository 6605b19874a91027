#pragma once

#include "memoria.h"

namespace ecf {

// What one command of the simulated printer prints, 48 columns wide.
class Papel {
public:
    void linha(const QString& texto);  // what is too long goes on below
    void centro(const QString& texto);
    void pontas(const QString& esquerda, const QString& direita);
    void valor(const QString& rotulo, Currency quantia) { pontas(rotulo, quantia.formata()); }
    void regua();
    void marcada(const QString& texto);  // with <n> and <ce>

    void cabecalho(const QString& titulo, const QString& contadores, int COO);
    void fim();
    void consumidor(const ConsumidorDoCupom& consumidor);
    void item(int numero, const ItemDoCupom& item, const ValoresDoItem& valores);
    void ajuste(const QString& onde, Currency desconto);
    void rodape(const RodapeDoCupom& rodape);
    void totais(const TotaisECF& totais, const ContadoresECF& contadores);
    void memoriaFiscal(const std::vector<TotaisECF>& reducoes, const LeituraDaMemoria& leitura);
    void trechoDe(const QString& bobina, const LeituraDaMemoria& leitura);  // the documents of that range

    const QString& texto() const { return texto_; }

private:
    void totalizadores(const TotaisECF& totais);

    QString texto_;
};

QString contador(const QString& nome, int valor);  // "COO:000003"

}  // namespace ecf
