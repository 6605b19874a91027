// Still 1 April, on the restored database. Each figure is read from its own screen, paper or file, and must be the ledger's.

#include <QRegularExpression>

#include "backoffice/receivables/receiving/UContasRecRec.h"
#include "backoffice/sales/lookups/UConsVendaCaixa.h"
#include "catalog/products/UCadProduto.h"
#include "fiscal/sped-engine/testing/sped_leitor.h"
#include "mes.h"
#include "nfe-issuer/manager/UGerenciamentoNFe.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "platform/files/arquivo_zip.h"
#include "pos/counter/nfce-manager/UGerenciador.h"
#include "tools/sefaz/arquivo_da_sefaz.h"

using namespace caderno;

namespace {

// The amounts that a pattern finds in a text; each "#" stands for one, and the last of a match counts.
Currency somaEm(const QString& texto, QString padrao) {
    Currency soma;
    // A figure needs a decimal comma, so 1.234,50 is found and a bare 12 is not. The pattern comes
    // by value because replace changes it in place.
    const QRegularExpression forma(padrao.replace('#', R"((\d[\d.]*,\d+))"));
    // The last group wins, so in "TOTAL # # #" the third column is summed. Alternatives written
    // after the "#" must therefore be non-capturing, or the word would be read as the amount. A
    // pattern without a match adds nothing.
    for (const auto& achado : forma.globalMatch(texto)) soma += Currency::deTexto(achado.capturedTexts().last());
    return soma;
}

// Prints a report for March and keeps the paper under the prefix "5-". Its text goes back to the
// caller, and papel can read the same paper again in a later step.
QString relatorioDoMes(Loja& u, const QString& tela, const QString& nome, const QString& botao = "Visualizar") {
    u.abre(tela);
    u.periodo(inicioDoMes, fimDoMes), u.clica(botao), u.sai();
    return u.guardaImpresso("5-" + nome);
}

QString papel(const QString& nome) { return textoCorridoDoPdf(Loja::guardado(nome + ".pdf")); }

// Stock

void oEstoque(Loja& u) {
    // The steps share one session. This one enters the back office, and those that follow stay
    // there until asDividasNoCaixa goes to the counter.
    u.entraNaRetaguarda();
    const QString inventario = papel("4-inventario");
    Currency aoCusto;
    for (const Produto& produto : mercadorias) {
        // The expected balance comes from the test's own data, and the product's page, its
        // statement and the inventory are each held against it.
        const Currency digitado = estoque(produto);
        aoCusto += digitado * produto.custo;
        QCOMPARE(u.abre<TFrmCadProduto>({{"COD_PRO", produto.codigo}})->edtEstAtual.quantia(), digitado);
        u.tecla(Key_F7), u.sai();

        u.abre("TFrmExtratoEstoque");
        u.informa({{"Produto", produto.codigo}, {"A partir de", primeiroDia}}), u.clica("OK");
        // Ctrl+End moves to the last movement, whose SALDO is the closing balance; atual() reads
        // the row that has the cursor.
        u.o<TDBGrid>().focaliza(), u.tecla(Key_End, Qt::ControlModifier);
        // The code in the name keeps one product's picture from replacing another's.
        u.guardaTela("5-extrato-do-produto-" + QString::number(produto.codigo));
        QCOMPARE(u.o<TDBGrid>().atual()["SALDO"].moeda(), digitado);
        // It is worked out backwards from the balance, so a movement that it has lost shows only in its opening line.
        QCOMPARE(u.o<TDBGrid>().linhas()[0]["SALDO"].moeda(), Currency());
        u.sai();

        // Two figures follow the unit, and the second, as the last group, is the quantity
        // compared.
        QCOMPARE(somaEm(inventario, produto.nome + " UN # #"), digitado);
    }
    // The grand total is checked against quantity times cost, added up over the loop, so a wrong
    // cost shows even where the quantities agree.
    QCOMPARE(somaEm(inventario, "TOTAL GERAL: #"), aoCusto);
}

// Sales

void aVendaLiquida(Loja& u) {
    // The report counts the typed note among the sales, while vendido() does not, so its price
    // comes off before the two are compared.
    QCOMPARE(somaEm(relatorioDoMes(u, "TFrmRelVendas", "vendas"), R"(Venda Líquida R\$ #)") - notaQueFica.preco(), vendido());
}

void porCaixa(Loja& u) {
    auto& consulta = *u.abre<TFrmConsVendaCaixa>();
    u.periodo(inicioDoMes, fimDoMes);
    const Currency doSegundo = noSegundoCaixa.total();
    // The cancelled sale was made at register 1, so register 2 must show zero there. Register 1 is
    // expected to have whatever the other did not sell. Only the first tuple is spelt out, since
    // it fixes the type of the second.
    for (const auto& [caixa, vendas, canceladas] :
        {std::tuple{"CAIXA 2", doSegundo, Currency()}, {"CAIXA 1", vendido() - doSegundo, desfeita.total()}}) {
        u.informa({{"Caixa", caixa}});
        u.clica("OK");
        QCOMPARE(u.leFigura(), vendas);
        QCOMPARE(consulta.EdtVendasCanceladas.quantia(), canceladas);
    }
    // Register 1 comes last in the loop, so it is the one in the picture.
    u.guardaTela("5-vendas-por-caixa");
    u.sai();
}

void porFormaDePagamento(Loja& u) {
    const QString resumo = relatorioDoMes(u, "TFrmRelResumoVendas", "vendas-por-forma");
    QCOMPARE(somaEm(resumo, "TOTAL #"), vendido());
    // Cash is listed as handed over, not as charged. For a sale of 18,00 paid with 20,00, the 2,00
    // of change has to come off to get back to the price.
    QCOMPARE(somaEm(resumo, "(?:DINHEIRO|CREDITO|PROMISSORIA) #") - somaEm(resumo, "Troco #"), vendido());
    // Ana's sale on credit counts in full, down payment included, because the counter received the
    // whole of it as PROMISSORIA.
    QCOMPARE(somaEm(resumo, "PROMISSORIA #"), aPrazo.total() + paraAPadaria.total() + naContaDaAna.total());
}

void porSecao(Loja& u) {
    const QString resumo = relatorioDoMes(u, "TFrmRelVendasSecao", "vendas-por-secao");
    QCOMPARE(somaEm(resumo, "Total: #"), vendido());
    // OFICINA is the section that the owner adds on the first day, in poeOsPrecos.
    QCOMPARE(somaEm(resumo, "OFICINA #"), vendidoNaOficina());
}

void cadaVenda(Loja& u) {
    // The text is cut at TOTAIS, or the report's closing totals would be added to its last sale.
    const QString relatorio = relatorioDoMes(u, "TFrmRelVendas", "vendas-detalhadas", "Detalhado").section("TOTAIS", 0, 0);
    // The lookahead consumes just the space, so every piece after a cut still begins with its sale
    // number. In "... 7 02/03/2026 ..." the cut falls before the 7.
    const QStringList impressas = relatorio.split(QRegularExpression(R"( (?=\d+ \d\d/03/2026 ))"));
    for (const Venda& venda : vendasValidas()) {
        // A sale is found by its total, so no two valid sales may have the same one, or their
        // pieces would be joined. The space in front keeps 12,00 from matching 112,00.
        const QString impressa = impressas.filter(' ' + venda.total().formata() + " Cód Prod.").join(' ');  // of one page or two
        QVERIFY2(!impressa.isEmpty(), qPrintable("The report has no sale of " + venda.total().formata()));
        // The first word of the piece is the sale number, which opens that sale's own window. The
        // discount is read there because the lines are printed before it is taken off.
        u.abre("TFrmDadosVenda", {{"COD_VEN", impressa.section(' ', 0, 0).toInt()}});
        const Currency desconto = u.le("Desconto");
        u.sai();
        // A line's amount is the figure that comes after two numbers with three decimals; the
        // pattern starts inside the first of them.
        QCOMPARE(somaEm(impressa, R"(,\d{3} \d+,\d{3} #)") - desconto, venda.total());
        // In this report the amount stands before its payment method, the reverse of the summary,
        // so the group of names must not capture.
        QCOMPARE(somaEm(impressa, "# (?:DINHEIRO|CARTAO|PROMISSORIA)") - somaEm(impressa, "# TROCO"), venda.total());
    }
}

// Debts, on a day when both customers are late

const std::pair<int, Currency> dividas[] = {{ana, dividaDaAna()}, {padaria, dividaDaPadaria()}};

void asDividasNoEscritorio(Loja& u) {
    u.abre("TFrmRelCTR");
    u.periodo(inicioDoMes, fimDoMes.addMonths(1));  // by due date
    u.clica("Visualizar");
    u.sai();
    // The report is printed once, before the loop, and then searched for both customers.
    const QString relatorio = u.guardaImpresso("5-a-receber");
    for (const auto& [cliente, divida] : dividas) {
        u.abre("TFrmFichaCliente");
        u.informa({{"Cliente", cliente}}), u.clica("OK");
        QCOMPARE(u.le("PENDENCIAS"), divida);
        u.sai();

        auto& recebimento = *u.abre<TFrmContasRecRec>();
        // The customer's number and Enter bring up the debt. The window is left without receiving
        // anything, so the later checks find the same balance.
        u.digita(QString::number(cliente) + '\n');
        QCOMPARE(recebimento.LLiquido.quantia(), divida);
        u.sai();

        // The lazy match stops at the first Sub Total after the customer's heading, and its third
        // figure counts. The space before the number keeps customer 1 from being found in 11.
        QCOMPARE(somaEm(relatorio, QString(" %1 - [A-Z].*?Sub Total # # #").arg(cliente)), divida);
    }
}

void asDividasNoCaixa(Loja& u) {
    u.entraNoCaixa();
    u.abre("TFrmAberturaCaixa");
    // Nothing but Enter is typed, so the day opens without change in the drawer, and the question
    // is not the one that abreODia gets.
    u.digita("\n\n\n\n");
    u.ouviu({"Deseja abrir o Caixa sem suprimento?"});
    u.abre("TFrmVendasCaixa");
    for (const auto& devedor : dividas) {
        // What to do in the window is given before F11, the key that brings it up.
        u.na("Informações do Cliente", [&] {
            u.informa({{"Cliente", devedor.first}});
            QCOMPARE(u.le("Saldo Devedor"), devedor.second);
            u.sai();
        });
        u.tecla(Key_F11);
    }
    // The counter steps press F1 before they turn from the sales screen to another window.
    u.tecla(Key_F1);
}

// Bank and card

void oBanco(Loja& u) {
    constexpr int caixaGeral = 1;
    u.abre("TFrmExtratoCC");
    // The general account must be empty, and the bank must hold the card sale less the card's fee.
    for (const auto& [conta, saldo] : {std::pair{caixaGeral, Currency()}, {contaNoBanco, liquidoDoCartao()}}) {
        u.informa({{"Conta", conta}}), u.periodo(inicioDoMes, diaDoContador), u.clica("OK");
        QCOMPARE(u.le("Saldo Atual"), saldo);
        // The number of rows is checked too, because a zero balance could also come from two
        // movements that cancel each other.
        QCOMPARE(u.o<TDBGrid>().linhas().tamanho(), saldo > 0 ? 1 : 0);
    }
    u.guardaTela("5-extrato-do-banco");
    u.sai();
}

void oCartao(Loja& u) {
    // The whole history is compared, so a second charge or a reversal would show as well.
    QCOMPARE(u.tef.historico(), QString("aprovada %1; confirmada %1").arg(noCartao.total().formata()));
    // This paper is printed by cadaVenda, which has to run first.
    QCOMPARE(somaEm(papel("5-vendas-detalhadas"), "# CARTAO"), noCartao.total());
}

// Invoices, as lines like "65 000000003 autorizada"

QString nota(const QString& modelo, int numero, const QString& situacao) {
    // Nine digits with leading zeros make the order of the text that of the numbers: 000000010
    // sorts after 000000009, while 10 would sort before 9.
    return QString("%1 %2 %3").arg(modelo, comZeros(numero, 9), situacao);
}
QString nota(const QString& chave, bool cancelada) {
    // In an access key the model takes positions 20 and 21 and the number 25 to 33, counted from
    // zero. The series between them is left out, so the first notes of two registers give the same
    // line.
    return nota(chave.mid(20, 2), chave.mid(25, 9).toInt(), cancelada ? "cancelada" : "autorizada");
}

// The list comes by value, so the caller's own stays as it was.
QStringList emOrdem(QStringList notas) { return notas.sort(), notas; }

QStringList naSefaz(const Loja& u) {
    QStringList notas;
    // Status 100 alone counts as authorised; a key with any other is listed as cancelled.
    for (const QString& chave : u.sefaz.chaves()) notas << nota(chave, u.sefaz.situacao(chave) != 100);
    // Voided numbers have no key, so they are read from the names of the stored requests. Both
    // ends of a range belong to it: from 4 to 4 gives one line.
    for (const QString& faixa : ArquivoDaSefaz(u.sefaz.pasta(), "2").nomes(ArquivoDaSefaz::Inutilizacoes))
        for (int numero = faixa.mid(23, 9).toInt(); numero <= faixa.mid(32, 9).toInt(); ++numero)
            notas << nota(faixa.mid(18, 2), numero, "inutilizada");
    return emOrdem(notas);
}

// A voided number has no note, so it is dropped before the comparison with the XML archive and the
// EFD.
QStringList emitidas(const Loja& u) { return naSefaz(u).filter(QRegularExpression("autorizada|cancelada")); }

// What the authority holds follows from the days: the offline sale gave up its first number, and the second register begins at 1.
void aSefaz(Loja& u) {
    const QStringList notas = naSefaz(u);
    // The one added is the sale of the second register.
    QCOMPARE(notas.filter(QRegularExpression("^65 .* autorizada")).size(), std::ssize(validasDoCaixa) + 1);
    QCOMPARE(notas.filter(QRegularExpression("^55 .* autorizada")).size(), 2);
    // The list must be written in sorted order, as naSefaz returns it. The cancelled sale comes
    // after the valid ones and the voided number: with six valid sales it is 6 + 2 = 8.
    QCOMPARE(notas.filter(QRegularExpression("cancelada|inutilizada")),
        QStringList({nota("55", 1, "cancelada"), nota("55", 3, "cancelada"), nota("65", 4, "inutilizada"),
            nota("65", int(validasDoCaixa.size()) + 2, "cancelada")}));
}

// The file is extracted to a temporary folder that vanishes on return, so the amount is read
// before that. QVERIFY cannot be used here, because it returns without a value.
Currency totalNoArquivo(const QString& chave) {
    const QTemporaryDir pasta;
    const QStringList xml = extraiZip(Loja::guardado("4-xml.zip"), pasta.path(), chave + "-nfe.xml");
    exige(!xml.isEmpty(), "The archive lacks " + chave);
    return Currency::deArquivo(QRegularExpression("<vNF>(.*?)<").match(leArquivo(xml.first())).captured(1));
}

void oGerenciadorDoCaixa(Loja& u) {
    using enum EstadoDaNFCe;
    // A state that is not in this map gives an empty text, so a note still pending makes the
    // comparison fail.
    const QMap<EstadoDaNFCe, QString> situacoes{{Enviada, "autorizada"}, {Cancelada, "cancelada"}, {Inutilizada, "inutilizada"}};
    TDBGrid& lista = u.abre<TfrmGerenciador>()->DBGrid;
    u.periodo(inicioDoMes, fimDoMes), u.tecla(Key_F5);
    u.guardaTela("5-gerenciador-de-nfce");
    QStringList listadas;
    // The rows are not sorted here, so the manager must also list them by number.
    for (const Linha& venda : lista.linhas()) listadas << nota("65", venda["NFCE_NUM"].inteiro(), situacoes[estadoDaNFCe(venda)]);
    QStringList esperadas = naSefaz(u).filter(QRegularExpression("^65"));
    // Both registers have a number 1, which makes two equal lines. Removing one leaves this
    // register's own.
    esperadas.removeOne(nota("65", 1, "autorizada"));  // the other register's
    QCOMPARE(listadas, esperadas);

    for (const Venda& venda : validasDoCaixa) {
        // The row is found by its total, which again needs totals that differ from sale to sale.
        u.vaiPara(lista, "TOTAL_VEN", venda.total());
        QCOMPARE(totalNoArquivo(lista.atual()["CHAVE_NFCE"].texto()), venda.total());
    }
}

void oGerenciadorDoEmissor(Loja& u) {
    u.entraNoEmissor();
    TDBGrid& lista = u.abre<TFrmGerenciamentoNFe>()->DBGrid;
    u.periodo(inicioDoMes, fimDoMes), u.tecla(Key_F5);
    u.guardaTela("5-gerenciador-de-nfe");
    QStringList listadas;
    for (const Linha& linha : lista.linhas()) {
        // Cancellation is asked first and wins over transmission. A note with neither mark gets no
        // situation and fails the comparison.
        const char* situacao = linha["STATUS_CANCELADO"].sim() ? "cancelada" : linha["STATUS_TRANSMITIDA"].sim() ? "autorizada" : "";
        listadas << nota("55", linha["NUMERO_NOTA_NF"].inteiro(), situacao);
    }
    QCOMPARE(listadas, naSefaz(u).filter(QRegularExpression("^55")));

    // These are the two invoices still valid, the bakery's and the typed one.
    for (const Currency total : {paraAPadaria.total(), notaQueFica.preco()}) {
        u.vaiPara(lista, "VALOR_TOTAL_NF", total);
        QCOMPARE(totalNoArquivo(lista.atual()["CHAVE_ACESSO_NFE"].texto()), total);
    }
}

void oArquivoDeXml(Loja& u) {
    const QStringList nomes = listaZip(Loja::guardado("4-xml.zip"));
    QStringList notas;
    // The names begin with the access key, so nota can read model and number straight from them. A
    // note counts as cancelled if the archive also has the event file for its 44 digits.
    for (const QString& nome : nomes.filter("-nfe.xml"))
        notas << nota(nome, nomes.contains("110111" + nome.left(44) + "01-procEventoNFe.xml"));
    QCOMPARE(emOrdem(notas), emitidas(u));
}

void aEFD(Loja& u) {
    // A line begins with a bar, so the first piece of the split is empty and these positions equal
    // the field numbers of the EFD layout.
    enum { Emitente = 3, Situacao = 6, Chave = 9, Total = 12 };
    QStringList notas;
    Currency nossas, compradas;
    for (const QString& linha : linhasDe(Loja::guardado("4-efd-icms-ipi.txt")).filter(QRegularExpression(R"(^\|C100\|)"))) {
        const QStringList campos = linha.split('|');
        const bool nossa = campos[Emitente] == "0";
        (nossa ? nossas : compradas) += Currency::deTexto(campos[Total]);
        // Purchases are left out of this list, since the authority's list has just the notes that
        // the shop issued.
        if (nossa) notas << nota(campos[Chave], campos[Situacao] != "00");
    }
    QCOMPARE(emOrdem(notas), emitidas(u));
    // The sale on Ana's account is among the sales but not among the notes, and the typed note is
    // the other way round.
    QCOMPARE(nossas, vendido() - naContaDaAna.total() + notaQueFica.preco());
    QCOMPARE(compradas, compraImportada.custo() + compraDigitada.custo());
}

// March's rate, though April's was registered before the file was made.
void oIcms(Loja&) {
    // The first two are fields of E110, the last two of C190.
    enum { Debitos = 2, Creditos = 6, Aliquota = 4, Icms = 7 };
    const QStringList efd = linhasDe(Loja::guardado("4-efd-icms-ipi.txt"));
    // value() gives an empty text where the record or a field is absent, so the check fails there
    // instead of indexing past the end.
    const QStringList apuracao = efd.filter("|E110|").value(0).split('|');
    QCOMPARE(Currency::deTexto(apuracao.value(Debitos)), icmsDasSaidas());
    QCOMPARE(Currency::deTexto(apuracao.value(Creditos)), icmsDasEntradas());

    Currency icms;
    for (const QString& linha : efd.filter(QRegularExpression(R"(^\|C190\|)"))) {
        const QStringList campos = linha.split('|');
        const Currency daLinha = Currency::deTexto(campos[Icms]);
        // A line without tax must state a zero rate; one with tax must have the rate in force in
        // March.
        QCOMPARE(Currency::deTexto(campos[Aliquota]), daLinha > 0 ? aliquotaDeIcms : 0);
        icms += daLinha;
    }
    // C190 lines go with notes in and out alike, so their sum is compared with both taxes
    // together.
    QCOMPARE(icms, icmsDasSaidas() + icmsDasEntradas());
}

void aApuracaoDoIcms(Loja& u) {
    // The issuer was the last program entered, so the back office has to be entered again for this
    // report.
    u.entraNaRetaguarda();
    const QString apuracao = relatorioDoMes(u, "TFrmRelApuracaoICMS", "apuracao-icms");
    // The lazy match ends at the first TOTAL after the heading, which keeps the exits out of the
    // entries.
    QCOMPARE(somaEm(apuracao, "ENTRADAS.*? TOTAL # # #"), icmsDasEntradas());
    QCOMPARE(somaEm(apuracao, "SAÍDAS.*? TOTAL # # #"), icmsDasSaidas());
}

}  // namespace

// The drawer was counted before the first day's closing, and the restored database compared as soon as it was there.
Passos mes::conferencia() {
    // The order matters. Some steps enter a program that the next ones go on using, and the card
    // check reads a paper that the check of each sale has printed.
    return {
        {"each product's page, its statement and the inventory show entries less exits", oEstoque},
        {"the net sales, less the typed note, are what was sold", aVendaLiquida},
        {"so are the sales by register", porCaixa},
        {"by payment method, less the change", porFormaDePagamento},
        {"and by section", porSecao},
        {"each sale is its lines less the discount, and its payments less the change", cadaVenda},
        {"only the card has reached a bank account", oBanco},
        {"the card client has that one payment", oCartao},
        {"credit file, receipt screen and report agree on each debt", asDividasNoEscritorio},
        {"and so does the counter", asDividasNoCaixa},
        {"the authority holds every number", aSefaz},
        {"the counter's manager lists them alike, and each NFC-e is worth its sale", oGerenciadorDoCaixa},
        {"so does the issuer's", oGerenciadorDoEmissor},
        {"the XML archive has the notes, and nothing else", oArquivoDeXml},
        {"as has the EFD, with their amounts", aEFD},
        {"and the ICMS of the goods, none of the service charge", oIcms},
        {"which the printed assessment has too", aApuracaoDoIcms},
    };
}
