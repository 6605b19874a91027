#include "recibos.h"

#include "listas.h"
#include "platform/base/datas.h"
#include "platform/base/extenso.h"

namespace receber {
namespace {

Relatorio modelo(const QString& arquivo, const QString& fimDoAviso = {}) {
    exigeModelo(arquivo, fimDoAviso);
    return Relatorio("Report\\" + arquivo);
}

QString aparado(const Linha& linha, const char* coluna) { return linha[coluna].texto().trimmed(); }

QString nomeECredito(const Linha& cliente) { return aparado(cliente, "NOME_CLI") + " - " + aparado(cliente, "TIPO_CREDITO_CLI"); }

void completaExtrato(Tabela& abertas, const Linha& cliente) {
    abertas.calcula("PARC", [](const Linha& p) { return p["PARCELA_CTR"].texto().rightJustified(5, '0'); });
    abertas.calcula("VALOR", [](const Linha& p) { return p["LIQUIDO"]; });
    abertas.calcula("VLR_VENCIDO", [](const Linha& p) { return p["DIAS_ATRASO"].inteiro() > 0 ? p["VALOR_CTR"] : Valor(0); });
    abertas.calcula("VLR_VENCER", [](const Linha& p) { return p["DIAS_ATRASO"].inteiro() > 0 ? Valor(0) : p["VALOR_CTR"]; });
    for (const char* coluna : {"ENDRES_CLI", "NUMRES_CLI", "BAIRES_CLI", "CIDRES_CLI", "ESTRES_CLI", "CNPJ_CLI", "CEPRES_CLI"})
        abertas.calcula(coluna, [&](const Linha&) { return cliente[coluna]; });
}

}  // namespace

QString dataPorExtenso(QDate data) { return formataData(data, u"dddd, d 'de' mmmm 'de' yyyy"); }

void exigeModelo(const QString& arquivo, const QString& fimDoAviso) {
    exige(Relatorio::existe("Report\\" + arquivo), "Arquivo " + arquivo + " não encontrado" + fimDoAviso);
}

void imprimeExtrato(const Linha& cliente, Tabela abertas, bool em40Colunas) {
    const Decimal vencido = abertas.filtra([](const Linha& p) { return p["DIAS_ATRASO"].inteiro() > 0; }).soma("TOTAL");
    const Decimal aVencer = abertas.soma("TOTAL") - vencido;
    const QString rua = aparado(cliente, "ENDRES_CLI") + ", " + aparado(cliente, "NUMRES_CLI");
    completaExtrato(abertas, cliente);
    Relatorio extrato = modelo(em40Colunas ? "Extrato_Cliente.fr3" : "Extrato_Contas_Receber.fr3", "!");
    extrato.dados("EXTRATO", std::move(abertas))
        .variavel("EMPRESA", sessao().sRazaoEmpresa.trimmed())
        .variavel("CLIENTE", aparado(cliente, "COD_CLI") + " - " + aparado(cliente, "NOME_CLI"))
        .variavel("ENDERECO", em40Colunas ? rua : rua + " CEP: " + aparado(cliente, "CEPRES_CLI"))
        .variavel("MUNICIPIO", aparado(cliente, "CIDRES_CLI") + " - " + aparado(cliente, "ESTRES_CLI"))
        .variavel("VLR_VENCIDO", vencido.formata(u"0.00"))
        .variavel("VLR_VENCER", aVencer.formata(u"0.00"));
    imprimeRelatorio(extrato, ListaImpressa::NaTela);
}

void imprimeReciboEm40Colunas(const Linha& cliente, const Tabela& recebidas) {
    Relatorio recibo = modelo("ReciboConvenio_40.fr3", "!");
    Tabela pendentes = leTabela(QString("SELECT R.*, R.LIQUIDO VALOR_PENDENTE, %1 FROM PARCELAS_A_RECEBER R WHERE R.COD_CLI = :COD_CLI "
                                        "AND R.DTPAGTO_CTR + 0 IS NULL ORDER BY R.VENCTO_CTR, R.COD_CTR")
                                    .arg(colunaQtdParc),
        cliente);
    if (!parametrosDaEmpresa()["IMPRIMIR_PARCELAS_PENDENTES"].sim()) pendentes.limpa();
    recibo.dados("RECIBO", recebidas)
        .dados("RELPENDENTE", std::move(pendentes))
        .variavel("EMPRESA", sessao().sRazaoEmpresa)
        .variavel("RECEBIMENTO", QDate::currentDate())
        .variavel("CLIENTE", nomeECredito(cliente))
        .variavel("CPF", aparado(cliente, "CNPJ_CLI"))
        .variavel("VALOR", recebidas.soma("VLRPAGO_CTR").formata());
    imprimeRelatorio(recibo, ListaImpressa::NaTela);
}

void imprimeRecibo(const Linha& cliente, const Tabela& recebidas) {
    Relatorio recibo = modelo(recebidas.tamanho() == 1 ? "recibo_contas.fr3" : "recibo_contas_mod2.fr3");
    QStringList numeros;
    for (const Linha& parcela : recebidas)
        numeros << parcela["COD_CTR"].texto().rightJustified(6, '0') + '/' + parcela["SEQUENCIA_CTR"].texto();
    const Currency total = recebidas.soma("VLRPAGO_CTR");
    const Linha empresa = leLinha("SELECT RAZAO_EMP, CID_EMP, EST_EMP FROM EMPRESA WHERE COD_EMP = :CODEMP");
    recibo.variavel("data_extenso", dataPorExtenso(QDate::currentDate()))
        .variavel("valor", total.formata(u"0.00"))
        .variavel("valor_extenso", extenso(total))
        .variavel("numero", numeros.join("; "))
        .variavel("recebido", nomeECredito(cliente))
        .variavel("empresa", aparado(empresa, "RAZAO_EMP"))
        .variavel("local", aparado(empresa, "CID_EMP") + " - " + aparado(empresa, "EST_EMP"));
    imprimeRelatorio(recibo, ListaImpressa::NaTela);
}

}  // namespace receber
