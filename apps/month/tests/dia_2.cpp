// Tuesday, 10 March. The office serves the bakery, and puts the stock right; the issuer sends the notes.

#include "backoffice/sales/entry/UFechaVendaRetaguarda.h"
#include "backoffice/sales/service-orders/UPXO_OS.h"
#include "mes.h"
#include "nfe-issuer/manager/UGerenciamentoNFe.h"

using namespace caderno;

namespace {

// Types one row for each item and saves it with "Grava" before the next. The column names are
// handed in because the windows differ: the sale has "COD_PRO" and "QUANT", the service order
// "COD_PROD", the stock correction "Quantidade".
void lanca(Loja& u, const Itens& itens, const QString& doProduto, const QString& daQuantidade) {
    for (const auto& [quantidade, produto] : itens) u.informa({{doProduto, produto.codigo}, {daQuantidade, quantidade}}), u.clica("Grava");
}

void abreOEscritorio(Loja& u) { u.amanhece(segundoDia), u.entraNaRetaguarda(); }

// The answer to a window is laid down before the click that brings it. So the last "Gerar NF" here
// opens "Dados Nota Fiscal", and the one inside the block is pressed in that window.
void geraANota(Loja& u) {
    u.na("Dados Nota Fiscal", [&] {
        u.informa({{"COD_TRA", 1}});
        u.fechara("Registro de Saídas");
        u.clica("Gerar NF"), u.sai();
    });
    u.clica("Gerar NF");
    u.ouviu({"Enviar nota pelo gerenciador de NF-e!"});
}

void vendeATrintaDias(Loja& u, int cliente, const Venda& venda, const std::function<void()>& depoisDeFechada) {
    u.abre("TFrmVenda");
    u.fechara("Situação do Cliente");
    u.informa({{"COD_CLI", cliente}, {"COD_TPV", trintaDias}, {"COD_VEND", vendedora}});
    u.tecla(Key_F6);
    lanca(u, venda.itens, "COD_PRO", "QUANT");
    u.na("Fechamento da Venda", [&] {
        u.informa({{"Desconto (R$)", venda.desconto}});
        u.clica("OK");
        // Both messages must be taken here, before depoisDeFechada: geraANota compares the whole
        // list of messages heard since, and would fail on these two.
        u.ouviu({"Venda atualizada com sucesso.", "Deseja imprimir comprovante não fiscal?"});
        depoisDeFechada();
        u.sai();
    });
    // Only now does "Fechamento da Venda" come, and the block above run.
    u.tecla(Key_F12);
    u.sai();
}

void vendeAPadaria(Loja& u) {
    vendeATrintaDias(u, padaria, paraAPadaria, [&] {
        u.clica("Imprimir Laser");
        u.guardaImpresso("2-venda-a-prazo");
        geraANota(u);
    });
}

// Neither printed nor given a note. The third day finds this sale again by its date and total, so
// both must stay as they are.
void vendeNaContaDaAna(Loja& u) {
    vendeATrintaDias(u, ana, naContaDaAna, [] {});
}

void consertaACafeteira(Loja& u) {
    auto& ordem = *u.abre<TFrmPXO_OS>();
    u.na("Parametrização", [&] { u.digita("\n\n"); });
    // Customer, then seller, each ended by Enter, and one more Enter. The order is that of the
    // fields, since nothing here names them.
    u.na("Abertura de OS", [&] { u.digita(QString("%1\n%2\n\n").arg(padaria).arg(vendedora)); });
    u.tecla(Key_F5);
    lanca(u, ordemDeServico, "COD_PROD", "QUANT");
    ordem.Dados.ComboStatus.focaliza();
    u.tecla(Key_Down), u.digita("pronto\n");  // the arrow opens this list

    ordem.EdtDesconto.focaliza();
    u.na("Fechamento da OS", [&] {
        u.informa({{"Valor da entrada", entradaDaOrdem}, {"Numero de parcelas", 1}, {"Dias entre parcelas", diasDaOrdem}});
        u.fechara("troco");
        u.clica("Finalizar");
    });
    // This click brings "Fechamento da OS", answered above.
    u.clica("Entregar pronto");
    u.ouviu({"Entrega efetuada com sucesso!"});
    u.guardaImpresso("2-ordem-de-servico");
    u.sai();
}

void baixaOsQuebrados(Loja& u) {
    constexpr int saida = 2, loja = 1;
    u.abre("TFrmAcertoEstoque");
    // F6 saves the heading first, and then the rows are typed under it.
    u.informa({{"COD_MOT", saida}, {"CODIGO_LOCAL_ESTOQUE", loja}}), u.tecla(Key_F6);
    lanca(u, quebrados, "COD_PRO", "Quantidade");
    u.sai();
}

void levaAoDeposito(Loja& u) {
    u.abre("TFrmTransfLocaisEstoque");
    u.tecla(Key_F6);
    lanca(u, paraODeposito, "COD_PRO", "QUANT");
    u.sai();
}

// The manager's window is left open on purpose of the next three steps, which press its buttons
// without opening it.
void enviaANotaDaVenda(Loja& u) {
    u.entraNoEmissor();
    u.vaiPara(u.abre<TFrmGerenciamentoNFe>()->DBGrid, "VALOR_TOTAL_NF", paraAPadaria.total());
    u.clica("Validar e Enviar");
    u.guardaImpresso("2-danfe-da-venda");
}

void emite(Loja& u, int cliente, const Itens& itens) {
    u.na("Emissão de Nota Fiscal", [&] {
        u.informa({{"Cliente", cliente}});
        u.digita("\n\n\n");
        // Here a product goes by its barcode, not by its code. Five Enters follow the quantity:
        // one ends it, four pass over what comes after.
        for (const auto& [quantidade, produto] : itens) u.digita(QString("%1\n%2\n\n\n\n\n").arg(produto.barras).arg(quantidade));
        u.tecla(Key_F6);
    });
    u.clica("Emitir NFe");
    u.ouviu({"Enviar a NF-e?"});
}

void digitaUmaNota(Loja& u) {
    emite(u, padaria, notaQueFica);
    u.guardaImpresso("2-danfe-digitado");
}

void cancela(Loja& u) {
    u.clica("Cancelar NF-e");
    u.ouviu({"Tem certeza que deseja cancelar esta nota?"});
}

void digitaOutraECancela(Loja& u) {
    emite(u, ana, notaCancelada);
    // Nothing moves in the list between the two calls, so cancela acts on the row where emite has
    // left it.
    cancela(u);
}

void cancelaANotaDaVenda(Loja& u) {
    u.vaiPara(u.o<TDBGrid>(), "NUMERO_NOTA_NF", 1);
    cancela(u);
}

void geraANotaDeNovo(Loja& u) {
    u.entraNaRetaguarda();
    // The sale is found by its day and total. Its closing window is then used only to make the
    // note: "OK" is not pressed, so the sale is not closed a second time.
    u.abreVenda(segundoDia, paraAPadaria.total());
    u.na("Fechamento da Venda", [&] {
        geraANota(u);
        u.sai();
    });
    u.tecla(Key_F12);
    u.sai();
}

void enviaANotaNova(Loja& u) {
    u.entraNoEmissor();
    // By number, because the cancelled note of the same sale has the same total. Number 1 was the
    // sale's first note, 2 and 3 were typed in the issuer, so the new one is 4.
    u.vaiPara(u.abre<TFrmGerenciamentoNFe>()->DBGrid, "NUMERO_NOTA_NF", 4);
    u.clica("Validar e Enviar");
}

}  // namespace

// The order is part of the test: the steps share one shop, and each finds the records, note
// numbers and open windows that those before it left.
Passos mes::segundoDia() {
    return {
        {"the office opens", abreOEscritorio},
        {"the bakery buys at thirty days, and its NF-e is made", vendeAPadaria},
        {"Ana takes a few things on her account", vendeNaContaDaAna},
        {"the bakery's coffee maker is mended and delivered", consertaACafeteira},
        {"broken biscuits are written off", baixaOsQuebrados},
        {"coffee goes to the storeroom", levaAoDeposito},
        {"the issuer sends the sale's note", enviaANotaDaVenda},
        {"types a second", digitaUmaNota},
        {"types a third, and cancels it", digitaOutraECancela},
        {"cancels the sale's note too", cancelaANotaDaVenda},
        {"the office makes the sale's note again", geraANotaDeNovo},
        {"and the issuer sends it", enviaANotaNova},
    };
}
