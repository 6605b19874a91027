#pragma once

#include "core/common/release/liberacao.h"
#include "documento_a_vender.h"

// What is done to DM.venda. Each operation leaves memory, coupon and database in agreement, or fails and changes nothing.
// None shows a window.
namespace pos {

// Refuses a sale that has or may have an NFC-e: what the authority holds can no longer be changed here.
void exigeSemNota();
void exigeTotalLivre();  // that, and one with an approved card: what was charged would no longer be what is due

// Opens the coupon and records the header, with the client, consumer, seller and sale type that DM.venda holds.
void IniciaVenda();

// The same after poeDocumentoNaVenda, with the document's lines, its fee and the claim on it in one transaction.
// Gives what to tell of the lines that were left out; when none of those that had to be paid is left, it refuses.
QString IniciaVendaDoDocumento(DocumentoAVender documento);

// Gives the item as it now stands at the end of DM.venda.itens; cTotalVenda is the new subtotal.
const ItemVendido& RegistraItem(ItemVendido item);

void CancelaItem(int ordem, const TAuthUser& autor);

// With its instalments, cheques and card receivables, and its pre-sale or whole account; then DM.venda is a new one.
// Refused for a sale that has or may have an NFC-e. Its cards are undone by encerraTEFDaVenda, which the caller calls next.
void CancelaVenda(const TAuthUser& autor);

// What the payment window is to propose for a sale that came in a file.
void InformaPagamentosDoArquivo(int formaPadrao, const std::vector<TFormasC>& formas, const std::vector<TParcelas>& parcelas);

// Who is to owe for the sale, an order's too, as the window that has looked into his credit leaves it.
struct ClienteACredito {
    int codigo = 0;
    Currency saldo = {};
    bool controlaLimite = false, liberado = false;  // released: a supervisor has allowed more than the limit
};
void poeClienteNaVenda(VendaAberta& venda, const ClienteACredito& cliente);

void InformaNotaManual(int numero);  // a handwritten invoice, for the footer of the next coupon; 0 for none
void RetomaDescontoGravado();        // of a resumed sale, whose approved card was charged on it

enum class Retomada {
    Nenhuma,
    Aberta,     // it is in DM.venda and on the coupon again, with all its items
    Concluida,  // its NFC-e had been issued, so its close was completed; DM.venda is a new one
};
struct VendaRetomada {
    Retomada como = Retomada::Nenhuma;
    QString aviso = {};  // for the cashier, when not empty
    int codigo = 0;      // of the one that was concluded
};

// Looks for the sale that this register left unfinished, and ends what it left open on the printer.
VendaRetomada BuscaVendaAberta();

}  // namespace pos
