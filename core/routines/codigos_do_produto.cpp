#include "codigos_do_produto.h"

#include "platform/base/texto.h"

namespace {

bool temDigitos(const QString& codigo, int quantos) { return codigo.size() == quantos && soDigitos(codigo) == codigo; }

}  // namespace

QString recusaDoNcm(const QString& ncm) {
    const bool certo = ncm.isEmpty() || ncm == "00" || temDigitos(ncm, 8);
    return certo ? "" : "O NCM tem 8 dígitos, ou é 00 para o que não é mercadoria.";
}

QString recusaDoCest(const QString& cest) { return cest.isEmpty() || temDigitos(cest, 7) ? "" : "O CEST tem 7 dígitos."; }

QString recusaDoCst(const QString& cst) {
    const bool certo = cst.isEmpty() || temDigitos(cstComOrigem(cst), 3);
    return certo ? "" : "O CST tem 3 dígitos: a origem da mercadoria e a situação tributária.";
}

QString recusaDoCfopDeVenda(int cfop, bool noEstado) {
    const int inicio = cfop / 1000;
    if (noEstado) return inicio == 5 ? "" : "O CFOP das vendas no estado começa com 5.";
    return inicio == 6 || inicio == 7 ? "" : "O CFOP das vendas fora do estado começa com 6 ou 7.";
}

QString csosnDaVenda(int cfop) { return cfop == 5405 || cfop == 5656 || cfop == 5667 ? "500" : "102"; }

QString cstComOrigem(const QString& cst) { return cst.size() == 2 ? '0' + cst : cst; }

QString cstComReducao(const QString& cst, bool reduzida) {
    return cst.endsWith("00") || cst.endsWith("20") ? cst.chopped(2) + (reduzida ? "20" : "00") : cst;
}

void confereCst(TEdit& cst) {
    cst.confere([&cst] { return recusaDoCst(cst.texto()); });
    cst.aoSair([&cst] { cst = cstComOrigem(cst.texto()); });
}

void confereCodigosDaVenda(TCodigo& cfop, TEdit& cst, bool noEstado) {
    cfop.aceita([noEstado](const Linha& linha) { return recusaDoCfopDeVenda(linha["COD_CFO"].inteiro(), noEstado); });
    confereCst(cst);
}
