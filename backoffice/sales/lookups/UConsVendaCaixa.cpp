#include "UConsVendaCaixa.h"

#include "backoffice/sales/printing/segunda_via.h"

using namespace vendas;

namespace {

std::vector<ColunaDaGrade> colunasDasVendas(const QString& forma) {
    return {{"CÓD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"EMP", "COD_EMP"}, {"CAIXA", "COD_CAI"}, {"CUPOM", "CUPOM_FISCAL_VEN"},
        {"TOTAL VENDA", "TOTAL_VEN"}, {forma, "VALOR"}, {"CLIENTE", "NOME_CLI"}, {"OPERADOR", "NOME_USU"}, {"HORA", "HORA"}};
}

}  // namespace

TFrmConsVendaCaixa::Aba::Aba(TFrmConsVendaCaixa* form, const QString& titulo, const QString& sql, std::vector<ColunaDaGrade> colunas)
    : Pagina(form, titulo), sql(sql), DBGrid(this, std::move(colunas)) {
    aoMostrar([form, this] { form->lista(*this); });
}

TFrmConsVendaCaixa::TFrmConsVendaCaixa()
    : Recebimento(this, "Recebimento", recebimentosDoCaixa,
          {{"CÓD.", "COD_CTR"}, {"SEQ.", "SEQUENCIA_CTR"}, {"CAIXA", "CAIXA"}, {"EMP", "COD_EMP"}, {"EMISSÃO", "DATA_CTR"},
              {"DT PAGTO.", "DTPAGTO_CTR"}, {"VENCTO", "VENCTO_CTR"}, {"VALOR", "VALOR_CTR"}, {"DEVOL.", "DEVOLUCAO_CTR"},
              {"VLR PAGO", "VLRPAGO_CTR"}, {"CLIENTE", "NOME_CLI"}, {"ACRES.REC.", "ACRESCIMO_RECEBIDO_CTR"},
              {"DESC.REC.", "DESCONTO_CONCEDIDO_CTR"}, {"ACRESC.", "ACRESCIMO_CTR"}, {"DESC.", "DESCONTO_CTR"}, {"VENDA", "COD_VEN"}}),
      ComDesconto(this, "Vendas c/Desconto", vendasComDesconto,
          {{"COD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"CAIXA", "COD_CAI"}, {"EMP", "COD_EMP"}, {"VL.BRUTO", "BRUTO"},
              {"DESC.", "DESCONTO_VEN"}, {"TOTAL", "TOTAL_VEN"}, {"DESC.(%)", "PERCENTUAL"}, {"CLIENTE", "NOME_CLI"},
              {"OPERADOR", "NOME_USU"}, {"HORA", "HORA"}}),
      Canceladas(this, "Vendas Canceladas", vendasCanceladas,
          {{"CÓD.", "COD_VEN"}, {"DATA", "DATA_VEN"}, {"CAIXA", "COD_CAI"}, {"EMP", "COD_EMP"}, {"CUPOM", "CUPOM_FISCAL_VEN"},
              {"DESCONTO", "DESCONTO_VEN"}, {"TOTAL", "TOTAL_VEN"}, {"CLIENTE", "NOME_CLI"}, {"OPERADOR", "NOME_USU"}, {"HORA", "HORA"}}),
      ItensCancelados(this, "Itens Cancelados", itensCancelados,
          {{"VENDA", "COD_VEN"}, {"PROD.", "COD_PRO"}, {"ORD", "ORDEM"}, {"DESCRIÇÃO DO PRODUTO", "NOME_PRO"}, {"QUANT.", "QUANT"},
              {"VALOR", "VALOR"}, {"TOTAL", "TOTAL"}, {"DESCONTO", "DESCONTO"}, {"DATA", "DATA_VEN"}, {"DATA_HORA", "DATA_HORA_VEN"},
              {"OPERADOR", "NOME_USU"}, {"EMP", "COD_EMP"}}),
      Cheques(this, "Cheques", chequesDoCaixa,
          {{"COD.", "COD_CHE"}, {"CLIENTE", "NOME_CLI"}, {"EMITENTE", "EMITENTE", 16}, {"BANCO", "NOME_BAN"}, {"AGENCIA", "AGENCIA_CHE"},
              {"CONTA", "CONTA_CHE"}, {"NUMERO", "NUMERO_CHE"}, {"EMISSÃO", "EMISSAO_CHE"}, {"VENCTO", "VENCTO_CHE"},
              {"VALOR", "VALOR_CHE"}, {"OBSERVAÇÃO", "OBS_CHE"}, {"COD.VENDA", "COD_VEN"}, {"CAIXA", "COD_CAIXA"},
              {"USUÁRIO", "NOME_USU"}}),
      BtnSegundaVia(this, "2ª &Via Cupom", "", [this] { imprimeSegundaVia(linhaAtual()["COD_VEN"].inteiro(), ValorDoItem::Bruto); }),
      BtnImp(this, "&Imprimir", "", [this] { imprimeNaMatricial(*resumo_); }) {
    DBGridVendas.defineColunas(colunasDasVendas("VALOR"));
    DBGridFormas.aoMudarLinha = [this] { listaVendasDaForma(); };
    Vendas.aoMostrar([this] { listaVendasDaForma(); });
}

void TFrmConsVendaCaixa::busca() {
    totais_ = totaisDoCaixa(filtrosPedidos());
    resumo_ = resumoDoCaixa(totais_, Periodo.TPeriodo::texto(), ComboCaixa.currentText());
    DBGridFormas.carrega(totais_.formas);
    for (Aba* aba : membros<Aba>())
        if (aba->atual()) lista(*aba);
}

void TFrmConsVendaCaixa::listaVendasDaForma() {
    const Linha forma = DBGridFormas.atual();
    DBGridVendas.esvazia();
    DBGridVendas.defineColunas(colunasDasVendas(forma.ou("DESCRICAO", "VALOR").texto()));
    if (forma.vazia() || !Vendas.atual()) return;
    FiltrosDaLista pedidos = filtrosPedidos();
    pedidos.valores.poe("FORMA", forma["COD_FORMA"]);
    carrega(DBGridVendas, vendasDaForma, pedidos);
}

void TFrmConsVendaCaixa::lista(Aba& aba) { carrega(aba.DBGrid, aba.sql, filtrosPedidos()); }

Linha TFrmConsVendaCaixa::linhaAtual() const {
    for (Aba* aba : membros<Aba>())
        if (aba->atual()) return aba->DBGrid.atual();
    return DBGridVendas.atual();
}

void TFrmConsVendaCaixa::acerta() {
    EdtDescontosVendas = totais_.descontosDasVendas;
    EdtDescontosItens = totais_.descontosDosItens;
    EdtVendasCanceladas = totais_.vendasCanceladas;
    EdtItensCancelados = totais_.itensCancelados;
    EdtChequeVista = totais_.chequesAVista;
    EdtChequePrazo = totais_.chequesAPrazo;
    EdtTotalCheque = totais_.chequesAVista + totais_.chequesAPrazo;
    EdtTotalVendas = totais_.vendas;
    EdtRecebimento = totais_.recebimentos;
    EdtTotal = totais_.vendas + totais_.recebimentos;

    const bool temVenda = linhaAtual()["COD_VEN"].inteiro() > 0;
    BtnItens.libera(temVenda);
    BtnSegundaVia.libera(temVenda && Vendas.atual());
    BtnImp.libera(resumo_.has_value());
}

void TFrmConsVendaCaixa::prova() {
    TFrmListaDeVendas::prova();
    for (Aba* aba : membros<Aba>()) lista(*aba);
}

static Tela tela = Tela::de<TFrmConsVendaCaixa>();
