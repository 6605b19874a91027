/*
 * Takes the payment of an order sale: discount, amounts per payment form, the cheques, instalments
 * and card entries behind them, and the final write. Opening the dialog adds up the items and
 * offers the forms; each discount recalculates what is due and offers them again. On OK the
 * amounts are checked, then the dialogs for titles run, and last a single transaction closes the
 * sale. The list doCaixa and the fields in valores run in parallel, index by index, and most
 * methods depend on that. Titles are entered before the closing transaction, so leaving without
 * payment has to remove them again.
 */
#include <deque>

#include "core/common/money/confirmacao.h"
#include "core/common/release/liberacao.h"
#include "pedido.h"
#include "pos/core/leitor.h"
#include "pos/counter/payment-dialogs/dialogos_do_pagamento.h"
#include "pos/counter/payment-dialogs/titulos_da_venda.h"
#include "pos/counter/payment/caminho_do_fechamento.h"
#include "pos/counter/sale/cupom_ecf.h"
#include "pos/counter/sale/fechamento_gravado.h"
#include "pos/documents/quotes/UDocumentoDoCaixa.h"

namespace pos {

namespace {

// Other kinds are dropped here, before any field exists, so they can neither be typed nor reach
// the recorded payment.
Formas formasDoPedido() {
    Formas formas;
    comErro("erro ao buscar as formas de pagamento", [&] { formas = formasDoCaixa(); });
    std::erase_if(formas, [](const Forma& forma) {
        return !QStringList{"DN", "CA", "PI", "CV", "TI", "PR", "CH", "BO"}.contains(forma.TIPO);
    });
    return formas;
}

// A deque leaves its elements where they are when it grows at the end, and the handlers set in the
// constructor hold references to these fields. Field i belongs to form i, so the order must not
// change. The first field alone carries the group title.
std::deque<TCurrencyEdit> camposDasFormas(TForm* form, const Formas& formas) {
    std::deque<TCurrencyEdit> campos;
    for (const Forma& forma : formas)
        campos.emplace_back(form, forma.DESCRICAO, "", Op{.colunas = 2, .grupo = campos.empty() ? "Formas de Pagamentos" : ""});
    return campos;
}

// In the order of the list, the amounts must reach what is due, and none may follow the one that reaches it.
QString recusaDoPedido(const Formas& formas, const VendaAberta& venda) {
    const Currency devido = valorDevido(venda);
    if (const QString recusa = recusaDoExcesso(formas, devido); !recusa.isEmpty()) return recusa;
    // With 72,70 due, 65 in cash and 7 on the card leave 0,70 unpaid and are refused; so are 72,70
    // in cash followed by 10 on the card, since the first line already covers the sale.
    if (sobraLinha(formas, devido) || faltaPagar(venda, formas) > 0) return "Verifique as formas de pagamento";
    // A single card line of 80 for 72,70 passes the checks above, as nothing follows it and
    // nothing is missing. It is refused here because the cards together may not exceed what is
    // due.
    return TotalizaFormasPagamento(formas, "CA") > devido ? "Verifique o total dos cartões" : recusaDoPrazo(formas, devido);
}

}  // namespace

// The payment of the order sale COD_VEN. It gives a row back when the sale was closed.
struct TFrmFechaVendaPED : TForm, SemCodigos {
    Janela janela{this, "Formas Pagamento"};
    // Members are initialised in the order of their declaration: doCaixa must stand before
    // valores, and maximo before BtnMaximo, because their initialisers read them.
    const Formas doCaixa = formasDoPedido();
    const Currency maximo = parametrosDaEmpresa()["DESCONTO_MAXIMO_VENDA"].moeda();
    TCurrencyEdit EdtValorDesconto{this, "Valor (R$)", "", {.colunas = 2, .grupo = "Descontos"}};
    TCurrencyEdit EdtPercentualDesconto{this, "Percentual(%)", "", {.colunas = 2}};
    std::deque<TCurrencyEdit> valores = camposDasFormas(this, doCaixa);
    TFigura EdtTotal{this, "TOTAL"}, EdtTroco{this, "TROCO", TFigura::Escura};
    TBotao BtnOK{this, "&OK", "PgDown", [this] { confirma(); }, {.principal = true}};
    TSair BtnSair{this};
    TBotao BtnTotais{this, "Total Produtos", "F2", [this] { mostraTotais(); }, {.soTecla = true}};
    TBotao BtnMaximo{this, nomeDoDescontoMaximo(maximo), "F3", [this] { descontoMaximo(); }, {.soTecla = true}};
    TBotao BtnComSenha{this, "Desc.c/senha", "F4", [this] { liberaDesconto(); }, {.soTecla = true}};
    TBotao BtnGaveta{this, "Gaveta", "Ctrl+G", AbreGavetaECF, {.soTecla = true}};

    VendaAberta venda;
    QString tipoDeCredito;
    Currency emPromocao, foraDePromocao;
    Currency devido;  // when the forms were offered
    // descontoLivre says whether the discount fields accept input, lancouTitulos whether the title
    // dialogs were started and may have left rows, and escolheu whether an amount was changed, in
    // which case a new offer must respect the user's split.
    bool descontoLivre = false, lancouTitulos = false, escolheu = false;
    int apontada = 0;  // the form that an arrow or a click went to last; Enter only passes over them

    TFrmFechaVendaPED() {
        // An amount typed in R$ replaces the percentage, which is cleared so that the two fields
        // don't show different discounts.
        EdtValorDesconto.aoSair([this] {
            concede([this] { return descontoPorValor(EdtValorDesconto, venda); }, EdtValorDesconto);
            EdtPercentualDesconto.limpa();
        });
        EdtPercentualDesconto.aoSair([this] { concedePercentual(); });
        for (TCurrencyEdit& campo : valores) {
            campo.confere([this, &campo] { return recusaDoValor(campo, venda, DM.terminal); });
            campo.aoMudar([this] { escolheu = true; });
        }
        // This covers the two discount fields as well as the payment forms. The focus has to move
        // first, because aponta looks at the field that holds it afterwards.
        for (TCurrencyEdit* campo : membros<TCurrencyEdit>()) {
            campo->tecla("Up", "", [this] { focusNextPrevChild(false), aponta(); });
            campo->tecla("Down", "", [this] { avanca(), aponta(); });
        }
    }

    // Cancelled items are left out, and the rest is split by promotion because a percentage
    // discount counts on the part outside it. An order of 72,70 may hold 34,90 in promotion and
    // 37,80 outside; 10% then takes off 3,78, not 7,27.
    void abre(const Linha& recebidos) override {
        const Linha gravada = leLinha(
            "SELECT V.COD_VEN, V.COD_CLI, V.COD_TPV, V.DESC_PESSOA_AUTORIZADA, C.TIPO_CREDITO_CLI FROM VENDAS V "
            "LEFT JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE V.COD_VEN = :COD_VEN",
            recebidos);
        venda.iCodVenda = gravada["COD_VEN"].inteiro();
        venda.iCodClienteVenda = gravada["COD_CLI"].inteiro();
        venda.autoriza(gravada["DESC_PESSOA_AUTORIZADA"].texto());
        venda.iCodTipoVenda = gravada["COD_TPV"].inteiro();
        tipoDeCredito = gravada["TIPO_CREDITO_CLI"].texto().trimmed();
        for (const Linha& item : pedido().itens(venda.iCodVenda))
            if (!item["CANCELADO"].sim()) (item["PRODUTO_PROMOCAO"].sim() ? emPromocao : foraDePromocao) += liquidoDoItem(item);
        venda.cTotalVenda = emPromocao + foraDePromocao;
        // Only an explicit N locks the discount from the start; any other content of the parameter
        // leaves it open.
        descontoLivre = parametrosDaEmpresa()["DESCONTO_TOTAL_VENDA"] != "N";
        ofereceFormas();
    }

    void acerta() override {
        EdtValorDesconto.libera(descontoLivre);
        EdtPercentualDesconto.libera(descontoLivre);
        BtnMaximo.libera(maximo > 0);
        EdtTotal = valorDevido(venda);
        const auto legivel = [this](const auto& campo) { return recusaDoValor(campo, venda, DM.terminal).isEmpty(); };
        const bool legiveis = std::ranges::all_of(valores, legivel);
        // Change is the shortage with its sign turned: 80 typed for 68,92 is short by -11,08, so
        // 11,08 is shown. A positive shortage shows as a negative figure. While some amount is
        // refused by its own check, the sum is not taken and a default Currency stands here.
        EdtTroco = legiveis ? -faltaPagar(venda, digitadas()) : Currency();
    }

    // Only focus gained by mouse counts as pointing at a form. The arrows call aponta themselves,
    // and focus moved by Enter or by the program has to leave apontada alone. The event still goes
    // on to the base class.
    bool eventFilter(QObject* alvo, QEvent* evento) override {
        if (evento->type() == QEvent::FocusIn && static_cast<QFocusEvent*>(evento)->reason() == Qt::MouseFocusReason) aponta();
        return TForm::eventFilter(alvo, evento);
    }

    Acao comoVoltar() override {
        // The value is captured now, when the action is made, and put back when the action runs.
        return [this, antes = escolheu] { escolheu = antes; };
    }

    // Compares addresses, since the focus is known as a widget and not as an index. When it rests
    // on something other than a payment field, such as a discount, the form pointed at before
    // stays.
    void aponta() {
        const auto linha = std::ranges::find(valores, comTeclado(), [](const TCurrencyEdit& campo) { return &campo; });
        if (linha != valores.end()) apontada = doCaixa[size_t(linha - valores.begin())].CODIGO;
    }

    // An unpaid sale leaves nothing to be collected.
    void fecha() override {
        if (!lancouTitulos) return;
        acao([this] {
            // After a successful payment the sale has payment rows and no longer counts as open,
            // so its titles stay. Without this test, closing the dialog would delete the titles of
            // the sale just paid.
            if (pedido().estaAberto(venda.iCodVenda)) escreve([this](Transacao& t) { excluiTitulosDaVenda(t, venda.iCodVenda); });
        });
    }

    // Copies the forms and fills in the typed amounts. Hidden fields are included; ofereceFormas
    // sets them to zero so they add nothing.
    Formas digitadas() const {
        Formas formas = doCaixa;
        for (size_t i = 0; i < formas.size(); ++i) formas[i].VALOR = valores[i].quantia();
        return formas;
    }

    // Works out again which forms may be used and what each holds. With a discount, the first form
    // offered gets the whole amount due and the others zero. If the user had already chosen,
    // comAEscolha then brings that split over to the new amount: 72,70 on the credit card becomes
    // 65,14 there after a discount of 7,56, instead of moving to cash.
    void ofereceFormas() {
        Formas oferecidas = formasOferecidas(doCaixa, tipoDeCredito, venda);
        if (venda.cDescontoVenda > 0)
            for (Forma& forma : oferecidas) forma.VALOR = &forma == &oferecidas.front() ? valorDevido(venda) : 0;
        // The exchange gives back the amount the present fields were filled for and stores the new
        // one for the next round. digitadas must be read before the loop below overwrites the
        // fields.
        const Currency devidoAntes = std::exchange(devido, valorDevido(venda));
        if (escolheu) oferecidas = comAEscolha(std::move(oferecidas), digitadas(), devidoAntes, devido);
        for (size_t i = 0; i < doCaixa.size(); ++i) {
            const auto oferecida = std::ranges::find(oferecidas, doCaixa[i].CODIGO, &Forma::CODIGO);
            valores[i].mostra(oferecida != oferecidas.end());
            valores[i] = oferecida != oferecidas.end() ? oferecida->VALOR : 0;
        }
        vaiParaAsFormas();
    }

    void vaiParaAsFormas() {
        if (const auto primeira = std::ranges::find_if(valores, &Peca::visivel); primeira != valores.end()) primeira->focaliza();
    }

    // Once a discount was entered, another needs the supervisor's password.
    void concede(const std::function<Currency()>& desconto, Campo& digitado) {
        try {
            // If the calculation throws, the assignment does not happen and the earlier discount
            // remains. The error is thrown on as a refusal tied to the field that was typed in.
            venda.cDescontoVenda = desconto();
        } catch (const Erro& erro) {
            throw Recusa(erro.texto(), &digitado);
        }
        // The discount must already be in venda, because formasOferecidas judges the forms by it.
        // When none is left, the discount goes back to zero before the forms are offered again, so
        // the sale can still be paid in full.
        if (venda.cDescontoVenda > 0 && formasOferecidas(doCaixa, tipoDeCredito, venda).empty()) {
            venda.cDescontoVenda = 0;
            EdtPercentualDesconto.limpa();
            informa("Formas de Pagamento não concedem desconto");
        }
        EdtValorDesconto = venda.cDescontoVenda;
        descontoLivre = false;
        ofereceFormas();
    }

    void concedePercentual() {
        concede([this] { return descontoPorPercentual(EdtPercentualDesconto, foraDePromocao, venda); }, EdtPercentualDesconto);
    }

    // Fills in the percentage and takes the same path as a typed one. With 20% as the maximum and
    // 37,80 outside promotion this gives 7,56; with nothing outside promotion there is no base to
    // calculate on.
    void descontoMaximo() {
        if (foraDePromocao <= 0) return;
        EdtPercentualDesconto = maximo;
        concedePercentual();
    }

    void liberaDesconto() {
        if (!pedeSenhaDeLiberacao(MotivoDaLiberacao::Desconto, maximo)) return;
        descontoLivre = true;
        EdtPercentualDesconto.focaliza();
    }

    void mostraTotais() { Tela::executa("TFrmTotalProdutos", {{"PROMOCAO", emPromocao}, {"FORA_PROMOCAO", foraDePromocao}}); }

    // Asks when the user went to a form by arrow or click but left it without a value, for
    // instance PIX at 0,00 while cash holds everything. Any changed amount counts as a choice and
    // skips the question. A No ends in a refusal at that field; a Yes clears apontada, so a
    // further OK does not ask again.
    void exigeFormaApontada(const Formas& formas) {
        const QString duvida = escolheu ? QString() : duvidaDaFormaSemValor(formas, apontada);
        if (duvida.isEmpty()) return;
        const auto linha = std::ranges::find(formas, apontada, &Forma::CODIGO) - formas.begin();
        exige(pergunta(duvida, "Atenção", Resposta::Nao), "", valores[size_t(linha)]);
        apontada = 0;
    }

    // A typing slip such as 7270 for 72,70 would hand out 7.197,30 in change, so the user must
    // agree first. comValor is dereferenced unchecked: there is only a doubt when PIX exceeds what
    // is due, which means at least one field is above zero.
    void exigeTrocoDoPix(const Formas& formas) {
        const QString duvida = duvidaDoTrocoDoPix(TotalizaFormasPagamento(formas, "PI"), valorDevido(venda));
        if (duvida.isEmpty()) return;
        const auto comValor = std::ranges::find_if(valores, [](const TCurrencyEdit& campo) { return campo > 0; });
        exige(pergunta(duvida, "Atenção", Resposta::Nao), "", *comValor);
    }

    // The order matters: amounts are checked before the title dialogs open, and so is whether the
    // sale is still open, as another till may have paid or cancelled it meanwhile. If a dialog is
    // abandoned, this one stays for another try. The row is handed back only after the write,
    // since the caller reads it as proof of payment.
    void confirma() {
        confereCampos();
        const Formas formas = digitadas();
        exigeFormaApontada(formas);
        vaiParaAsFormas();
        const QString recusa = recusaDoPedido(formas, venda);
        exige(recusa.isEmpty(), recusa);
        exigeTrocoDoPix(formas);
        exige(pedido().estaAberto(venda.iCodVenda), pedido().textos.naoEstaAberto);
        if (!lancaTitulos(formas)) return;
        comErro("Erro ao Atualizar a Venda", [&] { escreve([&](Transacao& t) { grava(t, formas); }); });
        devolve(pedido().chaveDe(venda.iCodVenda));
    }

    bool lancaTitulos(const Formas& formas) {
        const auto total = [&](const char* tipo) { return TotalizaFormasPagamento(formas, tipo); };
        // Set before the first dialog, because one may have stored its titles when the next is
        // abandoned; fecha then knows that there may be something to remove.
        lancouTitulos = true;
        if (total("CH") > 0 && parametrosDaEmpresa()["LANCAR_CHEQUE_CAIXA"].sim() && !LancaCheques(venda, total("CH"))) return false;
        if (total("PR") > 0 && !LancaParcelas(venda, total("PR"), true)) return false;
        return total("CA") <= 0 || LancaCartoes(venda, total("CA"));
    }

    void grava(Transacao& t, const Formas& formas) const {
        // The lock comes before the reading and writing, so that two tills cannot both close the
        // same sale.
        pedido().trava(t, venda.iCodVenda);
        // Works on a copy: a failed write leaves the dialog's own sale as it was for the next try.
        // The discount enters as a negative adjustment and the change as a positive amount, so
        // 3,78 off becomes -3,78 and a shortage of -11,08 becomes 11,08.
        VendaAberta paga = venda;
        const Linha cliente = t.linha("SELECT NOME_CLI, CNPJ_CLI FROM CLIENTE WHERE COD_CLI = :C", {{"C", venda.iCodClienteVenda}});
        paga.sNomeClienteVenda = cliente["NOME_CLI"].texto();
        paga.sDocumentoClienteVenda = cliente["CNPJ_CLI"].texto();
        paga.cDescAcrescCupom = -venda.cDescontoVenda;
        paga.cTroco = -faltaPagar(venda, formas);
        for (const Forma& forma : formas) paga.PagamentosEfetuados.push_back({.CODFORMA = forma.CODIGO, .VALOR = forma.VALOR});
        gravaFechamento(t, paga, false);
        concluiFechamento(t, venda.iCodVenda);

        // What an earlier try left of a kind that this one does not pay with would be paid twice.
        if (TotalizaFormasPagamento(formas, "CH") == 0) excluiCheques(t, venda.iCodVenda);
        if (TotalizaFormasPagamento(formas, "PR") == 0) DeleteParcelas(t, venda.iCodVenda);
        if (TotalizaFormasPagamento(formas, "CA") == 0) excluiCartoes(t, venda.iCodVenda);
    }
};

static Tela tela = Tela::de<TFrmFechaVendaPED>().exemplo([] { return exemploDoCaixa().poe("COD_VEN", 2); });

}  // namespace pos
