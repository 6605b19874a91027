#pragma once

#include "core/session/sessao.h"

namespace pos {

// What tells a quote, a service order, a pre-sale and an order sale apart.
struct Documento {
    QString tabela, tabelaDosItens;
    QByteArray chave;  // in both tables
    QByteArray data, sequencia;
    QString aberto;       // the condition of one that may still be written
    QString origem = {};  // its TIPO in VENDAS_ORIGENS, where the counter sells it

    struct Textos {
        QString titulo, fechar;
        QString erroAoGravar, semCabecalho, semItens, naoEstaAberto;
        QString emAberto = {};    // refuses to leave the window
        QString ultimoItem = {};  // refuses to cancel the last live item; empty where it may be
        QString juntar = {};      // of F9; empty where nothing is merged
    } textos;

    bool semPrecoAPrazoValeOAVista = false;  // otherwise such a product is refused
    bool promocaoComoDesconto = false;       // otherwise the promotion is only marked
    bool confereAtraso = true;
    bool confereEstoque = false;
    bool deOficina = false;  // each item has its seller, and services are summed apart
    bool ehVenda = false;    // its date is typed; an item is not edited, and its discount is an amount

    Linha chaveDe(int codigo) const { return {{chave, codigo}}; }
    QString consultaDosItens() const;  // without WHERE
    Tabela itens(int codigo) const;    // cancelled ones too
    bool estaAberto(int codigo) const;

    // Holds its row until the transaction ends, and refuses one that is no longer open or that a register is selling.
    void trava(Transacao& t, int codigo) const;
    void copiaItens(Transacao& t, int de, int para, bool comOsCancelados) const;
};

const Documento& orcamento();
const Documento& preVenda();

// In cents for each line, as the counter will charge it.
Currency brutoDoItem(Currency quantidade, Currency preco);
Currency liquidoDoItem(const Linha& item);

struct TotaisDoDocumento {
    Currency produtos, servicos, desconto;
    int vivos = 0;

    explicit TotaisDoDocumento(const Tabela& itens);
    Currency liquido() const { return produtos + servicos - desconto; }
};

QString numeroDoDocumento(const Valor& sequencia);  // ten digits

}  // namespace pos
