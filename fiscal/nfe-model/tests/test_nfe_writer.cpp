/*
 * Checks the invoice writer by its results: the generated bytes, the alerts, and the invoice that
 * LerXml reads back. A table drives the first test: escreve applies one change to a fresh sample,
 * generates the XML, then looks for one fragment and compares the first alert. The other slots
 * follow work that spans several calls, such as a drawn key code that must survive a second
 * generation, a supplement spliced into finished XML, and a protocol joined to its note. Slots
 * that need an invoice or a folder build their own, but inside a slot later checks rely on what
 * GerarXml stored in the invoice.
 */
#include <QResource>
#include <QTemporaryDir>
#include <QTest>

#include "fiscal/nfe-model/access_key.h"
#include "fiscal/nfe-model/dfe_text.h"
#include "fiscal/nfe-model/municipalities.h"
#include "fiscal/nfe-model/nfe_checks.h"
#include "fiscal/nfe-model/nfe_proc.h"
#include "fiscal/nfe-model/testing/sample_invoices.h"
#include "platform/base/caminhos.h"

namespace {

using Opcoes = TNFeXmlWriterOptions;

struct Caso {
    const char* nome;
    // A plain function pointer, so the lambdas of the table cannot capture; whatever a row changes
    // has to be reached through the two arguments.
    void (*muda)(TNFe&, Opcoes&);
    // A fragment that runs from one tag straight into the next also proves that nothing stands
    // between them. In "halves to even", 0.125 becomes 0.12 and 0.135 becomes 0.14, while 0.005
    // rounds to zero, so <indTot> follows vSeg with no vDesc.
    QByteArray trecho;  // of the XML
    // Lengths are measured after the filter: "1½ KG" has 5 characters but becomes "1 1/2 KG" with
    // 8 and draws an alert, while "CX    12" shrinks from 8 to 5 and draws none.
    QString alerta;     // the end of the first one; empty: none at all
};

// Indexing adds no item, so the sample must already hold one; rows that need a second item call
// novoItem instead.
TProd& produto(TNFe& n) { return n.Det[0].Prod; }
TICMS& icms(TNFe& n) { return n.Det[0].Imposto.ICMS; }

// clang-format off
const Caso casos[] = {
    {"zone of the state", [](TNFe& n, Opcoes&) { n.Ide.cUF = 13; }, "<dhEmi>2026-03-05T14:30:00-04:00</dhEmi>", ""},
    {"configured zone", [](TNFe& n, Opcoes& o) { o.minutosDoFuso = -120, n.Ide.cUF = 13; }, "T14:30:00-02:00<", ""},
    {"filter", [](TNFe& n, Opcoes&) { n.Ide.natOp = "  Água  \r\n  fria "; }, "<natOp>Agua ; fria</natOp>", ""},
    {"accents kept", [](TNFe& n, Opcoes& o) { o.RetirarAcentos = false, n.Ide.natOp = "Água–€\tfria"; }, "<natOp>Água- fria</natOp>", ""},
    {"nearest plain text", [](TNFe& n, Opcoes&) { produto(n).xProd = "TUBO 1½ POL D’ÁGUA D´OR 2×3 M² 5µg Ø8☃A"; },
     "<xProd>TUBO 1 1/2 POL D'AGUA D'OR 2x3 M2 5ug O8 A</xProd>", ""},
    {"grown by the filter", [](TNFe& n, Opcoes&) { produto(n).uCom = "1½ KG"; }, "<uCom>1 1/2 KG<", "permitido [1 1/2 KG]."},
    {"shrunk by the filter", [](TNFe& n, Opcoes&) { produto(n).uCom = "CX    12"; }, "<uCom>CX 12<", ""},
    {"CDATA is text", [](TNFe& n, Opcoes&) { n.Ide.natOp = "a<![CDATA[b]]>c"; }, "a&lt;![CDATA[b]]&gt;c", ""},
    {"halves to even", [](TNFe& n, Opcoes&) { produto(n).vFrete = 0.125_c, produto(n).vSeg = 0.135_c, produto(n).vDesc = 0.005_c; },
     "<vFrete>0.12</vFrete><vSeg>0.14</vSeg><indTot>", ""},
    {"whole numbers", [](TNFe&, Opcoes& o) { o.SuprimirDecimais = true; }, "<vBC>12.50</vBC><pICMS>18</pICMS>", ""},
    {"no GTIN", [](TNFe& n, Opcoes&) { produto(n).cEAN = " "; }, "<cEAN>SEM GTIN</cEAN>", ""},
    {"no GTIN in 2018", [](TNFe& n, Opcoes&) { produto(n).cEAN = "", n.Ide.dEmi.setDate(QDate(2018, 12, 1)); }, "<cEAN></cEAN>", ""},
    {"homologation", [](TNFe& n, Opcoes&) { n.Ide.tpAmb = taHomologacao; }, "<xNome>NF-E EMITIDA EM AMBIENTE DE HOMOLOGACAO", ""},
    {"homologation NFC-e", [](TNFe& n, Opcoes&) { n.Ide.tpAmb = taHomologacao, n.Ide.modelo = 65; }, "<xProd>NOTA FISCAL EMITIDA", ""},
    {"empty mask on an NFC-e", [](TNFe& n, Opcoes&) { n.Ide.modelo = 65, n.Dest.CNPJCPF = "   .   .   -  "; }, "</emit><det ", ""},
    {"abroad", [](TNFe& n, Opcoes&) { n.Dest.EnderDest.cPais = 2496; }, "<cMun>9999999</cMun><xMun>EXTERIOR</xMun><UF>EX</UF>", ""},
    {"no country is Brazil", [](TNFe& n, Opcoes&) { n.Dest.EnderDest.cPais = 0; }, "<UF>SP</UF><CEP>01001000</CEP><xPais>", ""},
    {"exempt", [](TNFe& n, Opcoes&) { n.Dest.indIEDest = inIsento, n.Dest.IE = "123"; }, "<indIEDest>2</indIEDest><email>", ""},
    {"Simples goes by CSOSN", [](TNFe& n, Opcoes&) { n.Emit.CRT = crtSimplesNacional, icms(n).CSOSN = csosn400; },
     "<ICMS><ICMSSN102><orig>0</orig><CSOSN>400</CSOSN></ICMSSN102></ICMS>", ""},
    {"above the limit goes by CST", [](TNFe& n, Opcoes&) { n.Emit.CRT = crtSimplesExcessoReceita, icms(n).CSOSN = csosn400; },
     "<ICMS00><orig>0</orig><CST>00</CST><modBC>3</modBC><vBC>12.50</vBC><pICMS>18.0000</pICMS><vICMS>2.25</vICMS></ICMS00>", ""},
    {"a rate alone is no base", [](TNFe& n, Opcoes&) { icms(n).CST = cst90, icms(n).vBC = icms(n).vICMS = 0; }, "90</CST></ICMS90>", ""},
    {"deferral in SP", [](TNFe& n, Opcoes&) { icms(n) = {}, icms(n).CST = cst51; }, "<modBC>0</modBC></ICMS51>", ""},
    {"deferral in PR", [](TNFe& n, Opcoes&) { icms(n).CST = cst51, n.Ide.cUF = 41; }, "<pDif>0.0000</pDif><vICMSDif>0.00<", ""},
    {"938 forced", [](TNFe& n, Opcoes& o) { icms(n).CST = cst60, o.ForcarGerarTagRejeicao938 = fgtSomenteProducao; },
     "<vICMSSubstituto>0.00</vICMSSubstituto><vICMSSTRet>0.00</vICMSSTRet></ICMS60>", ""},
    {"forced elsewhere", [](TNFe& n, Opcoes& o) {
         // The row above limits 938 to production and gets two zero tags; here it is limited to
         // homologation, so the group must close right after its CST. The 906 option, though set
         // to always, must not add tags to this group either.
         icms(n).CST = cst60, o.ForcarGerarTagRejeicao938 = fgtSomenteHomologacao, o.ForcarGerarTagRejeicao906 = fgtSempre;
     }, "60</CST></ICMS60>", ""},
    {"no reduction declared", [](TNFe& n, Opcoes&) { icms(n).CST = cst15, icms(n).qBCMono = 1; }, "</vICMSMonoReten></ICMS15>", ""},
    {"NFC-e without IPI or empty PIS", [](TNFe& n, Opcoes&) {
         // The IPI has a value, so its absence from the fragment comes from the model 65 and not
         // from an empty group; the PIS is left out because it is empty.
         n.Ide.modelo = 65, n.Det[0].Imposto.PIS = {}, n.Det[0].Imposto.IPI.vIPI = 1;
     }, "</ICMS><COFINS>", ""},
    {"hash of the CSRT", [](TNFe& n, Opcoes& o) { n.infRespTec = {cnpjDeTeste, "ANA", "a@b.com", "11555566", 0, ""}, o.IdCSRT = 1, o.CSRT = "X"; },
     "<idCSRT>01</idCSRT><hashCSRT>1CxogJSnQkQYfanZfxk3Rxyop6A=</hashCSRT>", ""},
    {"old QR code", [](TNFe& n, Opcoes&) { n.infNFeSupl = {"http://a?b=1&c=" + QString(60, u'2'), QString(21, u'u')}; },
     "<qrCode><![CDATA[http://a?b=1&c=2", ""},

    {"missing", [](TNFe& n, Opcoes&) { n.Emit.xNome = " "; }, "<xNome></xNome>",
     "TAG:NFe/infNFe/emit ID:C03/xNome(Razão social ou Nome) - Nenhum valor informado."},
    {"too long, whole", [](TNFe& n, Opcoes&) { novoItem(n).Prod.uCom = "UNIDADE"; }, "<uCom>UNIDADE</uCom>",
     "TAG:NFe/infNFe/det[2]/prod ID:I09/uCom(Unidade comercial) - Tamanho maior que o máximo permitido [UNIDADE]."},
    {"too short", [](TNFe& n, Opcoes&) { produto(n).CFOP = "510"; }, "", "Tamanho menor que o mínimo permitido [510]."},
    {"negative", [](TNFe& n, Opcoes&) { produto(n).vDesc = -0.5_c; }, "<vDesc>-0.50<", "Conteúdo inválido [-0.50]."},
    {"long CNPJ is not cut", [](TNFe& n, Opcoes&) { n.Dest.CNPJCPF = cnpjDeTeste + "9"; }, "<CNPJ>112223330001819<", "[112223330001819]."},
    {"no recipient, no zeros", [](TNFe& n, Opcoes&) { n.Dest.CNPJCPF = ""; }, "<dest><CNPJ></CNPJ>", "E02/CNPJ(CNPJ) - Nenhum valor informado."},
    {"wrong CPF", [](TNFe& n, Opcoes&) { n.Dest.CNPJCPF = "1"; }, "<CPF>00000000001<", "E03/CPF(CPF) - Conteúdo inválido."},
    {"wrong GTIN", [](TNFe& n, Opcoes&) { produto(n).cEAN = "7891000100104"; }, "", "Código GTIN inválido [7891000100104]."},
    {"CST without a group", [](TNFe& n, Opcoes&) { icms(n).CST = cst45; }, "<CST>45</CST>", "Conteúdo inválido [45]."},
    {"no payment", [](TNFe& n, Opcoes&) { n.pag.clear(); }, "<pag></pag>", "(Forma de pagamento) - Nenhum valor informado."},
    {"reason without a time", [](TNFe& n, Opcoes&) { n.Ide.xJust = "SEM COMUNICACAO"; }, "<dhCont></dhCont>", "Nenhum valor informado."},
    {"too many items", [](TNFe& n, Opcoes&) { n = notaSimples(991); }, "<det nItem=\"991\">", "permitido - Máximo 990."},
    {"two specific products", [](TNFe& n, Opcoes&) { produto(n).arma = {{{}, "1", "2", "3"}}, produto(n).comb.cProdANP = 1; },
     "</arma></prod>", "este não foi gerado."},
    {"value and quantity", [](TNFe& n, Opcoes&) { n.Det[0].Imposto.IPI = {"", "", "", 0, "", ipi50, 1, 2, 0, 3, 4}; },
     "<cEnq>999</cEnq><IPITrib><CST>50</CST><qUnid>2.0000</qUnid>", "em conjunto com as TAG <qUnid> e <vUnid>."},
};
// clang-format on

}  // namespace

// QTest runs the private slots as tests, and calls escreve_data before escreve to obtain its rows.
class TestNFeWriter : public QObject {
    Q_OBJECT

private slots:
    // Each row carries just its index in casos, and the name of the case labels it in the test
    // output.
    void escreve_data() {
        QTest::addColumn<int>("posicao");
        for (int i = 0; i < int(std::size(casos)); ++i) QTest::newRow(casos[i].nome) << i;
    }

    // Invoice and options are created anew for each row, so a change made by one case cannot reach
    // the next.
    void escreve() {
        QFETCH(int, posicao);
        const Caso& caso = casos[posicao];
        TNFe nfe = notaSimples();
        Opcoes opcoes;
        caso.muda(nfe, opcoes);
        const XmlGerado gerado = GerarXml(nfe, opcoes);
        // On failure the last 2000 bytes of the XML are printed, so a mismatch near the start of a
        // long document may not show.
        QVERIFY2(gerado.xml.contains(caso.trecho), gerado.xml.right(2000));
        // value(0) gives an empty string when there are no alerts, where indexing would be out of
        // range.
        const QString primeiro = gerado.alertas.value(0);
        // Comparing the end lets a row leave out the path and id of the alert. Just the first
        // alert is compared: a row that expects one says nothing about those after it.
        QVERIFY2(caso.alerta.isEmpty() ? primeiro.isEmpty() : primeiro.endsWith(caso.alerta), qPrintable(primeiro));
    }

    void aChaveSorteadaFicaNaNota() {
        TNFe nfe = notaSimples();
        // Zero asks for a drawn code. GerarXml stores both the code and the key made from it in
        // the invoice, which is why it takes an invoice that can change.
        nfe.Ide.cNF = 0;
        const QByteArray primeira = GerarXml(nfe).xml;
        QVERIFY(ValidarChave(nfe.infNFe.ID));
        QCOMPARE(ExtrairCodigoChaveAcesso(nfe.infNFe.ID), nfe.Ide.cNF);
        // Equal bytes show that the second run reuses the stored code; if cNF had stayed zero,
        // another would be drawn and the key would differ.
        QCOMPARE(GerarXml(nfe).xml, primeira);
        QCOMPARE(ObterNomeArquivo(nfe), nfe.infNFe.ID.mid(3) + "-nfe.xml");

        // -2 stands for a code that really is zero, since 0 already means "draw one". It is
        // written as 00000000 and read back as -2, so generating again from the read invoice does
        // not draw a new code.
        nfe.Ide.cNF = -2;
        const QByteArray comZero = GerarXml(nfe).xml;
        QVERIFY(comZero.contains("<cNF>00000000</cNF>"));
        QCOMPARE(GerarXml(nfe).xml, comZero);
        QCOMPARE(LerXml(comZero).Ide.cNF, -2);

        // With a CNPJ in Avulsa, the key carries that one, stripped of its mask.
        nfe.Avulsa.CNPJ = "99.888.777/0001-00";
        GerarXml(nfe);
        QCOMPARE(ExtrairCNPJCPFChaveAcesso(nfe.infNFe.ID), "99888777000100");
    }

    void oSuplementoEntraAntesDaAssinatura() {
        TNFe nfe = notaSimples();
        // The signature has to be in the invoice before the first generation, so that the
        // supplement must find its place in XML that is already signed.
        assinaDeMentira(nfe);
        QByteArray xml = GerarXml(nfe).xml;
        // The first round inserts a supplement where there was none; the second replaces it with a
        // longer one, working on the XML left by the first. Both must equal a full generation byte
        // for byte.
        for (const char* qrCode : {"http://a?p=1", "http://a?p=22"}) {
            nfe.infNFeSupl = {qrCode, "http://b"};
            xml = comInfNFeSupl(xml, nfe);
            QCOMPARE(xml, GerarXml(nfe).xml);
        }
    }

    void municipiosDaTabela() {
        QTemporaryDir pasta;
        // Two towns share a name on purpose of the lookup by state: the first Santos has a code
        // starting with 22, the second with 35, the prefix of SP. Taking the first match by name
        // would give the wrong code.
        gravaArquivo(pasta.filePath("FiscIBGE.txt"), "2211001;Santos\r\n3548500;Santos\r\n3550308;São Paulo\r\n");
        Opcoes opcoes;
        // The option takes the folder, not the path of the file itself.
        opcoes.NormatizarMunicipios = true, opcoes.PathArquivoMunicipios = pasta.path();
        TNFe nfe = notaSimples();
        // The issuer lacks the name and the recipient lacks the code, so the table is used in both
        // directions; "SANTOS" also has to match in spite of its case.
        nfe.Emit.EnderEmit.xMun = "", nfe.Dest.EnderDest.xMun = "SANTOS", nfe.Dest.EnderDest.cMun = 0;
        const TNFe lida = LerXml(GerarXml(nfe, opcoes).xml);
        // The table has "São Paulo"; the accent is gone because the name passes through the
        // writer's text filter.
        QCOMPARE(lida.Emit.EnderEmit.xMun, "Sao Paulo");
        QCOMPARE(lida.Dest.EnderDest.cMun, 3548500);
    }

    void municipiosEmbutidos() {
        QCOMPARE(ObterCodigoMunicipio("Vitória", "es"), 3205309);
        // Differs from the code of Vitória in the last digit alone, and must yield an empty name,
        // not a near match.
        QCOMPARE(ObterNomeMunicipio(3205308), "");
        // No real municipality may be stopped by the rule of the check digit.
        const QByteArrayList linhas = QResource(":/nfe/MUNICIPIOS.tsv").uncompressedData().trimmed().split('\n').mid(1);
        // Without this, an absent or empty resource would leave the loop below with nothing to
        // check and the test would pass. The heading line was already dropped by mid(1).
        QVERIFY(linhas.size() >= 5570);
        for (const QByteArray& linha : linhas) {
            const int cMun = linha.left(7).toInt();
            QVERIFY2(ValidarMunicipio(cMun) && !ObterNomeMunicipio(cMun).isEmpty(), linha);
        }
    }

    void notaProcessada() {
        TNFe nfe = notaSimples();
        const QByteArray nota = GerarXml(nfe).xml;
        const TProcNFe protocolo = protocoloDeTeste(nfe.infNFe.ID.mid(3));
        // The prolog and the newline around the note must disappear, while the note itself stays
        // byte for byte as it was; a signature over it would break otherwise.
        const QByteArray processada = GerarNFeProc("<?xml version=\"1.0\"?>\n" + nota + '\n', protocolo).xml;
        QVERIFY(processada.contains('>' + nota + "<protNFe versao=\"4.00\"><infProt Id=\"ID135260000012345\">"));
        QVERIFY(processada.contains("T14:31:00-03:00<") && !processada.contains("cMsg"));
        QVERIFY(LerXml(processada).procNFe == protocolo);

        // No protocol text, no note, and an empty protocol: each must give one alert and no XML,
        // not a half-built document.
        for (const XmlGerado& incompleta : {GerarNFeProc(nota, QByteArray()), GerarNFeProc({}, protocolo), GerarNFeProc(nota, TProcNFe())})
            QVERIFY(incompleta.xml.isEmpty() && incompleta.alertas.size() == 1);
        const XmlGerado deOutra = GerarNFeProc(nota, protocoloDeTeste(chaveDeTeste));
        QVERIFY(deOutra.xml.isEmpty() && deOutra.alertas.value(0).contains("O protocolo é de outra nota"));
    }

    void notaProcessadaDosArquivos() {
        TNFe nfe = notaSimples();
        QTemporaryDir pasta;
        const QString nota = pasta.filePath("nota.xml"), resposta = pasta.filePath("resposta.xml");
        gravaArquivo(nota, GerarXml(nfe).xml);
        // This has to come before the response is written, because it depends on the file not
        // existing yet.
        QVERIFY(GerarNFeProcDosArquivos(nota, resposta, "").alertas.value(0).endsWith("(PROTOCOLO) - Arquivo não encontrado."));

        // The key fills %1 before the number fills %2; as it holds digits alone, it cannot bring
        // in a new placeholder.
        const auto protocolo = [](const QString& chave, int numero) {
            return QString("<protNFe><infProt><chNFe>%1</chNFe><nProt>%2</nProt></infProt></protNFe>").arg(chave).arg(numero).toUtf8();
        };
        // The protocol of another note comes first, so picking by position would give 1; the match
        // by key gives 2. The cStat outside the protocols must not hinder it.
        gravaArquivo(resposta, "<ret><cStat>101</cStat>" + protocolo(chaveDeTeste, 1) + protocolo(nfe.infNFe.ID.mid(3), 2) + "</ret>");
        QCOMPARE(LerXml(GerarNFeProcDosArquivos(nota, resposta, "").xml).procNFe.nProt, "2");
        // The same response is accepted in either of the two protocol arguments.
        QCOMPARE(LerXml(GerarNFeProcDosArquivos(nota, "", resposta).xml).procNFe.nProt, "2");

        gravaArquivo(resposta, "<ret>" + protocolo(chaveDeTeste, 1) + "</ret>");
        QVERIFY(GerarNFeProcDosArquivos(nota, resposta, "").xml.isEmpty());
    }

    void documentosComoTexto() {
        // The Id of the outer element comes first in the text but must be passed over, since the
        // search is for infNFe.
        QCOMPARE(EncontrarURI("<a Id=\"1\"><infNFe v=\"4\" Id=\"NFe2\">", "infNFe"), "NFe2");
        QCOMPARE(EncontrarURI("<a Id=\"1\">", "infNFe"), "");
        QVERIFY_THROWS_EXCEPTION(Erro, EncontrarURI("<a Id=\"1"));
        // The document has its own xmlns, so the "b" offered as a default is ignored, and the
        // prolog is kept.
        QCOMPARE(ObterDFeXML("<?xml v?><x><NFe xmlns=\"a\">1</NFe></x>", "NFe", "b"), "<?xml v?><NFe xmlns=\"a\">1</NFe>");
        // NFeX must not match by its beginning; n:nfe does match, despite prefix and case, and
        // comes out renamed to NFe with the default xmlns, as it has none.
        QCOMPARE(ObterDFeXML("<x><NFeX/><n:nfe>é</n:nfe></x>", "NFe", "b"), "<NFe xmlns=\"b\">é</NFe>");
        const QByteArray modelo = SignatureElement("NFe1", true, " Id=\"s\"", QCryptographicHash::Sha256);
        QVERIFY(XmlEstaAssinado(modelo) && modelo.contains("URI=\"#NFe1\"") && modelo.contains("#rsa-sha256"));
    }
};

// Runs under a QCoreApplication, so no display is needed. The .moc include below is required
// because a class with Q_OBJECT is defined in a .cpp file.
QTEST_GUILESS_MAIN(TestNFeWriter)
#include "test_nfe_writer.moc"
