#include "impressos_da_venda.h"

#include "backoffice/sales/printing/documento.h"
#include "core/common/money/parcelas.h"
#include "core/session/recusa.h"
#include "gravacao_da_venda.h"
#include "platform/base/datas.h"
#include "platform/base/ini.h"

namespace vendas {
namespace {

constexpr char mascaraLarga[] = "###,###,##0.00";

struct VendaImpressa {
    explicit VendaImpressa(int codigo)
        : venda(vendaGravada(codigo)),
          empresa(empresaDoImpresso(venda["COD_EMP"].inteiro())),
          cliente(clienteDoImpresso(venda["COD_CLI"].inteiro())),
          itens(itensValidos(itensDaVenda(codigo))),
          total(mercadoriasDaVenda(venda, itens)),
          desconto(venda["DESCONTO_VEN"].moeda()),
          troco(venda["TROCO_VEN"].moeda()),
          pagamentos(
              pagamentosDaVenda(codigo).filtra([this](const Linha& p) { return !aberta() && !ehTroco(p) && p["VALOR"].moeda() > 0; })) {
        exige(!itens.vazia(), "Erro ao buscar itens da venda");
    }

    bool aberta() const { return venda["ABERTA"].sim(); }  // what was received before it was altered is not its payment yet

    Linha venda, empresa, cliente;
    Tabela itens;
    Currency total, desconto, troco;
    Tabela pagamentos;
};

void poeClienteEItens(Recibo& recibo, const VendaImpressa& v, EstiloDoTexto estilo, const QString& titulos) {
    recibo.escreve("Nº " + v.venda["COD_VEN"].texto() + "   " + formataDataHora(QDateTime::currentDateTime()) +
                   "    Op.: " + v.venda["NOME_VEND"].texto());
    recibo.traco();
    recibo.escreve(v.cliente["NOME_CLI"].texto(), estilo);
    recibo.endereco(v.cliente, estilo);
    recibo.titulosDosItens(titulos);
    for (const Linha& item : v.itens)
        recibo.item(item["QUANT"].moeda(), item["DESC_CUPOM"].texto(), item["DESCRICAO"].texto(), item["VALOR"].moeda(),
            item["CALC_TOTAL"].moeda());
    recibo.traco();
}

void poeObservacoes(Recibo& recibo, const QString& texto) {
    if (texto.left(66).trimmed().isEmpty()) return recibo.pula();
    recibo.escreve("Observacoes :", negrito12);
    recibo.poe(recibo.linha++, 14, texto.left(66));
    for (const QString& trecho : {texto.mid(66, 80), texto.mid(146, 80), texto.mid(226, 30)})
        if (!trecho.trimmed().isEmpty()) recibo.escreve(trecho);
}

Relatorio documentoDaVenda(const QString& modelo, const VendaImpressa& v) {
    static constexpr std::pair<const char*, const char*> doCliente[] = {{"nome_cli", "NOME_CLI"}, {"end_cli", "ENDRES_CLI"},
        {"numero_cli", "NUMRES_CLI"}, {"cep_cli", "CEPRES_CLI"}, {"cid_cli", "CIDRES_CLI"}, {"estado_cli", "ESTRES_CLI"}};
    Relatorio documento = documentoDaEmpresa(modelo, v.empresa);
    for (const auto& [variavel, coluna] : doCliente) documento.variavel(variavel, v.cliente[coluna]);
    documento.variavel("venda", v.venda["COD_VEN"])
        .variavel("total_geral", v.total.formata())
        .variavel("desconto", (-v.desconto).formata())
        .variavel("valor_pagar", (v.total - v.desconto).formata())
        .variavel("troco", v.troco.formata())
        .variavel("obs", v.venda["OBS"])
        .dados("ITENS", v.itens)
        .dados("FORMAS", v.pagamentos);
    return documento;
}

// What the type would ask for, until the closing has settled it: part may have been paid in cash.
std::vector<Parcela> parcelasDoPedido(const VendaImpressa& v) {
    if (v.aberta()) return planoDeParcelas(v.total, planoDoTipoDeVenda(v.venda), QDate::currentDate(), Resto::SobraNaPrimeira);
    std::vector<Parcela> parcelas;
    for (const Linha& parcela : parcelasDaVenda(v.venda["COD_VEN"].inteiro()))
        if (parcela["SEQUENCIA_CTR"] == 1)  // what was left of a part payment is no other instalment
            parcelas.push_back({parcela["PARCELA_CTR"].inteiro(), parcela["VENCTO_CTR"].data(), parcela["VALOR_CTR"].moeda()});
    return parcelas;
}

}  // namespace

Recibo comprovanteDaVenda(int venda, int largura) {
    const VendaImpressa v(venda);
    Recibo recibo("Comprovante da Venda", largura);
    recibo.empresa(v.empresa);
    poeClienteEItens(recibo, v, cpi12, QString("Qte Descrição dos Produtos").leftJustified(largura - 21) + "UN Unitário Sub-Total");
    recibo.valor("Total Geral do Cupom", v.total);
    recibo.poe(recibo.linha, 1, "(-) Desconto Global");
    recibo.poe(recibo.linha++, largura - 13, (-v.desconto).formata().rightJustified(14));
    recibo.poe(recibo.linha, 1, "VALOR A PAGAR R$", negrito12);
    recibo.poeValor(recibo.linha++, largura - 22, mascaraLarga, v.total - v.desconto, negrito12);
    recibo.traco();
    recibo.escreve("Formas de pagamento", negrito12);
    for (const Linha& pagamento : v.pagamentos) recibo.valor(pagamento["DESCRICAO"].texto().left(20), pagamento["VALOR"].moeda());
    recibo.valor("Troco", v.troco);
    recibo.traco();
    if (largura == 80) poeObservacoes(recibo, v.venda["OBS"].texto());
    recibo.centro("Obrigado pela preferência", cpi12);
    recibo.pula();
    recibo.centro("VOLTE SEMPRE", cpi10);
    recibo.pula();
    recibo.centro("***  SEM VALOR FISCAL  ***");
    recibo.pula(6);
    recibo.escreve(" ");
    if (largura != 80) recibo.encerra();
    return recibo;
}

Recibo pedidoMatricial(int venda) {
    const VendaImpressa v(venda);
    Recibo pedido("Pedido de Venda", 80);
    pedido.caracteresPorPolegada = 10;
    pedido.colunasDoItem = {42, 45, 50, 66, mascaraLarga, mascaraLarga};
    pedido.pula();
    for (const QString& texto : linhasDaEmpresa(v.empresa)) pedido.poe(pedido.linha++, (80 - int(texto.size())) / 2, texto);
    pedido.pula();
    poeClienteEItens(pedido, v, {}, QString("Qte Descrição dos Produtos").leftJustified(44) + "UN        Unitário       Sub-Total");
    pedido.poe(pedido.linha, 1, "Total Geral ");
    pedido.poeValor(pedido.linha++, 66, mascaraLarga, v.total);
    if (v.desconto > 0) {
        pedido.poe(pedido.linha, 1, "(-) Desconto Global");
        pedido.poeValor(pedido.linha++, 66, mascaraLarga, v.desconto);
        pedido.poe(pedido.linha, 1, "Valor a Pagar");
        pedido.poeValor(pedido.linha++, 66, mascaraLarga, v.total - v.desconto);
    }
    pedido.escreve("FORMA DE PAGAMENTO" + v.venda["NOME_TPV"].texto().rightJustified(61));
    pedido.escreve(QString(" PARCELA  VENCIMENTO").leftJustified(74) + "VALOR");
    for (const Parcela& parcela : parcelasDoPedido(v)) {
        pedido.poe(pedido.linha, 2, QString::number(parcela.numero));
        pedido.poe(pedido.linha, 13, formataData(parcela.vencimento, u"dd/mm/yy"));
        pedido.poeValor(pedido.linha++, 66, mascaraLarga, parcela.valor);
    }
    pedido.traco();
    pedido.poe(pedido.linha++, 27, "***  PEDIDO DE VENDA  ***");
    pedido.pula();
    pedido.escreve("   ________________________________        ________________________________");
    pedido.escreve("        ASSINATURA VENDEDOR                        ASSINATURA CLIENTE");
    pedido.pula(6);
    pedido.escreve(" ");
    pedido.encerra();
    return pedido;
}

void imprimeNaoFiscal(const Recibo& recibo) {
    recibo.imprime({.visualiza = LeIni(iniDaEstacao, "ConfiguracaoLocal", "NAO_FISCAL_TELA") == "S"});
}

Relatorio vendaEmA4(int venda) { return documentoDaVenda("Report\\vendaA4.fr3", VendaImpressa(venda)); }

Relatorio pedidoDaVenda(int venda) {
    VendaImpressa v(venda);
    v.troco = 0;
    Relatorio pedido = documentoDaVenda("Report\\Pedido.fr3", v);
    pedido.titulo = pedido.autor = pedido.assunto = "Pedido de Venda";
    return pedido;
}

Relatorio carneDaVenda(int venda) {
    const Tabela parcelas = parcelasDaVenda(venda);
    exige(!parcelas.vazia(), "Venda ainda não gerou parcelas!");
    Relatorio carne("Report\\Vendas\\parcelamento.fr3");
    carne.dados("PARCELAS", parcelas);
    return carne;
}

}  // namespace vendas
