#include "conta_do_quarto.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "platform/base/datas.h"
#include "platform/report/impresso.h"
#include "pos/core/terminal.h"
#include "pos/counter/sale/conta_no_caixa.h"
#include "pos/counter/sale/servico_da_conta.h"
#include "pos/documents/accounts/conta.h"

namespace pos {

namespace {

// A stay that is over keeps the product that it was charged as, whatever became of the room.
Linha leDados(int conta) {
    const Linha dados = leLinha(
        "SELECT C.*, M.DESCRICAO QUARTO, P.COD_PRO, P.NOME_PRO, P.VALOR_PRO, R.REST_HORA_ENTRA, R.REST_HORA_SAI, L.NOME_CLI, L.CNPJ_CLI, "
        "CURRENT_TIMESTAMP(0) AGORA FROM CONTA_CLIENTE C "
        "LEFT JOIN MESAS_ADICIONAIS M ON M.COD_EMP = C.COD_EMP AND M.COD = C.CONTA "
        "LEFT JOIN PRODUTO P ON P.COD_PRO = COALESCE(IIF(C.STATUS = 0, M.COD_PRO, NULL), C.COD_PRO_DIARIA, M.COD_PRO) "
        "LEFT JOIN PARAMETROS R ON R.COD_EMP = C.COD_EMP LEFT JOIN CLIENTE L ON L.COD_CLI = C.COD_CLI "
        "WHERE C.CODIGO = :CONTA AND C.COD_EMP = :CODEMP",
        {{"CONTA", conta}});
    exige(!dados.vazia(), "Conta não encontrada");
    return dados;
}

// `linhas` are those of the account or of its sale, with their TOTAL.
ContaDoQuarto monta(const Linha& dados, const Tabela& linhas, Momento saida, const QString& das) {
    const HorarioDoHotel horario{dados["REST_HORA_ENTRA"].hora(), dados["REST_HORA_SAI"].hora()};
    const QString textoDoHorario = das + formataHora(horario.entrada, u"hh:nn") + " até " + formataHora(horario.saida, u"hh:nn");
    return {.dados = Linha(dados).poe("HORARIO", textoDoHorario),
        .itens = semAsDiarias(linhas, dados).filtra([](const Linha& item) { return !item["CANCELADO"].sim(); }),
        .saida = saida,
        .diarias = contaDiarias({dados["DATA_ABERTURA"].data(), dados["HORA_ABERTURA"].hora()}, saida, horario)};
}

// From its sale, since the counter may have cancelled or added a line, or given a discount.
ContaDoQuarto comoFoiVendida(int conta, const QString& das) {
    const Linha dados = leDados(conta);
    const Linha venda =
        leLinha("SELECT FIRST 1 COD_VEN, TOTAL_VEN FROM VENDAS WHERE COD_CONTA = :CONTA ORDER BY COD_VEN + 0 DESC", {{"CONTA", conta}});
    const auto status = StatusDaConta(dados["STATUS"].inteiro());
    exige(!venda.vazia() && (status == StatusDaConta::Fechada || status == StatusDaConta::EmLimpeza),
        "Impressão da 2º via apenas para os quartos que foram fechados!");

    Tabela vendidos = leTabela(
        "SELECT I.ORDEM, I.COD_PRO, I.QUANT, I.VALOR, I.CANCELADO, P.DESC_CUPOM FROM ITENS_VENDA I JOIN PRODUTO P ON P.COD_PRO = I.COD_PRO "
        "WHERE I.COD_VEN = :COD_VEN ORDER BY I.ORDEM",
        venda);
    vendidos.calcula("TOTAL", totalDoItem);

    ContaDoQuarto vendida = monta(dados, vendidos, {dados["DATA_FECHAMENTO"].data(), dados["HORA_FECHAMENTO"].hora()}, das);
    vendida.cobra(dados["DIARIAS_CALC"].inteiro(), dados["DIARIAS_CORTESIA"].inteiro());
    vendida.totalDiarias = totalDosItens(vendidos) - vendida.consumo();
    vendida.desconto = vendida.subtotal() - venda["TOTAL_VEN"].moeda();
    return vendida;
}

enum class Via { Previa, Paga, Segunda };

void imprime(const ContaDoQuarto& conta, Via via) {
    Relatorio impresso("Report\\FechamentoHotel.fr3");
    impresso.dados("ITENS", conta.itens)
        .registro("EMPRESA", leLinha("SELECT * FROM EMPRESA WHERE COD_EMP = :CODEMP"))
        .registro("DADOS", Linha(conta.dados)
                               .junta({{"DATA_SAIDA", conta.saida.data}, {"HORA_SAIDA", conta.saida.hora},
                                   {"ENTROU_ANTES", conta.diarias.entrouAntes}, {"SAIU_DEPOIS", conta.diarias.saiuDepois},
                                   {"DIARIAS_CALC", conta.diarias.quantas}, {"DIARIAS_CORTESIA", conta.cortesia}}))
        .registro("TOTAIS", {{"CONSUMO", conta.consumo()}, {"DIARIAS_CORTESIA", conta.cortesia}, {"TOTAL_DIARIAS", conta.totalDiarias},
                                {"SUBTOTAL", conta.subtotal()}, {"ADIANTAMENTOS", conta.adiantamentos}, {"DESCONTO", conta.desconto},
                                {"TOTAL_PAGAR", conta.aPagar()}})
        .variavel("PREVIA", via == Via::Previa);

    Terminal atual;
    atual.leArquivos();
    atual.impressao.visualiza |= via != Via::Segunda;
    impresso.margemEsquerda(atual.FRXMargem).imprime(atual.impressao);
}

const bool ligada = (imprimeContaDoQuarto = ImprimeFechamentoHotel, true);

}  // namespace

void ContaDoQuarto::cobra(int dias, int deCortesia) {
    diarias.quantas = dias;
    cortesia = deCortesia;
    totalDiarias = cobradas() * dados["VALOR_DIARIA"].moeda();
}

ContaDoQuarto leContaDoQuarto(int conta) {
    const Linha dados = leDados(conta);
    const Conta lida = leConta(conta);
    ContaDoQuarto doQuarto = monta(dados, lida.itens, {dados["AGORA"].data(), dados["AGORA"].hora()}, "Dás ");
    doQuarto.adiantamentos = lida.totais().adiantamentos;
    doQuarto.cobra(doQuarto.diarias.quantas, 0);
    return doQuarto;
}

void visualizaFechamento(const ContaDoQuarto& conta) { imprime(conta, Via::Previa); }

void ImprimeFechamentoHotel(int conta) { imprime(comoFoiVendida(conta, "Dás "), Via::Paga); }

void segundaViaDoFechamento(int conta) { imprime(comoFoiVendida(conta, "Das "), Via::Segunda); }

}  // namespace pos
