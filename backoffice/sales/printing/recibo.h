#pragma once

#include "platform/textprint/texto_impresso.h"

namespace vendas {

inline constexpr EstiloDoTexto cpi10{.porPolegada = 10}, cpi12{.porPolegada = 12}, negrito12{.negrito = true, .porPolegada = 12};

// Where an item's line has its parts. The quantity and the description begin at 1 and 5.
struct ColunasDoItem {
    int fimDaDescricao, unidade, unitario, total;
    QString mascaraDoUnitario = "#,##0.00", mascaraDoTotal = "##,##0.00";
};

// A text receipt of 55 or 80 columns at 20 characters an inch, written from top to bottom: each block moves `linha` past itself.
class Recibo : public TextoImpresso {
public:
    Recibo(const QString& nome, int largura);

    int linha = 1;  // the next to be written

    // What is too long for the paper is set smaller, and cut at last.
    void escreve(QString texto, EstiloDoTexto estilo = {});
    void centro(QString texto, EstiloDoTexto estilo = {});
    void traco() { escreve(QString(colunas, u'-')); }
    void pula(int linhas = 1) { linha += linhas; }

    void empresa(const Linha& empresa);  // lines 2 to 5, and a blank one
    void endereco(const Linha& cliente, EstiloDoTexto estilo = cpi12);
    void titulosDosItens(const QString& titulos);  // between two rules
    void item(Currency quantidade, const QString& descricao, const QString& unidade, Currency unitario, Currency total);
    void valor(const QString& rotulo, Currency valor, const QString& mascara = "###,###,##0.00");  // ending at the right edge
    void encerra() { linhasPorPagina = linha - 1; }                                                // the page ends with the last line

    ColunasDoItem colunasDoItem;

private:
    void ajusta(QString& texto, EstiloDoTexto& estilo) const;
};

QStringList linhasDaEmpresa(const Linha& empresa);  // name, street, city and phone

// The EMPRESA row with its logo as LOGO, and the CLIENTE row; without one they refuse with the printouts' messages.
Linha empresaDoImpresso(int empresa);
Linha clienteDoImpresso(int cliente);

}  // namespace vendas
