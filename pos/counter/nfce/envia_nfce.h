#pragma once

#include <QString>

namespace pos {

struct OpcoesDeEnvio {
    bool Mensagens = true;
    bool Reenvio = false;  // a closed sale: offline issue is not offered, and one that was issued offline is sent
};

struct ResultadoDoEnvio {
    bool emitida = false;  // authorised or issued offline, and stored so in VENDAS
    int numero = 0;
    int cStat = 0;  // 0 when the authority gave none; the cashier has then been told why
    QString xMotivo = {};
    bool avisado = false;  // he has been shown cStat and xMotivo too
};

// Gives the sale its invoice, with the number that it needs: the one place that decides it. When the authority says that the number is on
// another invoice, the cashier chooses whether the next one is tried; without messages xMotivo sends the user to "Validar e Enviar".
// All comes from the sale's stored rows: at the counter, from the close that FinalizaCupom has written down.
// Key and number are committed before the invoice leaves. Fails only when the sale or the settings cannot be read.
ResultadoDoEnvio EnviaNFCe(int CodVen, OpcoesDeEnvio opcoes = {});

enum class NotaDaVenda { Nenhuma, Emitida, Incerta };

// For a sale with a key and neither protocol nor OFFLINE: asks what became of that invoice, and stores it when it was authorised.
// Incerta when it may have arrived and the authority does not say. Shows no message and prints nothing.
NotaDaVenda RecuperaNFCe(int CodVen);

// The stored files of authorised invoices that lack their protocol, as one for which the disk had no room. The authority is asked for
// it; without an answer they wait for the next start. Never fails.
void completaArquivosDasNFCe();

void ReimprimeDANFCe(int CodVen);  // from its stored file

}  // namespace pos
