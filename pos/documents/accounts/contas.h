#pragma once

#include "conta.h"

// What changes an account. Each function is one transaction, and asks and prints nothing. Unless it says otherwise, it refuses an
// account that is not open (status 0 or 5) or that a register is selling ("Em recebimento no caixa 2"). A failure is an exception that
// bears the whole message for the user.
namespace pos {

// Locks the account, refuses as above, runs `mudanca` and rewrites TOTAL. `mudanca` may run more than once.
void alteraConta(int conta, const QString& mensagemDeErro, const std::function<void(Transacao&)>& mudanca);
void travaConta(Transacao& t, int conta);
void regravaTotal(Transacao& t, int conta);
Conta leContaLivre(int conta);  // changes nothing, and refuses as above

struct ClienteDaConta {
    int cliente = 0;               // 0 is none
    Currency valor = {};           // the consumption limit; in a hotel the daily rate
    QDateTime saidaPrevista = {};  // of a room; without one, the stored one stays
    int reserva = 0;               // COD_RESERVA: it is taken in, with its advance, in the same transaction
};

struct ContaAberta {
    int conta = 0;
    bool nova = false;  // false: the point had an open account, perhaps just made by another station, and nothing was written
};

// Without a choice a room gets its own daily rate. A point that does not exist is created, as self-service needs.
ContaAberta abreConta(int ponto, const std::optional<ClienteDaConta>& escolha = {});
void AlterarCliente(int conta, const ClienteDaConta& escolha);

// Closes it without a sale (status 1); takes status 0 and 4. A reservation that it has taken in too early is open again, with its advance.
// It refuses one whose lines do not come to `visto` any more: somebody has agreed to lose that much.
void cancelaConta(int conta, std::optional<Currency> visto = {});
inline constexpr char semContaACancelar[] = "Não existe lançamento de mesa selecionado para ser cancelado!";
Currency aDevolverDaConta(int conta);  // what its guest has paid ahead, and gets back then

// In reais. `forma` is FORMASPAGTO. Refuses an empty description, and an amount that is not above 0 or is a barcode.
void lancaAdiantamento(int conta, Currency valor, const QString& descricao, const QString& forma);
void excluiAdiantamento(int conta, const Linha& listado);  // the number of one that has gone is given to the next

void TransporteDelivery(int conta);  // an open one is out for delivery from now on
void gravaObservacaoDaEntrega(int conta, const QString& texto);
void marcaEnderecoImpresso(int conta);               // in any status
void alteraTaxaDeEntrega(int conta, Currency taxa);  // of its client, for his later deliveries too

void gravaHospedes(int conta, const Linha& colunasEditadas);  // HOTEL_ADULTOS, HOTAL_CRIANCAS, HOTAL_BEBES, HOTEL_ACOMPANHANTES

}  // namespace pos
