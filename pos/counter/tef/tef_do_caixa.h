#pragma once

#include <functional>

#include "pos/core/venda_aberta.h"

class QKeyEvent;

// The register's card client. An approved card is a payment of DM.venda and a file in the backup folder; what is stored of its
// sale decides whether it is confirmed or undone.
namespace pos {

using AoTeclar = std::function<void(const QKeyEvent&)>;

void exigeClienteTEF();  // fails for a client that this program cannot talk to

// Charges the payment's card, or consults its cheque, and registers what was approved, which is more with a withdrawal.
// False when nothing was: the cashier has been told why. What is typed meanwhile goes to `aoTeclar`.
bool cobraPorTEF(const PagamentoEfetuado& pagamento, bool cheque, const AoTeclar& aoTeclar = {});

// These tell every failure and throw none; what they could not finish stays for the next time.
// The first gives the notices of the cards it confirmed: in a message box they would hold up the queue.
QStringList encerraTEFDaVenda(int venda);  // once it is closed or cancelled
void retomaTEF();                          // once the sale screen has resumed

QString bandeiraDaNFCe(const QString& administradora);

}  // namespace pos
