#include "reservas.h"

#include "core/session/sessao.h"
#include "platform/base/datas.h"

namespace pos {

namespace {

const QString reservaNoPeriodo =
    "R.COD_EMP = M.COD_EMP AND R.COD = M.COD AND R.STATUS = 0 AND R.DT_ENTRADA < :SAIDA AND R.DT_SAIDA > :ENTRADA";

// A guest without a departure, or who has stayed beyond it, keeps his room today.
const QString quartoLivre = "NOT EXISTS (SELECT 1 FROM HOTEL_RESERVAS R WHERE " + reservaNoPeriodo +
                            ") AND NOT EXISTS (SELECT 1 FROM CONTA_CLIENTE C WHERE C.COD_EMP = M.COD_EMP AND C.CONTA = M.COD "
                            "AND C.STATUS = 0 AND IIF(C.DT_PREV_SAIDA >= CURRENT_DATE, C.DT_PREV_SAIDA, CAST('TOMORROW' AS TIMESTAMP)) > "
                            ":ENTRADA)";

const QString nomeComeca = "UPPER(COALESCE(R.NOME_RESERVA, '')) STARTING WITH :NOME";

Linha parametros(const PeriodoDaEstadia& periodo) {
    return {{"CODEMP", sessao().iEmp}, {"ENTRADA", periodo.entrada}, {"SAIDA", periodo.saida}};
}

Valor semNulo(const QString& inicioDoNome) { return inicioDoNome.isEmpty() ? Valor("") : Valor(inicioDoNome.toUpper()); }

}  // namespace

Tabela leReservas(const QString& inicioDoNome, bool somenteReservados) {
    return leTabela(
        "SELECT R.*, TRIM(DECODE(R.STATUS, 0, 'RESERVADO', 1, 'FINALIZADA', 'CANCELADA')) SITUACAO FROM HOTEL_RESERVAS R "
        "WHERE R.COD_EMP = :CODEMP AND " +
            nomeComeca + (somenteReservados ? " AND R.STATUS = 0" : "") + " ORDER BY R.DESCRICAO, R.STATUS, R.DT_ENTRADA",
        {{"NOME", semNulo(inicioDoNome)}});
}

Tabela reservasDoQuarto(const QString& numero, const PeriodoDaEstadia& periodo, const QString& inicioDoNome) {
    return leTabela("SELECT R.* FROM MESAS_ADICIONAIS M JOIN HOTEL_RESERVAS R ON " + reservaNoPeriodo +
                        " WHERE M.COD_EMP = :CODEMP AND M.DESCRICAO = :NUMERO AND " + nomeComeca + " ORDER BY R.DT_ENTRADA",
        parametros(periodo).poe("NUMERO", numero.trimmed().rightJustified(6, '0')).poe("NOME", semNulo(inicioDoNome)));
}

QString nomeEChegada(const Linha& reserva) {
    return reserva["NOME_RESERVA"].texto() + ", com entrada em " + formataDataHora(reserva["DT_ENTRADA"].dataHora(), u"dd/mm/yyyy hh:nn");
}

Tabela quartosLivres(const PeriodoDaEstadia& periodo) {
    return leTabela(
        "SELECT M.COD, M.DESCRICAO, P.NOME_PRO, P.VALOR_PRO FROM MESAS_ADICIONAIS M LEFT JOIN PRODUTO P ON P.COD_PRO = M.COD_PRO "
        "WHERE M.COD_EMP = :CODEMP AND M.DELIVERY IS DISTINCT FROM 'S' AND " +
            quartoLivre + " ORDER BY M.DESCRICAO",
        parametros(periodo));
}

bool reservaQuarto(int quarto, const PeriodoDaEstadia& periodo, const Linha& dados) {
    const Linha valores = parametros(periodo).poe("COD", quarto);
    const QString doQuarto = "SELECT M.DESCRICAO FROM MESAS_ADICIONAIS M WHERE M.COD_EMP = :CODEMP AND M.COD = :COD ";
    bool livre = false;
    escreve([&](Transacao& t) {
        // Who books or opens this room waits here, and then sees what the other has stored.
        const Valor descricao = t.valor(doQuarto + "WITH LOCK", valores);
        livre = !t.linha(doQuarto + "AND " + quartoLivre, valores).vazia();
        if (!livre) return;
        t.insere("HOTEL_RESERVAS", Linha(dados).junta({{"COD_EMP", sessao().iEmp}, {"COD", quarto}, {"DESCRICAO", descricao},
                                       {"COD_USU", sessao().iCodUsu}, {"DT_RESERVA", t.agora()}, {"DT_ENTRADA", periodo.entrada},
                                       {"DT_SAIDA", periodo.saida}, {"OBS", ""}, {"STATUS", int(Reservado)}}));
    });
    return livre;
}

bool cancelaReserva(int reserva) {
    int canceladas = 0;
    escreve([&](Transacao& t) {
        canceladas =
            t.altera("HOTEL_RESERVAS", {{"STATUS", int(ReservaCancelada)}}, {{"COD_RESERVA", reserva}, {"STATUS", int(Reservado)}});
    });
    return canceladas > 0;
}

}  // namespace pos
