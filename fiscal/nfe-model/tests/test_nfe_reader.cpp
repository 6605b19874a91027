/*
 * Feeds hand-written fragments of XML to the reader and checks what it refuses, what it tolerates
 * and which values it assumes for what is absent. The helpers wrap a fragment in the smallest
 * document that LerXml accepts, so a test shows only the elements it is about. Broken or oversized
 * documents must raise an error, while odd values inside a sound document must not stop the
 * reading. Amounts, whole numbers and dates are also tested directly through their own conversion
 * functions.
 */
#include <QTest>

#include "fiscal/nfe-model/nfe_xml.h"
#include "platform/testing/teste.h"

namespace {

// Id and version are required, as two of the refusals below show, so both are present here.
QByteArray nota(const QByteArray& conteudo, const QByteArray& versao = "4.00") {
    return "<NFe><infNFe Id=\"NFe1\" versao=\"" + versao + "\">" + conteudo + "</infNFe></NFe>";
}

TImposto impostoLido(const QByteArray& conteudo) {
    return LerXml(nota("<det><imposto>" + conteudo + "</imposto></det>")).Det.at(0).Imposto;
}

}  // namespace

class TestNFeReader : public QObject {
    Q_OBJECT

private slots:
    void recusa_data() {
        QTest::addColumn<QByteArray>("xml");
        QTest::addColumn<QString>("erro");
        const auto linha = [](const char* nome, const QByteArray& xml, const QString& erro) { QTest::newRow(nome) << xml << erro; };
        linha("empty", "", "Arquivo xml da Nfe não carregado.");
        // Ends in the middle of the last closing tag.
        linha("cut", nota("<ide/>").chopped(3), "XML inválido");
        linha("another document", "<enviNFe>" + nota("") + "</enviNFe>", "Arquivo xml incorreto.");
        linha("no Id", "<NFe><infNFe versao=\"4.00\"/></NFe>", "Não encontrei o atributo: Id");
        // The Id is empty yet present, so the reader gets past it and complains about the version.
        linha("no version", "<NFe><infNFe Id=\"\"/></NFe>", "Não encontrei o atributo: versao");
        // Conversions to double commonly accept "nan" as a number, so it needs a refusal of its
        // own.
        linha("version is no number", nota("", "nan"), "não é um número");
        // An external entity would draw a local file into a field; the declaration alone is enough
        // for the refusal.
        linha("entity", "<!DOCTYPE a [<!ENTITY e SYSTEM \"file:///etc/passwd\">]>" + nota("<ide><natOp>&e;</natOp></ide>"), "DOCTYPE");
        linha("deep", nota(QByteArray("<a>").repeated(100000) + QByteArray("</a>").repeated(100000)), "XML inválido");
        linha("endless items", nota(QByteArray("<det/>").repeated(50000)), "Com <det>, há mais de 20000 grupos");
        // No single list passes the limit of 20000, but three items with 9000 each make 27000: the
        // count goes by tag across the whole document.
        const QByteArray itemLongo = "<det><prod>" + QByteArray("<DI/>").repeated(9000) + "</prod></det>";
        linha("many long lists", nota(itemLongo.repeated(3)), "Com <DI>, há mais de 20000 grupos");
        linha("too large", nota(QByteArray(6 << 20, ' ')), "grande demais");
        linha("no XML", "%PDF-1.4", "XML inválido: o conteúdo não é um documento XML");
    }

    void recusa() {
        QFETCH(QByteArray, xml);
        QFETCH(QString, erro);
        const QString dado = erroDe([&] { LerXml(xml); });
        // Compares only a part, since the messages can carry further details.
        QVERIFY2(dado.contains(erro), qPrintable(dado));
    }

    // What is read, however odd, can be written and read again.
    void suporta_data() {
        QTest::addColumn<QByteArray>("xml");
        QTest::newRow("only the protocol") << QByteArray("<nfeProc><protNFe><infProt><nProt>1</nProt></infProt></protNFe></nfeProc>");
        // Unlike "nan" this is a finite number, so it is accepted.
        QTest::newRow("huge version") << nota("<det/>", "1e300");
        // Amounts are 64-bit counts of ten-thousandths, which end at 922337203685477.5807. This
        // one rounds to .5800 and just fits.
        QTest::newRow("largest amount") << nota("<total><ICMSTot><vNF>922337203685477.57999</vNF></ICMSTot></total>");
        QTest::newRow("huge numbers") << nota(
            "<ide><nNF>99999999999999999999</nNF></ide><cana><qTotMes>-99999999999999999.9</qTotMes></cana>");
    }

    void suporta() {
        QFETCH(QByteArray, xml);
        TNFe nfe = LerXml(xml);
        // An empty text means that nothing was thrown. The values are not compared, because
        // out-of-range numbers need not survive.
        QCOMPARE(erroDe([&] { LerXml(GerarXml(nfe).xml); }), "");
    }

    void numeros() {
        // The fifth decimal is rounded half to even: 1.5 ten-thousandths become 2, and so do 2.5,
        // while 2.51 become 3. Exponents and amounts out of range give zero, not an error.
        const std::pair<const char*, Currency> quantias[] = {{"1.234,56", 1234.56_c}, {"10.5", 10.5_c}, {"-0.00015", -0.0002_c},
            {"0.00025", 0.0002_c}, {"0.000251", 0.0003_c}, {".5", 0.5_c}, {"1e3", 0}, {"", 0}, {"99999999999999999999", 0}};
        for (const auto& [texto, esperada] : quantias) QCOMPARE(quantiaDoXml(texto), esperada);
        // Keeps the digits and drops the rest, the sign included.
        QCOMPARE(inteiroDoXml("-12a3"), 123);
    }

    void datas() {
        // The time stays as written: fraction and offset are dropped, with no conversion to
        // another zone.
        QCOMPARE(dataHoraDoXml("2024-03-05T14:30:00.123-04:00"), QDateTime(QDate(2024, 3, 5), QTime(14, 30)));
        QCOMPARE(dataHoraDoXml("2024/03/05"), QDateTime(QDate(2024, 3, 5), QTime(0, 0)));
        QCOMPARE(dataDoXml("20240305"), QDate(2024, 3, 5));
        // A month without a day gives its first day.
        QCOMPARE(dataDoXml("2025-07"), QDate(2025, 7, 1));
        for (const char* nenhuma : {"", "0000-00-00", "2025-13", "ontem"}) QVERIFY(!dataDoXml(nenhuma).isValid());
    }

    void codigosDesconhecidosNaoInterrompem() {
        const TImposto imposto = impostoLido(
            "<IS><CSTIS>123</CSTIS><vIS>1</vIS></IS><IBSCBS><CST>999</CST><gIBSCBS><vBC>7</vBC></gIBSCBS><gCredPresOper><cCredPres>77</"
            "cCredPres></gCredPresOper></IBSCBS>");
        // Unknown codes become "none", and the reading goes on: the base that follows the unknown
        // CST still arrives.
        QVERIFY(imposto.ISel.CSTIS == cstisNenhum && imposto.IBSCBS.CST == cstNenhum && imposto.IBSCBS.gCredPresOper.cCredPres == cpNenhum);
        QCOMPARE(imposto.IBSCBS.gIBSCBS.vBC, 7_c);
        const auto pagamento = LerXml(nota("<pag><detPag><indPag>7</indPag><card><tBand>28</tBand></card></detPag></pag>")).pag.at(0);
        QVERIFY(pagamento.indPag == ipNenhum && pagamento.tBand == bcNenhuma);
        // For the means of payment an unknown code means "other", whereas an absent one, checked
        // below, means cash.
        QCOMPARE(LerXml(nota("<pag><detPag><tPag>23</tPag></detPag></pag>")).pag.at(0).tPag, fpOutro);
        QCOMPARE(pagamento.tPag, fpDinheiro);  // absent
    }

    void gruposDoIcms() {
        // The code 90 alone would be cst90; the name of the group makes it cstPart90.
        QCOMPARE(impostoLido("<ICMS><ICMSPart><CST>90</CST></ICMSPart></ICMS>").ICMS.CST, cstPart90);
        QCOMPARE(impostoLido("<ICMS><ICMSST><CST>60</CST></ICMSST></ICMS>").ICMS.CST, cstRep60);
        // The amount comes before the CST here, so the result must not depend on the order of the
        // elements.
        const TICMS foraDeOrdem = impostoLido("<ICMS><ICMS40><vICMS>2</vICMS><CST>41</CST></ICMS40></ICMS>").ICMS;
        QVERIFY(foraDeOrdem.CST == cst41 && foraDeOrdem.vICMS == 2 && foraDeOrdem.orig == oeVazio && foraDeOrdem.modBCST == dbisNenhum);
        QCOMPARE(impostoLido("<IPI><cEnq>999</cEnq></IPI>").IPI.CST, ipi53);
    }

    void oQueFalta() {
        TNFe nfe;
        nfe.Dest.xNome = nfe.Emit.xFant = "ANTES";
        // Reads into an invoice already in use: a group absent from the XML leaves the old value,
        // as Dest.xNome shows, while a group that is present clears the fields it lacks, as with
        // Emit.xFant.
        LerXml(nota("<emit><enderEmit/></emit><retirada/><det nItem=\"5\"><prod><DI><tpViaTransp>07</tpViaTransp></DI></prod></det><det/>"),
            nfe);
        QVERIFY(nfe.Dest.xNome == "ANTES" && nfe.Dest.indIEDest == inNaoContribuinte && nfe.Emit.xFant.isEmpty());
        QVERIFY(nfe.Emit.EnderEmit.cPais == 1058 && nfe.Emit.CRT == crtRegimeNormal && nfe.Retirada.cPais == 0);
        // The first item takes its number from the attribute; the second has none and gets its
        // position, 2.
        QVERIFY(nfe.Det.at(0).Prod.nItem == 5 && nfe.Det.at(1).Prod.nItem == 2 && nfe.Det[0].Prod.IndTot == itNaoSomaTotalNFe);
        QCOMPARE(nfe.Det[0].Prod.DI.at(0).tpViaTransp, tvRodoviaria);
    }

    void arquivosDeFornecedores() {
        // The bytes E7 and E3 are ç and ã only in the declared encoding. Line breaks and blanks
        // around the text go, and the CDATA part is joined to the rest.
        const TNFe antiga =
            LerXml("<?xml version=\"1.0\" encoding=\"ISO-8859-1\"?>" +
                   nota("<ide>\n <natOp> Devolu\xE7\xE3o <![CDATA[&]]>\n</natOp><dEmi>2012-05-04</dEmi><hSaiEnt>08:15:00</hSaiEnt></ide>",
                       "2.00"));
        QCOMPARE(antiga.Ide.natOp, "Devolução &");
        QCOMPARE(antiga.Ide.dEmi.date(), QDate(2012, 5, 4));
        QCOMPARE(antiga.Ide.hSaiEnt, QTime(8, 15));
        // Layout 3.10 repeats pag for each payment, where 4.00 puts several detPag into one.
        QCOMPARE(LerXml(nota("<pag><vPag>1</vPag></pag><pag><vPag>2</vPag></pag>", "3.10")).pag.at(1).vPag, 2_c);
        // A byte order mark before the document and a namespace prefix on the tags must not hide
        // the elements.
        QCOMPARE(LerXml("\xEF\xBB\xBF" + nota("<n:cobr xmlns:n=\"a\"><n:fat><n:nFat>9</n:nFat></n:fat></n:cobr>")).Cobr.Fat.nFat, "9");
    }
};

QTEST_GUILESS_MAIN(TestNFeReader)
#include "test_nfe_reader.moc"
