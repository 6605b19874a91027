#include "itens_de_vendas.h"

#include "core/tax/book-record/nota_em_vigor.h"
#include "dados_da_nota.h"
#include "platform/base/texto.h"

namespace {

constexpr int cfopDaNfceNoEstado = 5929, cfopDaNfceFora = 6929;

std::vector<Linha> itensDoCupom(Transacao& t, const Linha& venda, Operacao operacao) {
    operacao.tipo = tipoDaNotaDoCupom(venda);
    if (temNFCe(venda)) operacao.cfopDoCupom = operacao.noEstado() ? cfopDaNfceNoEstado : cfopDaNfceFora;
    if (operacao.tipo == TipoDeNota::VendasComCupom && !operacao.cfopDoCupom)
        throw Erro("Informe nos parâmetros da empresa o CFOP das vendas com cupom.");
    std::vector<Linha> itens;
    for (const Linha& linha : linhasDaVenda(t, venda["COD_VEN"].inteiro())) itens.push_back(itemDaLinha(t, linha, operacao));
    return itens;
}

}  // namespace

Tabela linhasDaVenda(Transacao& t, int venda) {
    return t.consulta(
        "SELECT I.COD_PRO, I.QUANT, I.VALOR, I.DESCONTO, P.NOME_PRO, T.SERVICO FROM ITENS_VENDA I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
        "LEFT JOIN TIPO_PRODUTO T ON T.CODIGO = P.CODIGO_TIPO WHERE I.COD_VEN = :VENDA AND I.CANCELADO = 0 ORDER BY I.ORDEM",
        {{"VENDA", venda}});
}

Linha itemDaLinha(Transacao& t, const Linha& linha, Operacao operacao) {
    operacao.contribuinte = false;
    const Currency quantidade = linha["QUANT"].moeda(), preco = linha["VALOR"].moeda();
    const Currency liquido = (quantidade * preco - linha["DESCONTO"].moeda()).arredonda(2);
    Linha item = itemDoProduto(t, linha["COD_PRO"].inteiro(), operacao);
    item.junta({{"QUANT", quantidade}, {"UNIT", preco.arredonda(3)}, {"CLASSIFICACAO_FISCAL", {}}});
    if (brutoDoItem(item) < liquido) item.poe("UNIT", item["UNIT"].moeda() + 0.001_c);  // a sale's price has a fourth decimal
    return item.poe("DESCONTO", std::max<Currency>(brutoDoItem(item) - liquido, 0));
}

QString recusaDoCupom(const Linha& venda) {
    if (venda["CANCELADA_VEN"].sim()) return "A venda " + venda["COD_VEN"].texto() + " está cancelada.";
    if (venda["TOTAL_VEN"].moeda() <= 0) return "A venda " + venda["COD_VEN"].texto() + " não tem valor, ou ainda está aberta.";
    return {};
}

TipoDeNota tipoDaNotaDoCupom(const Linha& venda) {
    const bool emPapel = venda["CODIFICACAO_FISCAL"] == "02" && venda["NUMERO_NOTA_FISCAL"].inteiro() > 0;
    const bool declarada = temNFCe(venda) || venda["CUPOM_FISCAL_VEN"].inteiro() > 0 || emPapel;
    return declarada ? TipoDeNota::VendasComCupom : TipoDeNota::Vendas;
}

void exigeMesmaNota(const Linha& uma, const Linha& outra) {
    if (tipoDaNotaDoCupom(uma) != tipoDaNotaDoCupom(outra))
        throw Erro("As vendas sem NFC-e nem cupom vão em outra nota, só delas. Marque umas ou outras.");
}

NotaEmMemoria itensDosCupons(Transacao& t, const std::vector<int>& vendas, const Operacao& operacao) {
    NotaEmMemoria nota;
    Currency descontos, despesas;
    Linha primeira;
    for (const int codigo : vendas) {
        const Linha venda = t.linha(
            "SELECT V.*, X.R01_NUMERO_SERIE FROM VENDAS V LEFT JOIN CAIXA X ON X.COD_EMP = V.COD_EMP AND X.COD_CAI = V.COD_CAI "
            "WHERE V.COD_VEN = :VENDA",
            {{"VENDA", codigo}});
        if (venda.vazia()) throw Erro(QString("A venda %1 não foi encontrada.").arg(codigo));
        for (const QString& recusa : {recusaDoCupom(venda), recusaDeOutraNota(t, codigo)})
            if (!recusa.isEmpty()) throw Erro(recusa);
        if (primeira.vazia()) primeira = venda;
        exigeMesmaNota(primeira, venda);

        // By the total: DESCONTO_VEN does not tell a discount from a surcharge, and a register may cut each line's cents.
        std::vector<Linha> itens = itensDoCupom(t, venda, operacao);
        const Currency pago = venda["TOTAL_VEN"].moeda();
        reparteDesconto(liquidoDosItens(itens) + venda["TAXA_ENTREGA"].moeda() - pago, itens);
        despesas += pago - liquidoDosItens(itens);
        for (Linha& item : itens) {
            descontos += item["DESCONTO"].moeda();
            nota.itens.push_back(item.poe("ORDEM", nota.itens.size() + 1));
        }
        const QString chave = temNFCe(venda) ? soDigitos(venda["CHAVE_NFCE"].texto()) : QString();
        if (!chave.isEmpty() && !nota.referencias.contains(chave)) nota.referencias << chave;
        nota.cupons.push_back({{"COD_VEN", codigo}, {"COO", venda["CUPOM_FISCAL_VEN"]}, {"DATA", venda["DATA_VEN"].texto()},
            {"ECF", venda["R01_NUMERO_SERIE"]}, {"TOTAL_VEN", venda["TOTAL_VEN"]}, {"NFCE_NUM", venda["NFCE_NUM"]}});
    }
    nota.cabecalho = {{"TIPO_NOTA_FISCAL", int(tipoDaNotaDoCupom(primeira))}, {"DESCONTO_NF", descontos}, {"OUTRAS_DESPESAS_NF", despesas}};
    return nota;
}

std::vector<int> vendasEscolhidas(const Linha& escolha) {
    std::vector<int> vendas;
    for (const QString& codigo : escolha["VENDAS"].texto().split(u' ', Qt::SkipEmptyParts)) vendas.push_back(codigo.toInt());
    return vendas;
}
