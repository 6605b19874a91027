#pragma once

#include "registro_da_nfce.h"

namespace pos {

// What became of an invoice that left, brought into its sale's row.
struct Desfecho {
    enum Tipo {
        Livre,       // the authority has nothing of this sale: it may be built and sent again
        Autorizada,  // and stored so
        Incerta,
        Gasta,  // the number is denied, cancelled, or on another sale's invoice; an open sale has been freed of it
    } tipo;
    int cStat = 0;
    QString xMotivo = {};
    bool semCertificado = false;  // an offline note could not be signed either
};

// Of the key in the row, with DM.NFCe() configured. The authority is asked only when the invoice may have reached it.
Desfecho apuraDesfecho(RegistroDaNFCe& registro, bool vendaAberta);
Desfecho perguntaDesfecho(RegistroDaNFCe& registro, bool vendaAberta);  // when it is known to have reached the authority

// Of the component's first invoice, which has a protocol. With `conferir` it is a stored text, which may be of another sale.
Desfecho acolheProtocolo(RegistroDaNFCe& registro, bool vendaAberta, bool conferir);

Desfecho acolheCancelamento(RegistroDaNFCe& registro, bool vendaAberta, const QString& protocolo);  // of the sale's own invoice

// The stored text of an invoice that will never be authorised: the accountant would get it as a note that is still to be sent.
void descartaTextoSemProtocolo(const QString& chave);

// Hands the authorised file to the accountant. Gives the text of a failure, which concerns neither sale nor invoice.
QString entregaAoContador(RegistroDaNFCe& registro);

}  // namespace pos
