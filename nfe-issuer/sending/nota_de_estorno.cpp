#include "nota_de_estorno.h"

#include "core/session/recusa.h"
#include "core/session/sessao.h"
#include "nfe-issuer/invoice/nota_fiscal.h"
#include "nota_emitida.h"

namespace {

Linha cabecalhoDoEstorno(Linha nota, const QString& justificativa) {
    nota.junta(
        {{"CHAVE_NFE_ESTORNO", "NFe" + chaveDe(nota)}, {"INFO_ESTORNO", justificativa}, {"TIPO_NOTA_FISCAL", int(TipoDeNota::Estorno)}});
    for (const char* coluna : {"COD_NF", "DATA_SAIDA_NF", "HORA_SAIDA_NF", "CHAVE_ACESSO_NFE", "PROTOCOLO_NFE", "STATUS_TRANSMITIDA",
             "STATUS_RETORNO", "STATUS_CANCELADO", "STATUS_INUTILIZADO", "STATUS_EMAIL", "JUSTIFICATIVA_CANCEL_INUTIL", "CHAVE2",
             "CORRECAO", "DATAVALIDACAO", "DATACANCELAMENTO", "DATAINUTILIZACAO", "ID_INTEG_ONVIO", "MOTIVO_REJEICAO", "COD_VENDA",
             "CODIGO_OUTRA_SAIDA", "CODIGO_OUTRA_ENTRADA"})
        nota.poe(coluna, {});
    return nota;
}

int cfopDoEstorno(int cfop) { return cfop / 1000 == 5 ? 1102 : cfop / 1000 == 6 ? 2102 : cfop; }

}  // namespace

void exigeEstornavel(const Linha& nota) {
    exige(!nota["STATUS_CANCELADO"].sim(), "NFe Cancelada!");
    exigeChaveEProtocolo(nota);
    exigeTransmitida(nota);  // a denied one has both
}

int GeraNotaDeEstorno(int codNF, const QString& justificativa) {
    const Linha origem = leCabecalho(codNF);
    exigeEstornavel(origem);
    Valor codigo;
    const auto copia = [&](Transacao& t) {
        Linha estorno = cabecalhoDoEstorno(origem, justificativa);
        estorno.poe("DATA_EMISSAO_NF", t.agora().date());
        estorno.poe(
            "NUMERO_NOTA_NF", t.valor("SELECT PROXIMO_NUMERO_NOTA(:COD_EMP, :CODIFICACAO_FISCAL, :SERIE_NOTA) FROM RDB$DATABASE", origem));
        codigo = t.insere("NOTA_FISCAL", estorno)["COD_NF"];
        for (Linha item : t.consulta("SELECT * FROM ITENS_NOTA_FISCAL WHERE COD_NF = :COD_NF", origem))
            t.insere("ITENS_NOTA_FISCAL",
                item.junta({{"COD_NF", codigo}, {"COD_CFO", cfopDoEstorno(item["COD_CFO"].inteiro())}, {"VEN_COD_VEN", {}}}));
    };
    comErro("Erro ao duplicar a nota", [&] { escreve(copia); });
    return codigo.inteiro();
}
