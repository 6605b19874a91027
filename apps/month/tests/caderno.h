#pragma once

#include <QDate>
#include <vector>

#include "platform/base/numeros.h"

// All that is typed during the month, and what follows from it by arithmetic. Nothing here comes from a program.
// The shop sells coffee and coffee makers, mends them, and has a table by the window.
namespace caderno {

inline const QDate primeiroDia{2026, 3, 2}, segundoDia{2026, 3, 10}, terceiroDia{2026, 3, 31}, diaDoContador{2026, 4, 1};
inline const QDate inicioDoMes{2026, 3, 1}, fimDoMes = terceiroDia;

struct Produto {
    int codigo;
    QString nome, barras, ncm;
    int secao;
    Currency custo, preco;
};
inline constexpr int mercearia = 1, oficina = 2;
inline const Produto cafe{1, "CAFE EM GRAO", "7896543000019", "09012100", mercearia, 18.40_c, 32.90_c};
inline const Produto biscoito{2, "BISCOITO DE NATA", "7896543000026", "19053100", mercearia, 4.15_c, 8.75_c};
inline const Produto cafeteira{3, "CAFETEIRA ELETRICA", "7896543000033", "85167100", oficina, 112.30_c, 189.00_c};
inline const Produto resistencia{4, "RESISTENCIA", "7896543000040", "85168010", oficina, 21.35_c, 47.60_c};
inline const Produto conserto{5, "CONSERTO", "", "00000000", oficina, 0, 85.00_c};
inline const Produto gorjeta{6, "TAXA DE SERVICO", "", "00000000", mercearia, 0, 1.00_c};  // the table works its price out

// The roaster has raised his price by the second purchase; the shop's stays.
inline const Produto cafeMaisCaro{cafe.codigo, cafe.nome, cafe.barras, cafe.ncm, cafe.secao, 19.75_c, cafe.preco};
inline const std::vector mercadorias{cafeMaisCaro, biscoito, cafeteira, resistencia};  // at what they cost last

struct Item {
    int quantidade;
    Produto produto;
};

struct Itens : std::vector<Item> {
    using vector::vector;

    Currency a(Currency Produto::*valor) const {
        Currency soma;
        for (const Item& item : *this) soma += item.quantidade * item.produto.*valor;
        return soma;
    }
    Currency custo() const { return a(&Produto::custo); }
    Currency preco() const { return a(&Produto::preco); }
    int de(const Produto& produto) const {
        const auto item = std::ranges::find(*this, produto.codigo, [](const Item& i) { return i.produto.codigo; });
        return item == end() ? 0 : item->quantidade;
    }
};

// What the owner registers gets these codes, after the rows of a new database.
inline constexpr int consumidor = 1, ana = 2, padaria = 3, vendedora = 2, contaNoBanco = 2;
inline constexpr int aVista = 1, trintaDias = 2, comEntrada = 3;  // sale types; the first two come with the database
inline constexpr int administradora = 2, bandeira = 3;
inline constexpr int percentualDeEntrada = 25, percentualDeServico = 10, diasDaAna = 15, aliquotaDeIcms = 17;
inline constexpr int grupoDasMercadorias = 23, aliquotaDeAbril = 19;  // the goods' ICMS group, whose rate rises
inline const Currency jurosAoMes = 6, taxaDoCartao = 3.2_c;

inline const Itens compraImportada{{60, cafe}, {80, biscoito}, {12, cafeteira}};
inline const Itens compraDigitada{{15, resistencia}, {20, cafeMaisCaro}};
inline const Currency primeiraDuplicata = 401.15_c, segundaDuplicata = compraDigitada.custo() - primeiraDuplicata;

struct Venda {
    Itens itens;
    Currency desconto = 0;
    Currency emDinheiro = 0;  // what the customer hands over; nothing when he pays otherwise
    bool naMesa = false;

    Currency servico() const { return naMesa ? Currency(itens.preco() * percentualDeServico / 100) : 0; }
    Currency total() const { return itens.preco() + servico() - desconto; }
    Currency troco() const { return emDinheiro > 0 ? emDinheiro - total() : 0; }
};

// The first day at the counter.
inline const Currency suprimento = 150, sangria = 730;
inline const Venda aDinheiro{{{2, cafe}, {3, biscoito}}, 4.05_c, 100};
inline const Venda noCartao{{{1, cafeteira}, {1, biscoito}}};
inline const Venda aPrazo{{{1, cafeteira}, {2, cafe}}};
inline const Venda semInternet{{{1, cafe}, {5, biscoito}}, 0, 80};
inline const Venda naMesa{{{1, cafe}, {4, biscoito}}, 0, 90, true};
inline const Venda orcada{{{2, cafeteira}, {3, resistencia}}, 0, 550};
inline const Venda desfeita{{{3, cafe}}, 0, 120};
inline const std::vector validasDoCaixa{aDinheiro, noCartao, aPrazo, semInternet, naMesa, orcada};
inline const Venda noSegundoCaixa{{{2, biscoito}, {1, resistencia}}, 0, 75};
inline const Currency entradaDaAna = aPrazo.total() * percentualDeEntrada / 100;

// The second day.
inline const Venda paraAPadaria{{{9, cafe}, {14, biscoito}}, 11.20_c};
inline const Venda naContaDaAna{{{1, resistencia}, {3, biscoito}}};  // without an invoice
inline const Itens ordemDeServico{{2, resistencia}, {1, conserto}};
inline const Currency entradaDaOrdem = 55;
inline constexpr int diasDaOrdem = 12;
inline const Itens quebrados{{4, biscoito}}, paraODeposito{{7, cafe}};
inline const Itens notaQueFica{{6, cafe}, {1, resistencia}}, notaCancelada{{2, cafeteira}};

// The third day.
inline const Currency pagoPelaAna = 70, devolvidoPelaAna = biscoito.preco;

// What follows.

inline std::vector<Venda> vendasValidas() {
    std::vector vendas = validasDoCaixa;
    vendas.insert(vendas.end(), {noSegundoCaixa, paraAPadaria, naContaDaAna});
    return vendas;
}

inline Currency vendido() {
    Currency soma;
    for (const Venda& venda : vendasValidas()) soma += venda.total();
    return soma;
}

// Discounts were given on groceries only.
inline Currency vendidoNaOficina() {
    Currency soma;
    for (const Venda& venda : vendasValidas())
        for (const Produto& produto : {cafeteira, resistencia}) soma += venda.itens.de(produto) * produto.preco;
    return soma;
}

// A transfer stays inside the shop, and a typed note moves nothing.
inline int estoque(const Produto& produto) {
    int saldo = compraImportada.de(produto) + compraDigitada.de(produto) - ordemDeServico.de(produto) - quebrados.de(produto);
    for (const Venda& venda : vendasValidas()) saldo -= venda.itens.de(produto);
    return saldo;
}

inline Currency gaveta() {
    Currency saldo = suprimento + entradaDaAna - sangria;
    for (const Venda& venda : validasDoCaixa) saldo += venda.emDinheiro - venda.troco();
    return saldo;
}

inline Currency comJuros(Currency valor, QDate vencimento, QDate dia) {
    return valor + (valor * jurosAoMes / 100 * vencimento.daysTo(dia) / 30).arredonda(2);
}

// Her first money paid the interest, so what she left unpaid is late from that day on; what she took at thirty days is not due yet.
inline Currency dividaDaAna() {
    const QDate vencimento = primeiroDia.addDays(diasDaAna);
    const Currency atrasado = comJuros(aPrazo.total() - entradaDaAna, vencimento, terceiroDia) - pagoPelaAna;
    return comJuros(atrasado, terceiroDia, diaDoContador) + naContaDaAna.total() - devolvidoPelaAna;
}

// It has paid its goods, and not the repair.
inline Currency dividaDaPadaria() {
    return comJuros(ordemDeServico.preco() - entradaDaOrdem, segundoDia.addDays(diasDaOrdem), diaDoContador);
}

inline Currency icmsSobre(Currency base) { return (base * aliquotaDeIcms / 100).arredonda(2); }

// Item by item, before any discount. The table's service charge bears none.
inline Currency icmsDe(const Itens& itens, Currency Produto::*valor) {
    Currency soma;
    for (const Item& item : itens) soma += icmsSobre(item.quantidade * item.produto.*valor);
    return soma;
}

// Only the office takes its discount off the base.
inline Currency icmsDasSaidas() {
    Currency soma = icmsSobre(paraAPadaria.total()) + icmsDe(notaQueFica, &Produto::preco) + icmsDe(noSegundoCaixa.itens, &Produto::preco);
    for (const Venda& venda : validasDoCaixa) soma += icmsDe(venda.itens, &Produto::preco);
    return soma;
}

inline Currency icmsDasEntradas() { return icmsDe(compraImportada, &Produto::custo) + icmsDe(compraDigitada, &Produto::custo); }

inline Currency liquidoDoCartao() { return (noCartao.total() * (100 - taxaDoCartao) / 100).arredonda(2); }

}  // namespace caderno
