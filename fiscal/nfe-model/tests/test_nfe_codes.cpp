/*
 * Checks the small functions that the invoice model rests on: codes read into enum members and
 * written back, the texts printed for them, the access key, and the rules for municipality,
 * country and registration numbers. Expected values are literals, so a changed table entry or
 * check digit rule shows up here. Where a conversion has a tolerant form, doCodigo, and a strict
 * one, exigeCodigo, the tests show where the two part. The slots share no state and can run in any
 * order.
 */
#include <QTest>

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/codes/event_codes.h"
#include "fiscal/nfe-model/codes/nfe_codes.h"
#include "fiscal/nfe-model/codes/service_codes.h"
#include "fiscal/nfe-model/codes/transport_codes.h"
#include "fiscal/nfe-model/nfe_checks.h"
#include "platform/testing/teste.h"

class TestNFeCodes : public QObject {
    Q_OBJECT

private slots:
    void leituraToleranteEExata() {
        bool achou = true;
        QVERIFY(doCodigo<TnfCRT>(u"5", &achou) == crtRegimeNormal && !achou);
        // An empty code gives the same member as an unknown one but counts as found, so only achou
        // tells the two apart.
        QVERIFY(doCodigo<TnfCRT>(u"", &achou) == crtRegimeNormal && achou);
        QCOMPARE(codigo(crtRegimeNormal), "3");
        QCOMPARE(doCodigo<TnfECFModRef>(u"2b"), ECFModRef2B);
        QCOMPARE(doCodigo<TRegTribISSQN>(u"7"), RTISSNenhum);
        QCOMPARE(doCodigo<TUnidMed>(u"01"), uKG);
        QCOMPARE(erroDe([] { exigeCodigo<TCSTPis>(u"1"); }), "Valor string inválido para TCSTPIS: 1");
    }

    void situacoesDoIcms() {
        for (const TCSTIcms cst : {cst90, cstPart90, cstICMSOutraUF}) QCOMPARE(codigo(cst), "90");
        // Only members that own their code can make the round trip; "90" belongs to three members
        // and reads back as cst90.
        for (const TCSTIcms cst : {cst10, cst41, cst60, cst90})
            QVERIFY(doCodigo<TCSTIcms>(codigo(cst)) == cst && exigeCodigo<TCSTIcms>(codigo(cst)) == cst);
        // The two readers differ both ways: "10PART" is known to the tolerant one alone, "12" to
        // the strict one alone.
        QCOMPARE(doCodigo<TCSTIcms>(u"10PART"), cstPart10);
        QVERIFY_THROWS_EXCEPTION(EFiscException, exigeCodigo<TCSTIcms>(u"10PART"));
        QCOMPARE(doCodigo<TCSTIcms>(u"12"), cstVazio);
        QCOMPARE(exigeCodigo<TCSTIcms>(u"12"), cst12);
    }

    void eventosEServicos() {
        QCOMPARE(codigo(teEncerramento), "110112");
        // The code alone is ambiguous: 110112 is also what teEncerramento writes, so the document
        // name decides, in either case of letters.
        QCOMPARE(StrToTpEventoDFe(u"110112", "nfe"), teCancSubst);
        QCOMPARE(StrToTpEventoDFe(u"110114", "NFe"), teNaoMapeado);
        QCOMPARE(StrToTpEventoDFe(u"110111", "CTe"), teNaoMapeado);
        QCOMPARE(descricao(teCancSubst), "CancelamentoPorSubstituicao");
        QCOMPARE(doCodigo<TLayOut>(u"recepcaoevento"), LayNFeEventoAN);
        QCOMPARE(codigo(LayOutToSchema(LayNfeRetAutorizacao)), "consReciNFe");
        QCOMPARE(SchemaEventoToStr(schEnvCCe), "e110110");
        QCOMPARE(StrToSchemaDFe("RESNFE_v1.01.xsd"), schresNFe);
        // The name is cut at the underscore and gets the prefix sch before the lookup, which is
        // why the message quotes schxyz.
        QCOMPARE(erroDe([] { StrToSchemaDFe("xyz_1"); }), "\"schxyz\" não é um valor TSchemaDFe válido.");
        // A number between two layouts takes the lower one: 3.05 lies between 3.00 and 3.10 and
        // gives ve300.
        QVERIFY(DblToVersaoDF(3.1) == ve310 && DblToVersaoDF(3.05) == ve300 && DblToVersaoDF(VersaoDFToDbl(ve400)) == ve400);
    }

    void textosImpressos() {
        QCOMPARE(FormaPagamentoToDescricao(fpOutro, "Permuta"), "Permuta");
        QCOMPARE(FormaPagamentoToDescricao(fpCartaoCredito, "X"), "Cartão de Crédito");
        QCOMPARE(modFreteToDesStr(mfContaDestinatario, ve310), "1 - DEST/REM");
        QCOMPARE(VeiculosCorDENATRANStr("2"), "02-AZUL");
        QCOMPARE(VeiculosRestricaoStr(7), "7NÃO DEFINIDO");
        QCOMPARE(descricaoDoCombustivel("19"), "19");
    }

    void chaveDeAcesso() {
        const QDate marco(2024, 3, 9);
        // The parts, padded to fixed widths, are 35, 2403, 12345678000190, 55, 001, 000000123, 1
        // and 87654320; the check digit 5 follows. Model 55 is the default.
        const QString exemplo = GerarChaveAcesso(35, marco, "12.345.678/0001-90", 1, 123, 1, 87654320);
        QCOMPARE(FormatarChaveAcesso(exemplo), "3524 0312 3456 7800 0190 5500 1000 0001 2318 7654 3205");
        QVERIFY(!ValidarChave(exemplo));  // its CNPJ is no valid one

        const QString dePessoa = GerarChaveAcesso(35, marco, "12345678909", 920, 123, 9, 0, 65);
        QVERIFY(ValidarChave("NFe" + FormatarChaveAcesso(dePessoa)));
        QCOMPARE(ExtrairCNPJCPFChaveAcesso("NFe" + dePessoa), "12345678909");
        QVERIFY(ExtrairSerieChaveAcesso(dePessoa) == 920 && ExtrairTipoEmissaoChaveAcesso(dePessoa) == 9);
        // The remainder by 10 keeps the wrong check digit to one figure when the right one is 9,
        // so the length stays 44.
        QVERIFY(!ValidarChave(dePessoa.left(43) + QString::number((ExtrairDigitoChaveAcesso(dePessoa) + 1) % 10)));
        QVERIFY(!ValidarChave(dePessoa + '0') && !ValidarChave(GerarChaveAcesso(10, marco, "12345678909", 920, 1, 1, 0)));

        // Refused are zero, the invoice's own number, one repeated digit, and runs of eight
        // counted with leading zero and wrap: 01234567 and 90123456. Hence 1111111 passes below,
        // being 01111111.
        for (const int recusado : {0, 123, 11111111, 1234567, 90123456}) QVERIFY(!ValidarCodigoDFe(recusado, 123));
        QVERIFY(ValidarCodigoDFe(1111111, 123));
        // The last eight digits of series, number and check digit; what the authority refuses, plus 1.
        const std::tuple<int, int, int> codigos[] = {
            {1, 58, 1589}, {100, 10000, 100007}, {1, 1234567, 12345670}, {5, 1234567, 12345679}, {11, 20000000, 1}};
        // Series 1 and number 58 join unpadded as 158, whose modulus 11 digit is 9: 1589. Series 5
        // with 1234567 gives digit 8, so the last eight are 12345678, a refused run, and the
        // result is 12345679.
        for (const auto& [serie, numero, codigo] : codigos) QCOMPARE(codigoDoNumero(serie, numero), codigo);
        QCOMPARE(FormatarNumeroDocumentoFiscal("1234"), "000.001.234");
    }

    void conferencias() {
        // For 3550308 the digits weigh 3+1+5+0+3+0 = 12, and 8 completes 20. The other two break
        // that rule and pass as exceptions; 9999999 stands for a place abroad.
        for (const int cMun : {3550308, 2201919, 9999999}) QVERIFY(ValidarMunicipio(cMun));
        for (const int cMun : {3550300, 3500000, 2201910, 0, -3550308}) QVERIFY(!ValidarMunicipio(cMun));
        // Three answers: 1 for a good code, -1 for a wrong check digit, 0 for one whose digit fits
        // but which is still not accepted, such as 1007.
        QVERIFY(
            ValidarCodigoPais(1058) == 1 && ValidarCodigoPais(1059) == -1 && ValidarCodigoPais(1007) == 0 && ValidarCodigoPais(3000) == 0);
        QVERIFY(ValidarCListServ(713) && !ValidarCListServ(714));
        QVERIFY(ValidaNVE(u"AB1234") && !ValidaNVE(u"A12345"));
        QVERIFY(ValidarISUF(u"12.345.678-9") && !ValidarISUF(u"123456780"));
        QVERIFY(ValidaDrawback(u"261234560", QDate(2028, 1, 1)) && !ValidaDrawback(u"261234560", QDate(2029, 1, 1)));
        // Both numbers have a correct check digit, so the prefix alone makes the difference.
        QVERIFY(ValidarPrefixoGTIN(u"7891000100103") && !ValidarPrefixoGTIN(u"7951000100104"));
        QCOMPARE(ExecutarAjusteTagNro(true, " 5") + ExecutarAjusteTagNro(true, "1A"), "0051A");
    }

    // The examples that the states publish with their rules.
    void inscricoesEstaduais() {
        for (const QString exemplo : {"AC0100482300112", "AL240000048", "AP030123459", "BA12345663", "BA61234557", "BA100000306",
                 "GO109876547", "MG0623079040081", "MT00130000019", "PE032141840", "PR1234567850", "RJ99999993", "RN200400401",
                 "RN2000400400", "RO00000000625213", "RR240066281", "RS2243658792", "SC251040852", "SP110042490114", "TO29010227836"}) {
            // The same number without its state letters and with the last digit raised by one:
            // 0100482300112 becomes 0100482300113. A rule that accepted everything would fail
            // here.
            const QString errada = exemplo.mid(2).chopped(1) + QString::number((exemplo.back().digitValue() + 1) % 10);
            QVERIFY2(ValidarIE(exemplo.mid(2), exemplo.left(2)) && !ValidarIE(errada, exemplo.left(2)), qPrintable(exemplo));
        }
    }
};

QTEST_GUILESS_MAIN(TestNFeCodes)
#include "test_nfe_codes.moc"
