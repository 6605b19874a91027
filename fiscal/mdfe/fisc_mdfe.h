#pragma once

#include <functional>

#include "fiscal/nfe-component/componente_dfe.h"
#include "fiscal/nfe-services/servicos_nfe.h"
#include "manifesto.h"

struct ProtocoloDoMDFe {
    QString chave, nProt;
    int cStat = 0;
    QString xMotivo;
};

// Manifests and the tax authority:
//   if (temChave) protocolo = mdfe.Recuperar(chave);  // an earlier try may have arrived
//   const QByteArray assinado = mdfe.Preparar(manifesto);
//   guardaChave(manifesto.chave());                   // before it leaves
//   protocolo = mdfe.Enviar(assinado);
// Manifests lie under `Arquivos.PathNFe`. "NFeConfig.ini" overrides the addresses with `Base` in [MDFe.*.1] and [MDFe.*.2].
class TFiscMDFe : public ComponenteDFe {
public:
    std::function<void(const QString& texto)> OnStatusChange;  // what is being waited for; empty at the end

    QByteArray Preparar(const Manifesto& manifesto);  // signed, checked against the schemas and stored
    // Authorised and stored with its protocol. A rejection fails with the authority's code and reason.
    ProtocoloDoMDFe Enviar(const QByteArray& assinado);
    // The same for one that may have left before; nothing when the authority does not know the key.
    std::optional<ProtocoloDoMDFe> Recuperar(const QString& chave);
    RespostaDoServico StatusServico();

    QString arquivoDe(const QString& chave) const;  // whether or not it exists

private:
    struct Servico;
    DocumentoXml pergunta(const Servico& servico, const QByteArray& xml, RespostaDoServico& resposta);
    QString arquivoAoLado(const QString& chave, const QString& resumo) const;
    ProtocoloDoMDFe guardaAutorizado(const QString& chave, ElementoXml manifesto, ElementoXml infProt);
    void mudaStatus(TStatusFiscNFe status) override;
};
