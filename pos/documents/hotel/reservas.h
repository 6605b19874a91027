#pragma once

#include "platform/base/tabela.h"

// The reservations of the session's company. They are taken in with the account that they open (`ClienteDaConta::reserva`).
namespace pos {

enum StatusDaReserva { Reservado = 0, ReservaFinalizada = 1, ReservaCancelada = 2 };

// In the minute in which one ends the next can begin.
struct PeriodoDaEstadia {
    Valor entrada, saida;
};

Tabela leReservas(const QString& inicioDoNome, bool somenteReservados);
Tabela reservasDoQuarto(const QString& numero, const PeriodoDaEstadia& periodo, const QString& inicioDoNome);

QString nomeEChegada(const Linha& reserva);  // "HELENA, com entrada em 28/12/2026 14:00"

// COD, DESCRICAO, NOME_PRO, VALOR_PRO of the rooms that no reservation and no guest holds at any moment of the period.
Tabela quartosLivres(const PeriodoDaEstadia& periodo);

// `dados` are further columns of HOTEL_RESERVAS. False, with nothing written, when the room is not free any more.
[[nodiscard]] bool reservaQuarto(int quarto, const PeriodoDaEstadia& periodo, const Linha& dados);

// False when another station has taken it in or cancelled it.
[[nodiscard]] bool cancelaReserva(int reserva);

}  // namespace pos
