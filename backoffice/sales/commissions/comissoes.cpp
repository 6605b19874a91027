#include "comissoes.h"

#include <span>

#include "core/session/sessao.h"
#include "platform/database/escrita_em_massa.h"

namespace vendas {
namespace {

// With those of the open sales, which are only counted. One that is closed and was given away is neither sold nor open.
const char itensPorComissionar[] = R"(
    SELECT I.COD_VEN, I.FECHADA, I.ORDEM, I.COD_PRO, I.QUANT, I.UNITARIO, I.DESCONTO,
        (SELECT ABS(SUM(T.DESCONTO)) FROM ITENS_VENDIDOS T WHERE T.COD_VEN = I.COD_VEN) +
        (SELECT ABS(COALESCE(V.DESCONTO_VEN, 0)) FROM VENDAS V WHERE V.COD_VEN = I.COD_VEN) DESCONTOS_DA_VENDA
    FROM ITENS_VENDIDOS I
    WHERE I.DATA_VEN BETWEEN :DATAINI AND :DATAFIN AND I.COD_EMP = :COD_EMP AND I.COD_VEND = :VENDEDOR
        AND (I.FECHADA OR (I.VALOR > 0 AND NOT EXISTS (
            SELECT 1 FROM VENDAS V WHERE V.COD_VEN = I.COD_VEN AND V.DESCONTO_VEN > 0 AND NOT VENDA_NO_CAIXA(V.COD_VEN))))
        AND NOT EXISTS (SELECT 1 FROM COMISSOES_VENDAS S JOIN COMISSOES C ON C.COD = S.COD_COMISSOES + 0
                        WHERE S.VENDA = I.COD_VEN AND C.VENDEDOR = :VENDEDOR)
    ORDER BY I.COD_VEN, I.ORDEM)";

// A discount on an item that costs nothing counts as the whole of it.
Decimal percentualDoDesconto(Currency desconto, Currency total) {
    if (total == 0) return desconto > 0 ? 100 : 0;
    return desconto * 100 / total;
}

struct Somas {
    Currency vendas, comissoes;
};

struct Geracao {
    int codigo;
    Currency base;
    Tabela faixas;
    EscritaEmMassa emVendas, emItens;
    Somas todas = {};
    int fechadas = 0, emAberto = 0;

    Somas gravaItem(const Linha& item) {
        const Currency total = item["QUANT"].decimal() * item["UNITARIO"].decimal(), desconto = item["DESCONTO"].moeda();
        const Currency aplicada = comissaoDoItem(base, faixas, desconto, total), comissao = (total - desconto) * aplicada / 100;
        emItens.poe({{"COD_COMISSAO", codigo}, {"COD_EMP", sessao().iEmp}, {"COD_VENDA", item["COD_VEN"]}, {"ORDEM", item["ORDEM"]},
            {"COD_PRO", item["COD_PRO"]}, {"TOTAL", total}, {"TOTAL_DESCONTOS", desconto},
            {"PERC_DESCONTO", Currency(percentualDoDesconto(desconto, total))}, {"COMISSAO_APLICADA", aplicada},
            {"SUB_TOTAL", total - desconto}, {"TOTAL_COMISSAO", comissao}});
        return {total, comissao};
    }

    Somas gravaVenda(std::span<const Linha> itens) {
        Somas daVenda;
        for (const Linha& item : itens) {
            const Somas doItem = gravaItem(item);
            daVenda.vendas += doItem.vendas;
            daVenda.comissoes += doItem.comissoes;
        }
        emVendas.poe({{"COD_COMISSOES", codigo}, {"VENDA", itens.front()["COD_VEN"]}, {"TOTAL_VENDA", daVenda.vendas},
            {"TOTAL_DESCONTOS", itens.front()["DESCONTOS_DA_VENDA"]}, {"TOTAL_COMISSAO", daVenda.comissoes}});
        return daVenda;
    }

    void gravaVendas(const Tabela& itens) {
        for (auto inicio = itens.begin(); inicio != itens.end();) {
            const auto fim = std::find_if(inicio, itens.end(), [&](const Linha& item) { return item["COD_VEN"] != (*inicio)["COD_VEN"]; });
            if ((*inicio)["FECHADA"].sim()) {
                const Somas daVenda = gravaVenda({inicio, fim});
                todas.vendas += daVenda.vendas;
                todas.comissoes += daVenda.comissoes;
                ++fechadas;
            } else {
                ++emAberto;
            }
            inicio = fim;
        }
        emVendas.termina();
        emItens.termina();
    }
};

// The head comes first: another station's run waits for its code, and then finds these sales taken. A lock on the seller would also hold
// up the registers, whose sales refer to him.
QStringList geraDoVendedor(Transacao& t, const Linha& vendedor, QDate inicio, QDate fim) {
    const QString nome = vendedor["COD_VEND"].texto() + " - " + vendedor["NOME_VEND"].texto().trimmed();
    const Linha periodo{{"COD_EMP", sessao().iEmp}, {"VENDEDOR", vendedor["COD_VEND"]}, {"DATAINI", inicio}, {"DATAFIN", fim}};
    const Linha cabeca = insereComPrxcod(t, "COMISSOES", "COD", Linha(periodo).poe("DATA", QDate::currentDate()).poe("PAGO", "N"));
    Geracao geracao{.codigo = cabeca["COD"].inteiro(),
        .base = vendedor["COMISSAO_VEND"].moeda(),
        .faixas = t.consulta(faixasDoVendedor, vendedor),
        .emVendas = {t, "COMISSOES_VENDAS"},
        .emItens = {t, "COMISSOES_VENDAS_ITENS"}};
    // A year's items at once would take 700 MB.
    for (QDate dia = inicio; dia <= fim; dia = dia.addMonths(1)) {
        const QDate ate = std::min(fim, dia.addMonths(1).addDays(-1));
        geracao.gravaVendas(t.consulta(itensPorComissionar, Linha(periodo).poe("DATAINI", dia).poe("DATAFIN", ate)));
    }
    QStringList log;
    if (geracao.fechadas == 0) {
        t.exclui("COMISSOES", cabeca);
        log << "Vendedor : " + nome + " Não possui vendas no periodo.";
    } else {
        // As the log says them, so the report does.
        const Somas somas{geracao.todas.vendas.arredonda(2), geracao.todas.comissoes.arredonda(2)};
        t.altera("COMISSOES", {{"TOTAL_VENDAS", somas.vendas}, {"TOTAL_COMISSOES", somas.comissoes}}, cabeca);
        log << "Gerando Comissoes Vendedor: " + nome << "Comissoes Geradas!"
            << "Total Vendas Periodo: R$ " + somas.vendas.formata(u"0.00")
            << "Total Comissões Periodo: R$ " + somas.comissoes.formata(u"0.00");
    }
    const QString aviso = "Vendas em aberto, fora desta geração: %1. Gere o período novamente depois de fechá-las.";
    if (geracao.emAberto > 0) log << aviso.arg(geracao.emAberto);
    return log;
}

}  // namespace

const char faixasDoVendedor[] =
    "SELECT F.COD, F.COD_VEND, F.PORC_DESCONTO, F.PORC_COMISSAO, V.COMISSAO_VEND FROM VENDEDOR_DESC_COMISSAO F "
    "JOIN VENDEDOR V ON V.COD_VEND = F.COD_VEND WHERE F.COD_VEND = :COD_VEND ORDER BY F.PORC_DESCONTO, F.COD";

Currency comissaoDoItem(Currency base, const Tabela& faixas, Currency desconto, Currency total) {
    if (desconto <= 0 || faixas.vazia()) return base;
    for (const Linha& faixa : faixas)  // a discount is stored in cents, so it may lie a fraction of one above its percentage
        if (desconto - total * faixa["PORC_DESCONTO"].decimal() / 100 < 0.01_c) return faixa["PORC_COMISSAO"].moeda();
    return faixas[faixas.tamanho() - 1]["PORC_COMISSAO"].moeda();
}

QStringList geraComissoes(int vendedor, QDate inicio, QDate fim) {
    QStringList log;
    escreve([&](Transacao& t) {
        log.clear();
        const Tabela vendedores = t.consulta(
            "SELECT COD_VEND, NOME_VEND, COMISSAO_VEND FROM VENDEDOR WHERE :V IN (0, COD_VEND) ORDER BY COD_VEND", {{"V", vendedor}});
        for (const Linha& cada : vendedores) log << geraDoVendedor(t, cada, inicio, fim);
    });
    return log;
}

}  // namespace vendas
