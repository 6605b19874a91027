#include "core/forms/testing/linhas.h"
#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/fechamento_gravado.h"
#include "pos/counter/sale/fim_do_cupom.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/testing/caixa_de_teste.h"

using namespace pos;

namespace {

constexpr int dinheiro = 1, credito = 2, promissoria = 5;

Linha gravada(int venda) { return sql("SELECT * FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}); }

Currency estoque(int produto) {
    return leValor("SELECT SUM(ESTOQUE) FROM ESTOQUE WHERE COD_EMP = 1 AND COD_PRO = :P", {{"P", produto}}).moeda();
}

QStringList pagamentos(int venda) {
    QStringList linhas;
    for (const Linha& p : leTabela("SELECT * FROM VENDAS_FORMAS_PAGAMENTO WHERE COD_VENDA = :V ORDER BY COD_FORMA", {{"V", venda}}))
        linhas << (p["COD_FORMA"].texto() + ' ' + p["VALOR"].moeda().formata() + ' ' + p["TEF_AUT"].texto()).trimmed();
    return linhas;
}

// As far as a close gets before the invoice comes back.
int vendaComNotaEmitida(const QString& nota) {
    const int venda = vendaDeExemplo();
    DM.vendaParaMudar().cDescAcrescCupom = -3.80_c;
    DM.vendaParaMudar().cTroco = 40;
    DM.vendaParaMudar().bEmissaoTentada = true;
    pagaExemplo(dinheiro, 100);
    escreve([](Transacao& t) { gravaFechamento(t, DM.venda, false); });
    sql("UPDATE VENDAS SET CHAVE_NFCE = '1', " + nota + " WHERE COD_VEN = :V", {{"V", venda}});
    return venda;
}

}  // namespace

class TesteDaVenda : public QObject {
    Q_OBJECT

private slots:
    void fechaComDescontoCartaoETroco() {
        CaixaDeTeste u;
        const Currency arroz = estoque(1), cafe = estoque(4);
        const int venda = vendaDeExemplo({{1}, {4}, {3, 3, 0.597_c, 1.99_c}});
        CancelaItem(2, usuarioDaSessao());
        QCOMPARE(DM.venda.cTotalVenda, 33.27_c);
        DM.vendaParaMudar().sNomeClienteVenda = "  " + QString(50, 'A');
        DM.vendaParaMudar().cDescontoVenda = 3.27_c;
        DM.vendaParaMudar().conta.iCodContaCliente = 7;
        SubtotalizaCupomSemECF();
        RegistraPagamentoEfetuado({.CODFORMA = credito, .VALOR = 5, .INDICE = "02", .TEF_AUT = "A1"});
        RegistraPagamentoEfetuado({.CODFORMA = credito, .VALOR = 5, .INDICE = "02", .TEF_AUT = "A2"});
        EfetuaPagamentoECF(DM.vendaParaMudar().PagamentosEfetuados[0]);
        QCOMPARE(erroDe([] { return FinalizaCupom(); }), "Verifique as formas de pagamento");
        pagaExemplo(dinheiro, 50);
        QCOMPARE(DM.venda.cTotalPago, 60);

        QVERIFY(FinalizaCupom({.trocoEmVale = true}));
        QCOMPARE(pagamentos(venda), QStringList({"1 50,00", "2 10,00 A2", "11 30,00"}));
        QCOMPARE(gravada(venda)["TOTAL_VEN"].moeda(), 30);
        QCOMPARE(gravada(venda)["DESCONTO_VEN"].moeda(), 3.27_c);
        QCOMPARE(gravada(venda)["R04_NOME_CLIENTE"].texto(), QString(40, 'A'));
        QCOMPARE(estoque(1), arroz - 1);
        QCOMPARE(estoque(4), cafe);
        QCOMPARE(DM.venda.conta.iCodContaCliente, 0);
        QCOMPARE(erroDe([] { return FinalizaCupom(); }), "Venda não Aberta");
    }

    void umFechamentoQueFalhaNadaGrava() {
        CaixaDeTeste u;
        const int venda = vendaDeExemplo();
        pagaExemplo(dinheiro, 70);
        QVERIFY(!erroDe([] { return FinalizaCupom({.junto = [](Transacao&) { throw Erro("falhou"); }}); }).isEmpty());
        QCOMPARE(gravada(venda)["TOTAL_VEN"].moeda(), 0);
        QVERIFY(!temFechamentoGravado(venda));
        QVERIFY(FinalizaCupom());
        QCOMPARE(pagamentos(venda), QStringList({"1 70,00", "6 6,20"}));
    }

    void oItemNaoGravadoNaoECobrado() {
        CaixaDeTeste u;
        const int venda = vendaDeExemplo({{1}});
        QVERIFY(erroDe([] { RegistraItem({.iCodProduto = 9999, .cUnitario = 5}); }).startsWith("Erro ao gravar o produto na venda"));
        QCOMPARE(DM.ECF->subtotal(), 27.90_c);
        // The server may keep a row whose confirmation never arrived.
        sql("EXECUTE PROCEDURE SP_GRAVA_ITEM_VENDA(:V, 4, 2, 0, 1, 1, 18.9, 'N', 1, 0, 0)", {{"V", venda}});

        QCOMPARE(RegistraItem({.iCodProduto = 2, .cUnitario = 8.50_c}).iOrdem, 2);
        RegistraItem({.iCodProduto = 3, .cUnitario = 4.99_c});
        CancelaItem(2, usuarioDaSessao());
        QCOMPARE(DM.venda.cTotalVenda, 32.89_c);
        u.reinicia();
        BuscaVendaAberta();
        QCOMPARE(DM.venda.cTotalVenda, 32.89_c);
    }

    void aVendaVoltaInteira() {
        CaixaDeTeste u;
        sql("UPDATE CAIXA SET TRUNCAR_CAI = 'S'");
        u.reinicia();
        const int venda = vendaDeExemplo({{1, 0.333_c, 0, 2.99_c}, {2}, {4, 2, 1.5_c}});
        DM.vendaParaMudar().sDocumentoClienteVenda = "390.533.447-05";
        RegistraItem({.iCodProduto = 2, .cUnitario = 1, .bCancelado = true});
        CancelaItem(2, usuarioDaSessao());
        const QString outra =
            "SELECT * FROM SP_INICIA_VENDA(CURRENT_DATE, %1, 1, CURRENT_TIMESTAMP, 1, 0, 1, 1, 1, '%2', NULL, NULL, 0, 0, 0, 'N')";
        sql(outra.arg("2", "2D"));  // of another company
        sql(outra.arg("1", "02"));  // an order

        sql("UPDATE VENDAS SET COD_TPV = 2 WHERE COD_VEN = :V", {{"V", venda}});  // 30 DIAS
        u.reinicia();
        QCOMPARE(BuscaVendaAberta().como, Retomada::Aberta);
        QCOMPARE(DM.venda.iCodVenda, venda);
        QCOMPARE(DM.venda.iCodFormaPadrao, promissoria);
        QCOMPARE(DM.venda.cTotalVenda, 37.29_c);
        QCOMPARE(erroDe([] { CancelaItem(2, usuarioDaSessao()); }), "Este item já esta cancelado");
        QCOMPARE(RegistraItem({.iCodProduto = 2, .cUnitario = 1}).iOrdem, 5);
        QCOMPARE(DM.venda.sDocumentoClienteVenda, "390.533.447-05");

        DM.vendaParaMudar().cDescontoVenda = DM.venda.cTotalVenda;
        SubtotalizaCupomSemECF();
        QVERIFY(FinalizaCupom());
        u.reinicia();
        QCOMPARE(BuscaVendaAberta().como, Retomada::Nenhuma);  // although its total is 0
    }

    void aVendaDaVesperaVoltaEFechaComADataDeHoje() {
        CaixaDeTeste u;
        const int venda = vendaDeExemplo();
        sql("UPDATE VENDAS SET DATA_VEN = DATA_VEN - 3, DATA_HORA_VEN = DATA_HORA_VEN - 3");
        sql("UPDATE ABRE_FECHA_CAIXA SET DATA_ABRE = DATA_ABRE - 3");
        const QDate aberta = gravada(venda)["DATA_VEN"].data();
        caixaDeExemplo();
        QVERIFY(BuscaVendaAberta().aviso.contains(aberta.toString("dd/MM/yyyy")));
        QCOMPARE(DM.venda.cTotalVenda, 63.80_c);

        pagaExemplo(dinheiro, 70);
        QVERIFY(FinalizaCupom());
        QVERIFY(gravada(venda)["DATA_VEN"].data() >= aberta.addDays(3));
        QCOMPARE(gravada(venda)["DATA_HORA_VEN"].dataHora().date(), gravada(venda)["DATA_VEN"].data());
    }

    void oRelogioAtrasadoNaoPerdeAVenda() {
        CaixaDeTeste u;
        const int venda = vendaDeExemplo();
        sql("UPDATE VENDAS SET DATA_VEN = DATA_VEN + 2 WHERE COD_VEN = :V", {{"V", venda}});
        const QString outra =
            "SELECT * FROM SP_INICIA_VENDA(CURRENT_DATE, 1, 1, CURRENT_TIMESTAMP, 1, 0, 1, 1, 1, %1, NULL, NULL, 0, 0, 0, 'N')";
        sql(outra.arg("NULL"));  // of the back office
        sql("UPDATE VENDAS SET TOTAL_VEN = 5 WHERE COD_VEN = :V", {{"V", sql(outra.arg("'2D'"))["CODVEN"]}});
        u.reinicia();
        QCOMPARE(BuscaVendaAberta().como, Retomada::Aberta);
        QCOMPARE(DM.venda.iCodVenda, venda);
    }

    void aNotaNaoComportaOItem991() {
        CaixaDeTeste u;
        vendaDeExemplo({{1}});
        DM.VendaEspelho(false);
        DM.vendaParaMudar().itens.resize(989, DM.venda.itens.front());
        const auto passa = [] { RegistraItem({.iCodProduto = 2, .cUnitario = 1}); };
        passa();
        QVERIFY(erroDe(passa).contains("990 itens"));
        DM.VendaEspelho(true);
        passa();
    }

    void cancelar() {
        CaixaDeTeste u;
        const Currency antes = estoque(2);
        const int venda = vendaDeExemplo();
        DM.vendaParaMudar().conta = {.iCodContaCliente = 3, .cTaxaEntrega = 5};
        sql("UPDATE CONTAS_RECEBER SET COD_VENDA = :V WHERE DTPAGTO_CTR IS NULL ROWS 1", {{"V", venda}});
        QCOMPARE(erroDe([] { CancelaVenda({}); }), "Cancelamento não autorizado");
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = DATA_CTR + 1 WHERE COD_VENDA = :V", {{"V", venda}});
        QVERIFY(erroDe([] { CancelaVenda({true, "GERENTE", 1}); }).endsWith("A venda tem parcelas recebidas"));
        sql("UPDATE CONTAS_RECEBER SET DTPAGTO_CTR = NULL WHERE COD_VENDA = :V", {{"V", venda}});
        CancelaVenda({true, "GERENTE", 1});

        QCOMPARE(gravada(venda)["CANCEL_USER"].texto(), "GERENTE");
        QCOMPARE(estoque(2), antes);
        QVERIFY(sql("SELECT 1 FROM CONTAS_RECEBER WHERE COD_VENDA = :V", {{"V", venda}}).vazia());
        QVERIFY(DM.venda.livre() && !DM.venda.conta.iCodContaCliente && DM.venda.conta.cTaxaEntrega == 0);
        QCOMPARE(BuscaVendaAberta().como, Retomada::Nenhuma);

        sql("UPDATE ABRE_FECHA_CAIXA SET DATA_FECHA = DATA_ABRE");
        QCOMPARE(erroDe(IniciaVenda), "Caixa Fechado\nAbra-o em Movimentos, Abertura do Caixa.");
    }

    void aVendaComNotaEConcluidaAoVoltar() {
        CaixaDeTeste u;
        for (const char* nota : {"NFCE_PROTOCOLO = '135'", "OFFLINE = 1, DATA_VEN = CURRENT_DATE - 1"}) {
            const int venda = vendaComNotaEmitida(nota);
            u.reinicia();
            const VendaRetomada retomada = BuscaVendaAberta();
            QCOMPARE(retomada.como, Retomada::Concluida);
            QVERIFY2(retomada.aviso.contains("Total: 60,00   Troco: 40,00"), qPrintable(retomada.aviso));
            QCOMPARE(pagamentos(venda), QStringList({"1 100,00", "6 40,00"}));
            QCOMPARE(BuscaVendaAberta().como, Retomada::Nenhuma);
        }
    }

    void aVendaQueOutroComputadorEncerrouNaoMuda_data() {
        QTest::addColumn<QString>("oOutro");
        const QString altera = "UPDATE VENDAS SET %1 WHERE COD_VEN = :V";
        QTest::newRow("fechou") << altera.arg("TOTAL_VEN = 46.4");
        QTest::newRow("cancelou") << altera.arg("CANCELADA_VEN = 1");
        QTest::newRow("emitiu a nota") << altera.arg("NFCE_PROTOCOLO = '135'");
        QTest::newRow("recebeu") << "INSERT INTO VENDAS_FORMAS_PAGAMENTO (COD_VENDA, COD_FORMA, VALOR) VALUES (:V, 1, 46.4)";
        QTest::newRow("vai emitir") << "INSERT INTO VENDAS_FORMAS_PENDENTES (COD_VENDA, ORDEM, COD_FORMA, VALOR) VALUES (:V, 1, 1, 46.4)";
    }
    void aVendaQueOutroComputadorEncerrouNaoMuda() {
        QFETCH(QString, oOutro);
        CaixaDeTeste u;
        const int venda = vendaDeExemplo();
        u.reinicia();
        QCOMPARE(BuscaVendaAberta().como, Retomada::Aberta);
        sql(oOutro, {{"V", venda}});
        const auto tudo = [&] {
            const QString codigo = QString::number(venda);
            return QStringList{gravado("SELECT * FROM VENDAS WHERE COD_VEN = " + codigo),
                gravado("SELECT * FROM ITENS_VENDA WHERE COD_VEN = " + codigo), pagamentos(venda).join(';')};
        };
        const QStringList antes = tudo();
        pagaExemplo(dinheiro, 70);
        const std::function<void()> atos[] = {[] { RegistraItem({.iCodProduto = 2, .cUnitario = 1}); },
            [] { CancelaItem(1, usuarioDaSessao()); }, [] { static_cast<void>(FinalizaCupom()); }, [] { CancelaVenda(usuarioDaSessao()); }};
        for (const auto& ato : atos) QVERIFY(erroDe(ato).contains("em outro computador"));
        QCOMPARE(tudo(), antes);
        QCOMPARE(DM.venda.iCodVenda, 0);  // the cancelling took it off this register
        QVERIFY(vendaDeExemplo() > venda);
    }

    void aVendaComNotaNaoMudaMais() {
        CaixaDeTeste u;
        DM.VendaEspelho(false);
        const int venda = vendaComNotaEmitida("NFCE_PROTOCOLO = '135'");
        QVERIFY(erroDe([] { RegistraItem({.iCodProduto = 2, .cUnitario = 1}); }).contains("já tem NFC-e"));
        QVERIFY(erroDe([] { CancelaItem(1, usuarioDaSessao()); }).contains("já tem NFC-e"));
        QVERIFY(erroDe([] { CancelaVenda(usuarioDaSessao()); }).contains("já tem NFC-e"));

        limpaPagamentos();
        pagaExemplo(credito, 63.80_c);
        QVERIFY(FinalizaCupom());
        QCOMPARE(pagamentos(venda), QStringList({"1 100,00", "6 40,00"}));  // what the invoice says
    }
};

QTEST_MAIN(TesteDaVenda)
#include "test_venda_pdv.moc"
