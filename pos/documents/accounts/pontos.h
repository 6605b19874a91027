#pragma once

#include <optional>

#include "platform/database/banco.h"

// Service points of the session's company: tables, comandas, rooms and delivery slots. An int is always MESAS_ADICIONAIS.COD.
namespace pos {

// CONTA_CLIENTE.STATUS. A point is Fechada while it is free, also after a cancelled sale.
enum class StatusDaConta { Aberta = 0, Fechada = 1, Cancelada = 2, Juntada = 3, EmLimpeza = 4, EmEntrega = 5 };

struct Ponto {
    int COD = 0;
    QString DESCRICAO;  // "000012"
    QString NOME_PRO;   // of a room's daily rate
    bool delivery = false, juntado = false, bloqueado = false;
    StatusDaConta status = StatusDaConta::Fechada;

    QString numero() const;  // "12"
    friend bool operator==(const Ponto&, const Ponto&) = default;
};

// Points in the board's order, delivery slots among them, in one query. The legend judges by a point's newest account of all.
// The query takes :CODEMP.
enum class Legenda { Todos, Livre, Aberto, EmLimpeza, EmEntrega };
QString consultaDosPontos(bool hotel, Legenda legenda);
std::vector<Ponto> pontosDe(const Tabela& consultados);

std::optional<Ponto> buscaPonto(int ponto);
std::optional<Ponto> travaPonto(Transacao& t, int ponto);      // until `t` ends, nobody opens an account there
std::optional<Ponto> travaDestino(Transacao& t, int ponto);    // the same, for an account to come: refuses a point that was joined
std::optional<Ponto> pontoDoNumero(const QString& digitado);   // that very point, joined or not; any text may be given
std::optional<Ponto> pontoQueAtende(const QString& digitado);  // the point, or the one it is joined to
int LocalizaContaCliente(const QString& digitado);             // its code; 0 when there is none
bool RetornaDelivery(const QString& digitado);
StatusDaConta VerificaStatusMesa(int ponto);
Currency ValorDiaria(int ponto);  // the price of the room's product; 0 outside a hotel

// Each is one transaction on the very points given, and passes over those it does not apply to.
void criaPontos(int primeiro, int ultimo, bool delivery);  // those that are missing, of 1 to 9999
void excluiPontos(const std::vector<int>& pontos);         // the free ones; what was joined to them is separated

// Those that are not the target of a join. A point with an account stays as it is, or its bill would be out of reach: gives their numbers.
QStringList juntaPontos(const std::vector<int>& pontos, int destino);
void separaPontos(const std::vector<int>& pontos);
void desmembraPontos(const std::vector<int>& pontos);  // 12 gives 2012, 2012 gives 3012
bool alternaBloqueio(int ponto);                       // true when it is blocked now

// Ends a room's cleaning: its QUARTO_LIMPEZA rows go, and its sold account closes with the dates it has. An open account stays open.
void LiberaQuarto(int ponto);
void LiberaQuarto(Transacao& t, int ponto);

}  // namespace pos
