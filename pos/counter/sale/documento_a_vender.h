#pragma once

#include "conta_no_caixa.h"
#include "pos/core/dm_pdv.h"

// A pre-sale, a quote or an account on its way into a sale (IniciaVendaDoDocumento, in venda_em_curso.h).
namespace pos {

struct Origem {
    enum Tipo : char { PreVenda = 'P', Orcamento = 'O', Conta = 'C' };  // as VENDAS_ORIGENS has them

    Tipo tipo;
    int codigo = 0;
    bool parcial = false;  // picked items of an account

    QString letra() const { return QChar::fromLatin1(tipo); }
};

struct DocumentoAVender {
    Origem origem;
    Linha cabecalho = {};
    std::vector<ItemVendido> lidos = {};  // all its lines, to find out whether another station has changed them since
    std::vector<ItemVendido> itens = {};  // those to sell
    Currency desconto = {}, taxaDeEntrega = {};
};

inline constexpr char itensAlterados[] = "Outra estação acaba de alterar os itens. Confira-os e tente novamente.";

// Of the company, and still to be sold; 0 when there is none.
int BuscaCodigoPreVenda(const QString& senha);
int BuscaCodigoOrcamento(qint64 numeroDoDAV);

// Refuses one that is closed, or that a register is selling.
DocumentoAVender leDocumento(const Origem& origem);
DocumentoAVender leItensDaConta(int conta, const std::vector<ItemEscolhido>& escolhidos);

void exigeDocumentoLivre(Transacao& t, const Origem& origem);               // the same refusals; its row stays locked
void exigeDocumentoIgual(Transacao& t, const DocumentoAVender& documento);  // that, and it is as it was read

Valor estoqueControlado(int produto);  // in the company; null for dishes, services and kits, which have no balance

// Why a line cannot be sold at this register; empty when it can.
QString recusaDaLinha(const DocumentoAVender& documento, const ItemVendido& item);

// What the document says of the sale, into DM.venda: client, sale type and seller, and all of `lembraDocumento`.
void poeDocumentoNaVenda(const DocumentoAVender& documento);

// Only what VENDAS does not hold: codes, discount, payment form, the account with its check.
void lembraDocumento(const DocumentoAVender& documento);
int formaDoTipoDeVenda(const Valor& tipo);
Linha cabecalhoDe(const Origem& origem);
ContaVendida contaVendida(int conta);  // a whole one, as the coupon names it

}  // namespace pos
