#pragma once

#include "fiscal/nfe-model/document/nfe_document.h"
#include "platform/database/banco.h"

namespace pos {

// What a row of VENDAS says of its NFC-e, and every change of that; each is one transaction.
//   key and number, nothing else    it may be on its way, and nobody else takes that number
//   key without number              it was refused, or never left
//   protocol                        authorised
//   OFFLINE                         printed, and to be sent later
// A number that is spent, or may be, without serving its sale moves to a cancelled sale without items, which says why.
class RegistroDaNFCe {
public:
    explicit RegistroDaNFCe(int codigoDaVenda);

    const int venda;
    int serie = 0, numero = 0;
    QString chave;
    bool autorizada = false, offline = false, inutilizada = false, vendaCancelada = false;
    QDateTime dataDaVenda, validacao;

    struct Numero {
        int serie, numero;
    };
    // The first after the register's highest that the authority has not seen, as far as this station knows. Fails when another register
    // has the series.
    Numero proximoNumero() const;
    bool numeroServe() const;  // the one that it has, to no other invoice
    bool emOutraVenda(Numero numero) const;
    // Says so when the sale is older than the database, which each restore renews: it may have got an invoice since the backup.
    QString avisoDeRestauracao() const;

    void reserva(Numero numero, const QString& chave, const TNFe& nota);  // in place of what it had; a voided number is set aside
    void liberaNumero();
    void desisteDoNumero(Transacao& t) const;                        // and of its key: the sale ends without an invoice
    void autoriza(const QString& protocolo, const TNFe& nota);       // with what the document declares
    void afasta(const QString& motivo, const Linha& resposta = {});  // with the columns that hold the authority's answer
    // With a reason, the number that the sale had is set aside at the same time.
    void emiteOffline(Numero numero, const QString& chave, const TNFe& nota, const QString& motivoDeAfastar = {});
    // The invoice and, with it, the sale. Gives what to tell the user of receivables that had to stay; mostly nothing.
    [[nodiscard]] QString cancela(const QString& protocoloDeUso = {});
    void inutiliza(const QString& id);  // the voiding's id takes the key's place; the number stays
    void anotaIntegracao(const QString& id);

private:
    void le(Transacao& t);
    void altera(const std::function<Linha(Transacao&)>& colunas);
    int ultimoNumero(Transacao& t, int daSerie) const;
    void insereAfastada(Transacao& t, const QString& motivo, const Linha& resposta) const;

    int caixa_ = 0;
};

}  // namespace pos
