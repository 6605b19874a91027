#pragma once

// The printed texts of an account as it is stored now. None asks anything.
namespace pos {

// The check: a gerencial report and, outside a hotel, a receipt; then its COO, CER and this register go to the account (COO 0 without
// a fiscal printer). An account that is closed or being sold is refused before anything prints. Service charge and daily rates come first.
void imprimeConferencia(int conta);
void imprimeConferenciaDoSelfService(int conta);  // as a gerencial report or, without a fiscal printer, as a receipt

// Nothing is printed for an account without client, or on a point that is no delivery slot.
void ImprimeDelivery(int conta);  // address, notes, lines and totals
void ImprimeEntrega(int conta);   // the address alone; refuses with "Pedido já fechado ou cancelado!"

}  // namespace pos
