// The same Monday, at the counter, from the opening of the day to its closing.

#include "mes.h"
#include "pos/counter/nfce-manager/UGerenciador.h"
#include "pos/counter/payment/testing/tudo_em.h"

using namespace caderno;

namespace {

// Writes an amount as it is typed into a field, with two decimals and no thousands mark. Messages
// and papers are compared with plain formata() instead.
QString digitado(Currency valor) { return valor.formata(u"0.00"); }

void passa(Loja& u, const Itens& itens) {
    for (const auto& [quantidade, produto] : itens) {
        // The quantity goes in before the bar code. For a single unit it is left alone.
        if (quantidade > 1) u.tecla(Key_F6), u.digita(QString::number(quantidade) + '\n');
        u.digita(produto.barras + '\n');
    }
}

void recebeEmDinheiro(Loja& u, const Venda& venda) {
    // The blocks for both windows are given first, and the F5 at the end sets them off. They
    // capture by reference, so that key must be pressed before this function returns.
    u.na("Fechamento da Venda", [&] {
        if (venda.desconto > 0) u.tecla(Key_F4), u.digita('\n' + digitado(venda.desconto) + '\n');
        // This is the cash handed over, which may be more than the price; the change window
        // follows from it.
        u.digita(digitado(venda.emDinheiro)), u.tecla(Key_F5);
    });
    u.na("Troco", [&] { u.tecla(Key_Return); });
    u.tecla(Key_F5);
}

void recebeTudoEm(Loja& u, const QString& forma) {
    // No change window is expected here, since the chosen method takes exactly the total.
    u.na("Fechamento da Venda", [&] { tudoEm(u, forma); });
    u.tecla(Key_F5);
}

// Saves the terminal's settings for both registers. Gravar brings up the NFC-e window, which has
// to be confirmed even when daNFCe is empty and nothing in it changes.
void gravaOTerminal(Loja& u, const Loja::Dados& doCaixa, const Loja::Dados& daNFCe = {}) {
    u.informa(doCaixa);
    u.na("Configuração NFCe", [&] {
        u.informa(daNFCe);
        u.clica("Confirmar");
    });
    u.clica("Gravar");
}

void configuraOTerminal(Loja& u) {
    // Entering the counter, at the end, is what brings up this window the first time, so its
    // answers are given beforehand. The supervisor's password is asked on the way in.
    u.na("Configuração do Terminal", [&] {
        u.na("Supervisor", [&] { u.digita(QString("adm\n") + Loja::senha + '\n'); });
        gravaOTerminal(u, {{"TEF_CAI", "S"}, {"ID_LOJA_TEF", 1}, {"CNPJ da Credenciadora", "01425787000104"}},
            {{"NFCE_ID_TOKEN", SefazDeTeste::idCsc}, {"CSC", SefazDeTeste::csc}});
    });
    u.entraNoCaixa();
}

// Both registers open their day through here, so each begins with the same change in its drawer.
void abreODia(Loja& u) {
    u.abre("TFrmAberturaCaixa");
    u.digita("\n\n" + digitado(suprimento) + "\n\n");
    u.ouviu({"Deseja abrir o Caixa com R$ " + suprimento.formata() + " de suprimento?"});
    u.abre("TFrmVendasCaixa");
}

void vendeADinheiro(Loja& u) {
    passa(u, aDinheiro.itens), recebeEmDinheiro(u, aDinheiro);
    u.guardaImpresso("1-nfce-a-dinheiro");
}

void vendeNoCartao(Loja& u) {
    passa(u, noCartao.itens), recebeTudoEm(u, "CARTAO DE CREDITO");
    u.guardaImpresso("1-cartao");
}

void vendeAPrazo(Loja& u) {
    // Terms and customer are chosen before the goods are passed.
    u.na("Informações do Cliente", [&] { u.digita(QString("%1\n%2\n\n").arg(comEntrada).arg(ana)); });
    u.tecla(Key_F11);
    passa(u, aPrazo.itens);
    // The same window comes up again at the closing of the sale, where Enter alone accepts what
    // was chosen before.
    u.na("Informações do Cliente", [&] { u.digita("\n\n\n\n"); });
    recebeTudoEm(u, "PROMISSORIA");
    u.guardaImpresso("1-a-prazo");
}

void vendeSemInternet(Loja& u) {
    // The authority must be deaf before the sale is received and hear again right after, or the
    // sales that follow would be printed offline too. This one stays pending until acertaAsNotas.
    u.sefaz.diz("* surdo");
    passa(u, semInternet.itens), recebeEmDinheiro(u, semInternet);
    u.sefaz.diz("normal");
    u.ouviu({"Erro ao Enviar Nota", "Deseja Imprimir em modo Offline?"});
    VERIFICA_TEXTO(u.guardaImpresso("1-nfce-offline"), "CONTINGÊNCIA");
}

void serveAMesa(Loja& u) {
    u.tecla(Key_F1);
    u.abre("TFrmMesas");
    // The window comes up twice, for the first table and for the last, so two answers are lined up
    // before F9.
    for (int pergunta = 0; pergunta < 2; ++pergunta) u.na("Criar Mesa", [&] { u.digita("1\n\n"); });  // from table 1 to table 1
    u.tecla(Key_F9);
    u.digita("1\n\n");
    u.ouviu({"Iniciar o Atendimento da Mesa?"});
    // At the table the bar code comes before the quantity, the reverse of the counter's order in
    // passa.
    for (const auto& [quantidade, produto] : naMesa.itens) u.digita(QString("%1\n%2\n").arg(produto.barras).arg(quantidade));
    u.tecla(Key_F5);
    VERIFICA_TEXTO(u.guardaImpresso("1-conferencia-da-mesa"), "TOTAL: " + naMesa.total().formata());

    // The payment windows open inside this one, so the whole receipt is nested in its block, and
    // F6 sets it off.
    u.na("Vendas BV", [&] { recebeEmDinheiro(u, naMesa); });
    u.tecla(Key_F6);
    u.guardaImpresso("1-nfce-da-mesa");
    u.sai();
}

void orcaEVende(Loja& u) {
    u.abre("TFrmDavOrcamento");
    u.digita(QString("%1\n%2\n%3\n").arg(consumidor).arg(vendedora).arg(aVista));
    for (const auto& [quantidade, produto] : orcada.itens) u.digita(QString("%1\n%2\n\n\n\n").arg(produto.barras).arg(quantidade));
    u.tecla(Key_F5), u.sai();

    u.abre("TFrmVendasCaixa");
    // The new database has no quote but this one, so its number is 1.
    u.na("Número do Orçamento", [&] { u.digita("1\n"); });
    u.tecla(Key_O, Qt::ControlModifier);
    recebeEmDinheiro(u, orcada);
    u.guardaImpresso("1-nfce-do-orcamento");
}

void vendeEDesfaz(Loja& u) {
    passa(u, desfeita.itens), recebeEmDinheiro(u, desfeita);
    u.tecla(Key_F1);

    // The sale is picked by its total, so no other sale in the list may have the same.
    u.vaiPara(u.abre<TfrmGerenciador>()->DBGrid, "TOTAL_VEN", desfeita.total());
    u.na("Impressão NFCe", [&] { u.clica("Imprimir"); });
    u.clica("Cancelar NF-e");
    u.ouviu({"Tem certeza que deseja cancelar a NFC-e"});
    u.guardaImpresso("1-nfce-cancelada");
    u.sai();
}

void fazASangria(Loja& u) {
    // With MODO 0 this window takes money out of the drawer; contaAGaveta opens it the same way,
    // just to read the balance.
    u.abre("TFrmEntradaValores", {{"MODO", 0}});
    u.digita(digitado(sangria) + "\npara o cofre\n\n");
    u.ouviu({"Confirma o Valor da Sangria, R$ " + sangria.formata(), "Processo Concluído"});
    u.guardaImpresso("1-sangria");
}

void acertaAsNotas(Loja& u) {
    auto& gerenciador = *u.abre<TfrmGerenciador>();
    // The offline note is sent before the voiding. The number that it gave up stands in the list
    // as a row with a total of zero, which is how it is found; aSefaz expects it to be number 4.
    u.clica("Enviar Notas Pendentes");
    u.vaiPara(gerenciador.DBGrid, "TOTAL_VEN", 0);
    u.clica("Inutilizar Numeração");
    u.ouviu({"Numeração Iutilizada"});
    u.sai();
}

void contaAGaveta(Loja& u) {
    u.abre("TFrmEntradaValores", {{"MODO", 0}});
    u.guardaTela("1-gaveta");
    // The window is left without an amount, so looking at the drawer takes nothing from it.
    QCOMPARE(u.leFigura(), gaveta());
    u.sai();
}

void fechaODia(Loja& u) {
    u.abre("TFrmFechamento");
    u.clica("OK");
    u.ouviu({"Deseja fechar o Caixa?", "Fechamento Concluído!"});
}

// This one workstation plays both, one after the other.
void vendeNoSegundoCaixa(Loja& u) {
    u.abre("TfrmPrincipal");
    // Saving another COD_CAI turns this workstation into register 2, which then opens, sells and
    // closes a day of its own.
    gravaOTerminal(u, {{"COD_CAI", 2}, {"DESC_CAI", "caixa 2"}});
    u.entraNoCaixa();
    abreODia(u);
    passa(u, noSegundoCaixa.itens);
    recebeEmDinheiro(u, noSegundoCaixa);
    u.tecla(Key_F1);
    fechaODia(u);
    u.abre("TfrmPrincipal");
    // The number goes back to 1, or the counter work of the later days would be booked to register
    // 2.
    gravaOTerminal(u, {{"COD_CAI", 1}});
}

}  // namespace

// The order of the sales fixes the numbers of their notes: the offline sale is the fourth and
// gives up number 4, and the cancelled one ends at 8. The conference relies on both, so a sale
// added or moved here changes what it must expect.
Passos mes::primeiroDiaNoCaixa() {
    return {
        {"the terminal is set up for NFC-e and cards", configuraOTerminal},
        {"the day opens with change in the drawer", abreODia},
        {"a sale for cash, with a discount", vendeADinheiro},
        {"a sale by card", vendeNoCartao},
        {"Ana buys on credit, a quarter down", vendeAPrazo},
        {"the authority goes deaf, and a sale is printed offline", vendeSemInternet},
        {"the table is served, checked and paid", serveAMesa},
        {"a quote is written, and sold", orcaEVende},
        {"a customer pays, and thinks better of it", vendeEDesfaz},
        {"money goes to the safe", fazASangria},
        {"the offline note is sent, and the number that it set aside is voided", acertaAsNotas},
        {"the drawer holds what was put in, less what was taken out", contaAGaveta},
        {"the day closes", fechaODia},
        {"a second register opens, sells and closes", vendeNoSegundoCaixa},
    };
}
