#pragma once

// The payment window "TFrmFechaVenda" and its dialogs work on `DM.venda`. The sale screen opens these by name (`Tela::executa`, no values)
// and shows the sale's client and type anew when they return:
//   "TFrmFormasPagamento"  price table and preselected form
//   "TFrmDadosCliente"     client and sale type; gives back NOME_CLI and NOME_TPV, or the empty row when the client was given up
//   "TFrmConsCheque"       a client's cheques; gives back NOME_CLI and NOME_TPV when one was chosen for the sale
// The first gives back the row of the second when it went on to it.

// What a close needs of the screen that asks for it.
struct TelaDaVenda {
    int modo = 0;  // 0 counter, 1 table or room, 3 selected items
};

// Takes the payment of the open sale; with `DM.venda.fechamento.bVendaRapida` and nothing paid yet, without asking.
// True: the sale is closed, stored and printed, its change was shown and `DM.venda` is a new one.
// False: it is still open, with the payments taken so far. Either way the flags of `DM.venda.fechamento` are cleared. It never throws.
// The same as `Tela::executa("TFrmFechaVenda", {{"MODO", modo}})`, which gives back COD_VEN and TROCO of a closed sale.
bool FechaVenda(const TelaDaVenda& tela = {});
