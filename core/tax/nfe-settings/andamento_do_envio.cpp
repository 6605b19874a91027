#include "andamento_do_envio.h"

#include <QPointer>

#include "core/forms/UStatusNfe.h"
#include "fiscal/nfe-services/fisc_nfe.h"

void mostraAndamentoDe(TFiscNFe& nfe) {
    QObject::connect(&nfe, &TFiscNFe::OnStatusChange, &nfe, [janela = QPointer<TFrmStatusNfe>()](TStatusFiscNFe status) mutable {
        if (status == stIdle) delete janela;
        const QString texto = textoDoStatus(status);
        if (texto.isEmpty()) return;
        if (!janela) janela = new TFrmStatusNfe;
        janela->mostra(texto);
    });
}
