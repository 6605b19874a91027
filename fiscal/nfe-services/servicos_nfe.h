#pragma once

#include <optional>

#include "fiscal/nfe-component/evento_nfe.h"
#include "fiscal/nfe-model/codes/service_codes.h"
#include "fiscal/nfe-model/document/nfe_document.h"

class TFiscNFe;
class NotaFiscal;

// Every `Executar` empties the answer first, waits while the windows keep painting, and fails with EFiscNFeComunicacao when no
// answer could be had. A refusal is an answer: false, with `cStat` and `xMotivo`.
struct RespostaDoServico {
    int cStat = 0, cMsg = 0;
    QString xMotivo, xMsg;
    QString Msg;        // xMotivo, and xMsg on a new line
    QString RetornoWS;  // as it came

    QString codigoEMotivo() const { return QString::number(cStat) + "-" + Msg; }
    void le(ElementoXml resposta);
};

class ServicoNFe : public RespostaDoServico {
public:
    explicit ServicoNFe(TFiscNFe& nfe) : nfe_(nfe) {}

protected:
    void limpaResposta() { static_cast<RespostaDoServico&>(*this) = {}; }
    TFiscNFe& nfe_;
};

// Sends the list of invoices. Each is stored before it leaves, and again with its protocol as soon as that arrives.
// Without an answer, or after "duplicate", the key is consulted: the same invoice is never posted twice.
struct TNFeRecepcao : ServicoNFe {
    using ServicoNFe::ServicoNFe;
    QString Lote = "1";
    bool Sincrono = false;
    bool Executar();  // true: authorised, or received with `Recibo`. In a synchronous answer `cStat` is the invoice's own.

    QString Recibo;
    int tMed = 0;  // seconds
    // It may have been authorised (or was, and could not be stored): its number must not be used again before TFiscNFe::Recuperar.
    bool Incerto = false;
    QString ChaveDuplicada;  // after 539, the key under which the authority has that number
    void Clear();
};

struct TNFeRetRecepcao : ServicoNFe {
    using ServicoNFe::ServicoNFe;
    QString Recibo;
    bool Executar();  // true when all are authorised; `cStat` is that of the first invoice that is not, else of the first
    void Clear();
};

// A loaded invoice of that key gets its protocol and is stored. Never ask in a loop: see cStatConsumoIndevido.
struct TNFeConsulta : ServicoNFe {
    using ServicoNFe::ServicoNFe;
    QString NFeChave;  // empty: the first loaded invoice
    bool Executar();   // true when the authority knows the invoice: authorised, cancelled or denied

    QString Protocolo;
    TProcNFe protNFe;
    std::vector<TInfEventoCollectionItem> procEventoNFe;
    bool OutroArquivo = false;  // what the authority has under this key is neither the loaded text nor a stored one
};

struct TNFeStatusServico : ServicoNFe {
    using ServicoNFe::ServicoNFe;
    bool Executar();  // true when in operation

    QDateTime dhRecbto, dhRetorno;
    int tMed = 0;
    QString xObs;
};

// The answer of WebServicesNFe::Inutiliza; TFiscNFe::InutNFe has all its fields.
struct TNFeInutilizacao : RespostaDoServico {
    QString Protocolo, NomeArquivo;  // the full path; the name begins with the 41 digits of the voiding
    bool JaInutilizada = false;
};

// The answer of TFiscNFe::EnviarEvento: `cStat` is the batch's, each event has its own.
struct TNFeEnvEvento : RespostaDoServico {
    struct {
        TInfEventoCollection retEvento;
    } EventoRetorno;
};

struct DocumentoDistribuido {
    QString NSU, schema;
    std::optional<TSchemaDFe> tipo;  // none for a schema that we do not know
    QString chNFe;
    TFiscTipoEvento tpEvento = teNaoMapeado;
    QByteArray XML;
};

// The documents that others issued to the company, from the national environment. After "nothing new" wait an hour.
struct TDistribuicaoDFe : ServicoNFe {
    using ServicoNFe::ServicoNFe;
    int cUFAutor = 0;  // 0: the state of the settings
    QString CNPJCPF;
    QString chNFe, NSU, ultNSU;  // the first that is filled is asked for; the answer moves `ultNSU` on
    bool Executar();             // true for documents and for "nothing new"

    QString maxNSU;
    std::vector<DocumentoDistribuido> docZip;
};

class WebServicesNFe {
public:
    explicit WebServicesNFe(TFiscNFe& nfe)
        : Enviar(nfe), Retorno(nfe), Consulta(nfe), StatusServico(nfe), DistribuicaoDFe(nfe), nfe_(nfe) {}

    TNFeRecepcao Enviar;
    TNFeRetRecepcao Retorno;
    TNFeConsulta Consulta;
    TNFeStatusServico StatusServico;
    TNFeInutilizacao Inutilizacao;
    TNFeEnvEvento EnvEvento;
    TDistribuicaoDFe DistribuicaoDFe;

    // Sends, and fetches the receipt when there is one. True when all are authorised; else it fails, after a refusal with
    // cStat + "-" + xMotivo.
    bool Envia(const QString& lote, bool sincrono);
    const RespostaDoServico& respostaDoEnvio() const;  // of Retorno when that was used, else of Enviar

    // Fails with cStat + "-" + xMotivo when refused. The year has two digits or four.
    void Inutiliza(const QString& cnpj, const QString& justificativa, int ano, int modelo, int serie, int inicial, int final);

private:
    TFiscNFe& nfe_;
};

QString chaveCitadaEm(const QString& motivo);  // the first 44 digits in a row that are an access key; empty when there are none
