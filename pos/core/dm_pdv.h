#pragma once

#include "core/session/sessao.h"
#include "terminal.h"
#include "venda_aberta.h"

class TFiscNFe;

namespace pos {

class PosseDoCaixa;

inline constexpr char diarioDoPDV[] = "logPDV.txt";

struct FormaDePagamento {
    QString Descricao;  // upper case
    bool USA_TEF = false;
};

// What the point of sale keeps for the whole run. Failures are exceptions that bear the message for the cashier.
class TDM {
    Terminal terminal_;
    VendaAberta venda_;

public:
    const Terminal& terminal = terminal_;
    const VendaAberta& venda = venda_;
    std::unique_ptr<ImpressoraFiscal> ECF;

    // For pos/counter/sale, which keeps memory, coupon and database in agreement. A few windows still write to the sale themselves.
    VendaAberta& vendaParaMudar() { return venda_; }

    void inicia();  // from nothing, for the company and register of sessao(): terminal, coupon and a new sale
    void encerra();
    void ocupaCaixa();                         // until encerra; refuses while another workstation has the register
    QString outraNoCaixa(Transacao& t) const;  // names the workstation that has taken it since, while this one was cut off
    void carregaTerminal();                    // again each time the sale screen opens, so that the back office's changes count
    bool servidorConectado();

    void novaVenda();     // forgets the sale, and loads the defaults
    void BuscaPadroes();  // client, consumer, sale type, seller, price table and payment form of a new sale

    void VendaEspelho(bool espelho);  // kept for later sales; a register fixed to one mode stays in it
    bool espelho() const { return terminal.temImpressora() || (terminal.VendaEspelho && !venda.bNotaNestaVenda); }  // its coupon is enough
    void vendedorDoCaixa(int codigo);  // of this and the next sales
    void SelCli(bool sempre) { terminal_.SelCli = sempre; }

    // The day.
    bool VerificaCaixaAberto();  // it was opened today, closed since or not
    bool CaixaFechado();         // no day is open
    void exigeCaixaAberto();     // that, as a refusal
    bool AbrirCaixaSeFecado();   // asks until it is open or the user gives up
    void VerificaFicha();

    bool VerificaTecla(const QString& letra);
    FormaDePagamento FormaUsaTEF(int forma);
    QString BuscaIndiceForma(int forma);
    QString BuscaDescricaoFormaNaECF(int forma);
    int TabelaPreco(int tipoDeVenda);
    Currency BuscaTrocoVenda(int codigoDaVenda);

    // For the database's audit. It ends with the transaction: call it in the one that holds the update.
    void GravarDadosTrasacaoUsuario(Transacao& t, const QString& usuario, int codigo);

    // Neither ever fails.
    void gravaLOG(const QString& modulo, const QString& acao, const QString& texto, const QString& tabela = {});
    void TextoLog(const QString& texto);

    // The invoice component. It logs to TextoLog and shows its phases in the status window; its DANFE is set by who prints.
    TFiscNFe& NFCe();
    void ConfiguraNFCe();  // before every operation

private:
    void ligaImpressora();

    std::shared_ptr<TFiscNFe> nfce_;
    std::shared_ptr<PosseDoCaixa> posse_;
};

extern TDM DM;

// ":CODEMP" and ":CODCAI" of this register, with further values.
Linha doCaixa(const Linha& valores = {});

}  // namespace pos
