#pragma once

#include <vector>

#include "platform/database/banco.h"

namespace receber {

// GRUPO of the view CHEQUES_POR_GRUPO, which alone decides a cheque's state.
enum GrupoDoCheque { EmAberto = 1, Depositado, Redepositado, Pago, Devolvido, DevolvidoDuasVezes };

// Without WHERE. CHEQUE is C; the rows also have G.GRUPO, NOME_CLI, EMITENTE, NOME_BAN and NOME_CONTA.
inline constexpr char sqlDosCheques[] =
    "SELECT C.*, G.GRUPO, CLI.NOME_CLI, EMI.NOME_CLI EMITENTE, B.NOME_BAN, CC.NOME_CONTA FROM CHEQUE C "
    "LEFT JOIN CHEQUES_POR_GRUPO G ON G.COD_CHE = C.COD_CHE LEFT JOIN CLIENTE CLI ON CLI.COD_CLI = C.COD_CLI "
    "LEFT JOIN CLIENTE EMI ON EMI.COD_CLI = C.COD_EMITENTE LEFT JOIN BANCO B ON B.COD_BAN = C.COD_BANCO "
    "LEFT JOIN CONTAS_CORRENTE CC ON CC.COD_CONTA = C.COD_CONTA";

inline constexpr char porVencimento[] = "C.VENCTO_CHE, C.COD_CHE";
inline constexpr char doClienteOuEmitente[] = "(C.COD_CLI = :CLIENTE OR C.COD_EMITENTE = :CLIENTE)";

// Conditions over :DATAINI and :DATAFIN. The last three go by what happened in the period, whatever happened later.
inline constexpr char abertosNoPeriodo[] = "(G.GRUPO = 1 AND C.VENCTO_CHE BETWEEN :DATAINI AND :DATAFIN)";
inline constexpr char devolvidosNoPeriodo[] = "(C.PRIDEV_CHE BETWEEN :DATAINI AND :DATAFIN OR C.SEGDEV_CHE BETWEEN :DATAINI AND :DATAFIN)";
inline constexpr char pagosNoPeriodo[] = "C.PAGTODEV_CHE BETWEEN :DATAINI AND :DATAFIN";
inline constexpr char depositadosNoPeriodo[] = "(C.PRIDEP_CHE BETWEEN :DATAINI AND :DATAFIN OR C.SEGDEP_CHE BETWEEN :DATAINI AND :DATAFIN)";

// Where the period of those to deposit or pass on begins: with the oldest that waits, unless it was forgotten more than a year ago.
QDate inicioDosAbertos();

// For `leFiltrada`: those that meet the condition and the window's filters.
QString chequesOnde(const QString& condicao, const QString& ordem = porVencimento);

QString abertosNoPeriodoOu(const std::vector<GrupoDoCheque>& devolvidos);  // those of these groups count whatever their due date

// Refuses when its value or a date is no longer the one that was shown, and holds the row.
void exigeChequeComoListado(Transacao& t, const Linha& listado);

// The cheques are rows of `sqlDosCheques`. Each act refuses when another station has moved one of them.

struct Deposito {
    int conta = 0;
    QString nomeDaConta;
    QDate data;
};
void depositaCheques(Transacao& t, const std::vector<Linha>& cheques, const Deposito& deposito);

int repassaCheques(Transacao& t, const Tabela& cheques, const QString& destino, QDate data);  // gives the pass-on's number
void cancelaRepasse(Transacao& t, int repasse);

}  // namespace receber
