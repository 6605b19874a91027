#include "conta_corrente.h"

#include "core/session/sessao.h"

int lancaNaConta(Transacao& t, const LancamentoNaConta& lancamento) {
    const auto aparado = [](const QString& texto) { return texto.trimmed().isEmpty() ? Valor() : texto.trimmed(); };
    const Currency valor = lancamento.valor.arredonda(2);
    const Valor codigo = t.procedimento(
        "SP_INSERT_CONTAS_CORRENTE", {lancamento.conta, lancamento.emissao, lancamento.vencimento, aparado(lancamento.cheque), valor,
                                         int(lancamento.situacao), int(lancamento.sentido), aparado(lancamento.historico),
                                         lancamento.tipoDeDocumento, aparado(lancamento.documento), sessao().iEmp})["CODIGO"];
    if (lancamento.centroDeCusto > 0)
        t.insere("LANCAMENTOS_CENTRO_CUSTO", {{"COD_LAN", codigo}, {"COD_CENTRO_CUSTO", lancamento.centroDeCusto}, {"VALOR", valor}});
    return codigo.inteiro();
}

SaldoDaConta saldoDaConta(int conta, QDate antesDe, int empresa) {
    const Linha saldo = leLinha(
        "SELECT SUM(VALOR) TOTAL, SUM(IIF(CONCILIADO_LAN = 0, VALOR, 0)) CONCILIADO "
        "FROM (SELECT IIF(DC_LAN = 1, VALOR_LAN, -VALOR_LAN) VALOR, CONCILIADO_LAN FROM LANCAMENTOS_CONTAS_CORRENTE "
        "WHERE COD_CONTA = :CONTA AND DATAVENC_LAN < :DIA" +
            QString(empresa > 0 ? " AND COD_EMP = :EMPRESA)" : ")"),
        {{"CONTA", conta}, {"DIA", antesDe}, {"EMPRESA", empresa}});
    return {saldo["TOTAL"].moeda(), saldo["CONCILIADO"].moeda()};
}
