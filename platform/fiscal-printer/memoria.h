#pragma once

#include "platform/devices/impressora_fiscal.h"

// All that the simulated printer remembers through a power cut.
namespace ecf {

struct Item {
    QString indice;
    Currency bruto, desconto;  // a negative discount is a surcharge
    bool cancelado = false;

    Currency liquido() const { return bruto - desconto; }
};

struct Pagamento {
    QString indice, descricao;
    Currency valor, vinculado;  // the part that has had its voucher
};

struct Cupom {
    enum Fase { Nenhum, EmVenda, EmPagamento, Fechado, Cancelado } fase = Nenhum;
    int COO = 0;
    bool comConsumidor = false;
    std::vector<Item> itens = {};
    Currency desconto = {};  // on the subtotal
    std::vector<Pagamento> pagamentos = {};

    bool aberto() const { return fase == EmVenda || fase == EmPagamento; }
    Currency subtotal() const;
    Currency total() const { return subtotal() - desconto; }
    Currency pago() const;
};

struct Gerencial {
    int indice = 0;
    QString nome;
    int CER = 0;
};

struct Memoria {
    ContadoresECF contadores{.CRO = 1};
    Cupom cupom;    // the last one: it can still change, so `dia` does not have it yet
    TotaisECF dia;  // ask totais()
    std::vector<TotaisECF> reducoes;
    std::vector<AliquotaECF> aliquotas;
    std::vector<Gerencial> gerenciais{{1, "GERAL"}};
    enum Relatorio { Nenhum, EmGerencial, EmVinculado } relatorio = Nenhum;
    bool horarioDeVerao = false;
    qint64 tamanhoDoPapel = 0;  // what lies beyond is of a command that was cut short

    Memoria();

    TotaisECF totais() const;
    void arquivaCupom();
    void somaNaoFiscal(Currency valor);
    void reduz(const QDateTime& emissao);
};

Memoria leMemoriaDe(const QString& arquivo);  // that of a new printer, without the file
void gravaMemoriaEm(const QString& arquivo, Memoria memoria);

}  // namespace ecf
