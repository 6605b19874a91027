#pragma once

#include <QObject>

#include "fiscal/nfe-component/componente_nfe.h"
#include "servicos_nfe.h"

enum class DestinoDaNota {
    Autorizada,
    Cancelada,
    Denegada,
    NaoConsta,     // it may be sent again, or its number voided
    OutroArquivo,  // the authority has the key (see Consulta.cStat and Protocolo), but its text is not here
};

// Invoices and the tax authority:
//   nfe.NotasFiscais.Clear();
//   preenche(nfe.NotasFiscais.Add().NFe);
//   nfe.NotasFiscais.Validar();                  // generates and signs too
//   guardaChave(nfe.NotasFiscais[0].Chave());    // before it leaves
//   nfe.WebServices.Envia("1", true);            // authorised and stored, or an exception: see Enviar.Incerto, Denegada()
// An NFC-e that is issued offline gets `Ide.tpEmis = teOffLine`, then GerarNFe, Validar and GravarXML; later that file is loaded and sent.
class TFiscNFe : public QObject, public ComponenteNFe {
    Q_OBJECT

public:
    using QObject::QObject;

    WebServicesNFe WebServices{*this};

    bool Enviar(const QString& lote, bool imprimir, bool sincrono);  // WebServices.Envia, then the printing
    bool EnviarEvento(int lote);                                     // true when the batch was processed: see WebServices.EnvEvento

    // What became of an invoice whose key was kept without a protocol: call it at start-up, and before building that invoice again.
    // The list is left with its stored file, if there is one, which gets its protocol. The authority is asked unless that file has
    // it already; fails when it does not say.
    DestinoDaNota Recuperar(const QString& chave);
    // The keys that left this folder of invoices and whose outcome was never stored, as after a time-out or a power cut.
    QStringList ChavesPendentes() const;

    void registra(const QString& texto) override { emit OnGerarLog(texto); }

signals:
    void OnStatusChange(TStatusFiscNFe status);
    void OnGerarLog(const QString& texto);
    void OnVisualizar(const QString& resposta);  // with Configuracoes.WebServices.Visualizar

private:
    void mudaStatus(TStatusFiscNFe status) override { emit OnStatusChange(status); }
    void visualiza(const QString& resposta) override { emit OnVisualizar(resposta); }
};

QString textoDoStatus(TStatusFiscNFe status);  // for the status window; empty when it shows nothing of its own
