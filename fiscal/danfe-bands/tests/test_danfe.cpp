/*
 * Draws invoices, consumer coupons, events and number voidings with sample data and checks what
 * comes out. A drawing is examined in two ways: as page elements, to find cut or overlapping text,
 * and as a saved PDF, whose text and codes are read back. Table-driven tests take their cases from
 * the matching _data slot, where a row can carry a function that changes options and invoice
 * before drawing. The remaining tests go through the printing and saving methods and check jobs,
 * file names and error messages.
 */
#include <QBuffer>
#include <QPainter>

#include "fiscal/danfe-bands/danfce.h"
#include "fiscal/danfe-bands/danfe.h"
#include "fiscal/nfe-component/componente_nfe.h"
#include "nota_de_exemplo.h"
#include "platform/base/caminhos.h"
#include "platform/pages/pagina.h"
#include "platform/report/impresso.h"
#include "platform/testing/impressos.h"
#include "platform/testing/teste.h"

using Ajuste = std::function<void(TFiscNFeDANFeRL&, TNFe&)>;
using AjusteDoCupom = std::function<void(TNFe&)>;

namespace {

// Line breaks and runs of spaces become single spaces, so an expected piece may span several cells
// or lines.
QString corrido(const Imprimivel& impresso) { return impresso.textoSimples().simplified(); }

// Each wanted piece, and none of those written with a "!" in front.
QString faltaEm(const QString& texto, const QStringList& trechos) {
    // Returns the failing piece together with the whole text, so a comparison with "" shows at
    // once what was really printed.
    for (const QString& trecho : trechos)
        if (trecho.startsWith(u'!') ? texto.contains(trecho.mid(1)) : !texto.contains(trecho)) return trecho + " in " + texto;
    return {};
}

// The first text or symbol that is cut, leaves the paper or lies over another.
QString defeitoDe(const Imprimivel& impresso) {
    QString defeito;
    // Pages are examined one by one; the list of occupied areas starts anew on each, since only
    // elements of the same page can collide.
    impresso.compoe([&](papel::Pagina&& pagina) {
        std::vector<QRectF> ocupadas;
        for (const papel::Elemento& elemento : pagina.elementos) {
            const auto* texto = std::get_if<papel::Texto>(&elemento.desenho);
            // Lines, frames and other drawings may lie under text, so only texts and bar symbols
            // are compared.
            if (!texto && !std::holds_alternative<papel::Barras>(elemento.desenho)) continue;
            // Each area is shrunk by 0.1 at the sides and 0.25 at top and bottom, so that
            // neighbouring cells which merely touch do not count as overlapping.
            const QRectF area = elemento.area.adjusted(0.1, 0.25, -0.1, -0.25);
            const bool sobreOutro = std::ranges::any_of(ocupadas, [&](const QRectF& outra) { return outra.intersects(area); });
            // An ellipsis at the end is taken as the sign of a cut text. A later defect overwrites
            // an earlier one in the result.
            if (sobreOutro || !QRectF({}, pagina.tamanho).contains(area) || (texto && texto->texto.endsWith("…")))
                defeito = texto ? texto->texto : "barras";
            // Added after the comparison, or the element would collide with itself.
            ocupadas.push_back(area);
        }
    });
    return defeito;
}

// Leaves the PDF among the test artefacts and returns its path for reading back. Two drawings with
// the same name would overwrite each other, so row names must differ between tests.
QString grava(const Imprimivel& impresso, const QString& nome) {
    const QString arquivo = artefato("danfe/" + nome + ".pdf");
    impresso.gravaPdf(arquivo);
    return arquivo;
}

// Makes the picture in memory and returns it as Base64 text of a PNG, the form in which these
// tests set the Logo option; no image file is needed.
QString logo() {
    QImage imagem(120, 120, QImage::Format_RGB32);
    imagem.fill(Qt::white);
    // The temporary painter ends with this statement, so the image is complete and free before it
    // is saved.
    QPainter(&imagem).fillRect(10, 10, 100, 100, QBrush(Qt::darkBlue, Qt::DiagCrossPattern));
    QBuffer png;
    imagem.save(&png, "PNG");
    return png.data().toBase64();
}

// Switches on the optional frames and fills the data they show. Call it after SetTipoDANFE, which
// turns the EAN column off again.
void comTodosOsQuadros(TFiscNFeDANFeRL& danfe, TNFe& nota) {
    danfe.Logo = logo();
    danfe.Site = "www.boapraca.com.br";
    danfe.Sistema = "Bravimar";
    danfe.Usuario = "MARIA";
    danfe.ExibeCampoDePagamento = eipQuadro;
    danfe.ExibeDadosISSQN = danfe.AlternaCoresProdutos = true;
    danfe.SetExibeEAN(true);
    nota.Cobr.Fat = {"1234", 750, 0, 750};
    // The due dates run from April to October. The month is 3 + i, so more than nine instalments
    // would give an invalid date.
    for (int i = 1; i <= 7; ++i) nota.Cobr.Dup.push_back({comZeros(i, 3), QDate(2024, 3 + i, 15), 107.14_c});
    nota.Entrega = {"52998224725", "DEPÓSITO", "RUA DO PORTO", "0", "GALPÃO 3", "BRÁS", 0, "SÃO PAULO", "SP", 3001000, 0, "", "", "", ""};
    nota.Transp.Transporta = {"11444777000161", "TRANSPORTES RÁPIDO SUL LTDA", "123456", "RODOVIA BR 101 KM 12", "SERRA", "ES"};
    // The second volume has quantity 0 and blank texts, so empty fields are drawn as well.
    nota.Transp.Vol = {{3, "CAIXA", "", "1-3", 1200.5_c, 1250, {}}, {0, "", "BOA PRAÇA", "", 0, 12, {}}};
}

// Texts as long as the layout allows, and the amounts of a wholesaler.
void alonga(TNFe& nota) {
    // Exactly sixty characters; the item description below uses it twice, for 120.
    const QString sessenta = "COOPERATIVA AGROPECUÁRIA DOS PRODUTORES DO NORTE CAPIXABA SA";
    TTransporta& transportador = nota.Transp.Transporta;
    // The loop runs over addresses, so it changes the fields of the invoice itself.
    for (QString* texto : {&nota.Ide.natOp, &nota.Emit.xNome, &nota.Dest.xNome, &transportador.xNome, &transportador.xEnder})
        *texto = sessenta;
    for (TEnderecoNFe* endereco : {&nota.Emit.EnderEmit, &nota.Dest.EnderDest}) {
        endereco->xLgr = endereco->xCpl = endereco->xBairro = sessenta;
        transportador.xMun = endereco->xMun = "VILA BELA DA SANTÍSSIMA TRINDADE";
    }
    // Needs at least one item in the invoice.
    TProd& p = nota.Det[0].Prod;
    nota.procNFe.nProt = "13526000000012345";
    p.cProd = "7891000315507-AZUL-GG";
    p.xProd = sessenta + sessenta;
    p.uCom = "MILHEI";
    p.qCom = 123456.789_c;
    p.vUnCom = 123456.7891_d;
    TICMS& icms = nota.Det[0].Imposto.ICMS;
    p.vProd = icms.vBC = icms.vBCST = 12345678.9_c;
    p.vDesc = icms.vICMS = icms.vICMSST = nota.Det[0].Imposto.IPI.vIPI = 2098765.41_c;
    TICMSTot& t = nota.Total.ICMSTot;
    // Also writes to the first payment and the first instalment, so comTodosOsQuadros has to run
    // before this function.
    t.vNF = t.vProd = t.vBC = t.vICMS = t.vDesc = t.vTotTrib = nota.pag[0].vPag = nota.Cobr.Dup[0].vDup = 98765432.1_c;
    nota.Cobr.Fat.vOrig = nota.Cobr.Fat.vLiq = t.vNF;
    nota.pag[0].tPag = doCodigo<decltype(nota.pag[0].tPag)>(u"18");
}

// Builds an event that already has its answer. Identifier and event type text are not set here, so
// the file name has to be assembled from type, key and sequence.
TInfEventoCollectionItem eventoDe(const TNFe& nota, TFiscTipoEvento tipo) {
    TInfEventoCollectionItem evento;
    TInfEvento& inf = evento.InfEvento;
    inf.chNFe = soDigitos(nota.infNFe.ID);
    inf.tpEvento = tipo;
    inf.nSeqEvento = 1;
    inf.versaoEvento = "1.00";
    inf.dhEvento = evento.RetInfEvento.dhRegEvento = nota.Ide.dEmi.addSecs(600);
    // Justification, correction and conditions of use are filled whatever the type, so a test can
    // check that a report prints only the text that belongs to it.
    inf.detEvento.xJust = "Cliente desistiu da compra";
    inf.detEvento.xCorrecao = "Onde se lê CAIXA|leia-se FARDO";
    // The text goes on after the colon with "I -"; the event test checks that a new line begins
    // there.
    inf.detEvento.xCondUso = "A Carta de Correcao pode ser utilizada desde que o erro nao esteja relacionado com: I - as variaveis";
    evento.RetInfEvento.cStat = 135;
    evento.RetInfEvento.xMotivo = "Evento registrado e vinculado a NF-e";
    evento.RetInfEvento.nProt = "332240000012399";
    return evento;
}

// A model 65 invoice, with the key generated for that model, no recipient and a QR code text that
// contains the key.
TNFe cupomDe(int itens) {
    TNFe nota = notaDeExemplo(itens, 65);
    // Clears the whole recipient, which the coupon shows as an unidentified consumer.
    nota.Dest = {};
    nota.infNFeSupl = {"http://app.sefaz.es.gov.br/ConsultaNFCe?p=" + soDigitos(nota.infNFe.ID) + "|2|1|1|" + QString("9F3A").repeated(10),
        "www.sefaz.es.gov.br/nfce/consulta"};
    return nota;
}

}  // namespace

// Qt Test runs a private slot once for each row of the slot with the same name plus _data, or just
// once if there is none.
class TestDanfe : public QObject {
    Q_OBJECT

private slots:
    // Four layouts with three sizes make twelve rows. The row name, such as "retrato-30", also
    // becomes the name of the PDF.
    void leiautes_data() {
        QTest::addColumn<int>("tipo");
        QTest::addColumn<int>("itens");
        const std::pair<const char*, int> tipos[] = {
            {"retrato", tiRetrato}, {"paisagem", tiPaisagem}, {"simplificado", tiSimplificado}, {"nfce", tiNFCe}};
        for (const auto& [nome, tipo] : tipos)
            for (int itens : {1, 30, 990}) QTest::addRow("%s-%d", nome, itens) << tipo << itens;
    }
    void leiautes() {
        QFETCH(int, tipo);
        QFETCH(int, itens);
        TFiscNFeDANFeRL danfe;
        danfe.SetTipoDANFE(TFiscTipoImpressao(tipo));
        TNFe nota = tipo == tiNFCe ? cupomDe(itens) : notaDeExemplo(itens);
        // The optional frames are tried only with 30 items; the rows with 1 and 990 keep the plain
        // invoice, and coupons do not use these options.
        if (itens == 30 && tipo != tiNFCe) comTodosOsQuadros(danfe, nota);
        const Relatorio relatorio = tipo == tiNFCe ? TFiscNFeDANFCeFortes().desenhaNota(nota) : danfe.desenhaNota(nota);
        QCOMPARE(defeitoDe(relatorio), "");

        const QString arquivo = grava(relatorio, QTest::currentDataTag());
        const QString texto = textoDoPdf(arquivo);
        // Looks for the code of each item, so one lost at a page break is noticed.
        for (const auto& item : nota.Det) QVERIFY2(texto.contains(item.Prod.cProd), qPrintable(item.Prod.cProd));
        QVERIFY(texto.contains(nota.Total.ICMSTot.vNF.formata()));
        // The extracted text has one form feed for each page, so counting them gives the number of
        // pages.
        const int paginas = int(texto.count(u'\f'));
        if (tipo == tiRetrato || tipo == tiPaisagem) {
            // Both places take the same number: with three pages the text must contain ". 3/3",
            // which shows that the printed total matches the real one.
            QVERIFY(texto.simplified().contains(QString(". %1/%1").arg(paginas)));
            // The receipt slip belongs to the invoice, not to each page, so it appears once
            // however many pages there are.
            QCOMPARE(texto.count("RECEBEMOS DE"), 1);
            // Section 0 is the first page: it must hold the transport frame and already the first
            // item.
            QCOMPARE(faltaEm(texto.section(u'\f', 0, 0), {"PESO BRUTO", nota.Det[0].Prod.cProd}), "");
            QCOMPARE(codigosDoPdf(arquivo, paginas), QStringList(soDigitos(nota.infNFe.ID)));
        } else {
            // These two layouts keep 30 items on a single page; 990 need a second one.
            QCOMPARE(paginas, itens < 990 ? 1 : 2);
            const QString codigo = tipo == tiNFCe ? nota.infNFeSupl.qrCode : soDigitos(nota.infNFe.ID);
            QCOMPARE(codigosDoPdf(arquivo, tipo == tiNFCe ? paginas : 1, 203), QStringList(codigo));
        }
    }

    // The second column means two things: for the invoice it selects the label, for the coupon the
    // 58 roll instead of the 80 one.
    void textosEValoresLongos_data() {
        QTest::addColumn<int>("tipo");
        QTest::addColumn<bool>("estreito");
        QTest::newRow("retrato") << int(tiRetrato) << false;
        QTest::newRow("paisagem") << int(tiPaisagem) << false;
        QTest::newRow("simplificado") << int(tiSimplificado) << false;
        QTest::newRow("etiqueta") << int(tiRetrato) << true;
        QTest::newRow("nfce") << int(tiNFCe) << false;
        QTest::newRow("nfce-58") << int(tiNFCe) << true;
    }
    void textosEValoresLongos() {
        QFETCH(int, tipo);
        QFETCH(bool, estreito);
        TFiscNFeDANFeRL danfe;
        TFiscNFeDANFCeFortes danfce;
        danfe.SetTipoDANFE(TFiscTipoImpressao(tipo));
        danfe.Etiqueta = estreito;
        danfe.CasasDecimais = {4, 4};
        danfce.LarguraBobina = estreito ? 58 : 80;
        TNFe nota = tipo == tiNFCe ? cupomDe(3) : notaDeExemplo(3);
        // The order matters: alonga writes to the first instalment, which exists only after this
        // call.
        comTodosOsQuadros(danfe, nota);
        alonga(nota);
        const Relatorio relatorio = tipo == tiNFCe ? danfce.desenhaNota(nota) : danfe.desenhaNota(nota);
        // Saved before the checks, so that the PDF can be looked at when one of them fails.
        grava(relatorio, QString("longos-") + QTest::currentDataTag());
        QCOMPARE(defeitoDe(relatorio), "");
        // The address, telephone and site of the issuer are required only in the full portrait and
        // landscape layouts.
        if (tipo == tiPaisagem || (tipo == tiRetrato && !estreito))
            QCOMPARE(faltaEm(corrido(relatorio), {"29010-002", "(27)3322-1100", danfe.Site}), "");
        // The label shows no item amounts, so the check below does not apply. The narrow coupon
        // row also sets Etiqueta on the unused danfe, hence the test of the type.
        if (danfe.Etiqueta && tipo != tiNFCe) return;
        // One item value, the quantity and the invoice total in full, with thousands separators:
        // nothing may be shortened to fit.
        QCOMPARE(faltaEm(corrido(relatorio), {"12.345.678,90", "123.456,789", "98.765.432,10"}), "");
    }

    void variantes_data() {
        QTest::addColumn<Ajuste>("ajuste");
        QTest::addColumn<QStringList>("trechos");
        // The parameter types turn each generic lambda into an Ajuste and each list into a
        // QStringList before they enter the table; the column types and QFETCH demand exactly
        // these.
        const auto caso = [](const char* nome, const Ajuste& ajuste, const QStringList& trechos) {
            QTest::newRow(nome) << ajuste << trechos;
        };
        // Protocol number and time of receipt as one run of text, two seconds after the time of
        // issue.
        const QString protocolo = "332240000012345 15/03/2024 14:30:07";
        // The unchanged invoice is the base case: two items of 25,00 make 50,00, and the pieces
        // with "!" show that optional frames and warnings stay away.
        caso("autorizada", [](auto&, auto&) {},
            {protocolo, "Nº 000.001.234", "SÉRIE 001", "01305-000", "(11)98765-4321", "(27)3322-1100", "11.444.777/0001-61",
                "000 6102 UN 2,00 12,50 25,00", "VALOR TOTAL: R$ 50,00", "!SEM VALOR", "!FATURA", "!ISSQN"});
        // A third decimal is printed only when the value has one: 0,335 beside 2,00, and 6,999
        // beside 12,50.
        caso("milesimos", [](auto&, TNFe& n) { n.Det[0].Prod.qCom = 0.335_c, n.Det[1].Prod.vUnCom = 6.999_d; },
            {"UN 0,335 12,50", "UN 2,00 6,999"});
        // An empty protocol means not sent: the warning takes its place, and the hint about
        // checking authenticity disappears too.
        caso("nao-enviada", [](auto&, TNFe& n) { n.procNFe = {}; },
            {"NF-E NÃO ENVIADA PARA SEFAZ", "NF-e NÃO PROTOCOLADA NA SEFAZ - SEM VALOR FISCAL", "!PROTOCOLO DE AUT", "!autenticidade"});
        // A denied invoice still shows its protocol, whereas the rejected one in the next case
        // shows only the reason.
        caso("denegada", [](auto&, TNFe& n) { n.procNFe.cStat = 302; }, {"NF-e DENEGADA", protocolo});
        caso("rejeitada", [](auto&, TNFe& n) { n.procNFe.cStat = 204, n.procNFe.xMotivo = "Duplicidade"; },
            {"Duplicidade", "!" + protocolo});
        // Cancellation and test environment are independent, and both notices must appear
        // together.
        caso("homologacao-cancelada", [](auto& d, TNFe& n) { d.NFeCancelada = true, n.Ide.tpAmb = taHomologacao; },
            {"NF-e CANCELADA", "AMBIENTE DE HOMOLOGAÇÃO - NF-E SEM VALOR FISCAL"});
        // The number comes from the ProtocoloNFe option, since the invoice itself has no protocol
        // here.
        caso("epec", [](auto& d, TNFe& n) { d.ProtocoloNFe = "891240000000001", n.Ide.tpEmis = teDPEC, n.procNFe = {}; },
            {"NÚMERO DE REGISTRO DO EPEC", "891240000000001", "DPEC regularmente recebida"});
        // Status 150 counts as authorised as well, so the protocol is printed.
        caso("paisagem-fora-de-prazo", [](auto& d, TNFe& n) { d.SetTipoDANFE(tiPaisagem), d.PosCanhoto = prRodape, n.procNFe.cStat = 150; },
            {protocolo, "!Autorizado o uso"});
        caso("paisagem-percentual",
            [](auto& d, TNFe& n) {
                // A discount of 5 on 25 gives the 20,00 in the percentage column.
                d.SetTipoDANFE(tiPaisagem), d.ImprimeDescPorPercentual = d.ImprimeTotalLiquido = true, n.Det[0].Prod.vDesc = 5;
            },
            {"PERC.(%)", "12,50 25,00 20,00 25,00"});
        // Here the discount stays an amount: 25,00 less 4,00 gives the 21,00 in the net column.
        caso("paisagem-liquido",
            [](auto& d, TNFe& n) { d.SetTipoDANFE(tiPaisagem), d.ImprimeTotalLiquido = true, n.Det[0].Prod.vDesc = 4; },
            {"LÍQUIDO", "12,50 4,00 21,00 25,00"});
        caso("simples-sem-desconto",
            [](auto& d, TNFe& n) {
                // Several independent options share this row. The item has no discount, so its net
                // value equals the gross 25,00.
                d.ImprimeDescAcrescItem = idaiComValor, d.PosCanhoto = prRodape, d.PosCanhotoLayout = prlBarra, d.Fonte.Nome = nfCourierNew;
                d.ExibeInforAdicProduto = infSeparadamente, n.Det[0].infAdProd = "Lote 7|Safra 23";
                // Under this tax regime the column shows the CSOSN, printed as 0102 with the
                // origin digit in front.
                n.Emit.CRT = crtSimplesNacional, n.Det[0].Imposto.ICMS.CSOSN = csosn102;
            },
            {"CSOSN", "0102 6102 UN 2,00 12,50 25,00 25,00", "Lote 7 Safra 23"});
        // A logo of fixed size placed on top must still leave room for the address of the issuer.
        caso("logo-fixo", [](auto& d, auto&) { d.Logo = logo(), d.TamanhoLogoWidth = d.TamanhoLogoHeight = 50, d.LogoemCima = true; },
            {"29010-002"});
        caso("logo-em-cima",
            [](auto& d, auto&) { d.Logo = logo(), d.LogoemCima = true, d.Site = "www.bp.com.br", d.Email = "nfe@bp.com.br"; },
            {"(27)3322-1100", "www.bp.com.br", "nfe@bp.com.br"});
        // The receipt slip, the issuer and the label of the key are left out on continuous forms,
        // while number and series are still printed.
        caso("formulario-continuo", [](auto& d, auto&) { d.FormularioContinuo = true; },
            {"Nº 000.001.234", "!RECEBEMOS", "!BOA PRAÇA", "!CHAVE DE"});
        // Status 135 in the protocol is enough for a cancelled invoice, without the NFeCancelada
        // option. The share of taxes is 8,10 of 50,00, that is 16,20%.
        caso("simplificado-cancelada", [](auto& d, TNFe& n) { d.SetTipoDANFE(tiSimplificado), n.procNFe.cStat = 135; },
            {"NF-e CANCELADA", "Cancelamento", "Valor aprox. dos tributos: 8,10(16,20%)(Fonte: IBPT)"});
        // The label form of the simplified layout keeps the total but drops items and taxes.
        caso("simplificado-etiqueta", [](auto& d, auto&) { d.SetTipoDANFE(tiSimplificado), d.Etiqueta = true; },
            {"DANFE Simplificado - Etiqueta", "VALOR TOTAL DA NOTA FISCAL: 50,00", "!CAFÉ", "!tributos"});
        caso("etiqueta", [](auto& d, TNFe& n) { d.Etiqueta = true, n.Ide.tpAmb = taHomologacao; },
            {"DANFE Etiqueta", "HOMOLOGAÇÂO - SEM VALOR FISCAL", "Número: 000.001.234 - Série: 001", "!CAFÉ"});
    }
    void variantes() {
        QFETCH(Ajuste, ajuste);
        QFETCH(QStringList, trechos);
        TFiscNFeDANFeRL danfe;
        TNFe nota = notaDeExemplo(2);
        // Runs before drawing and may change both the options and the invoice, each of them new
        // for every row.
        ajuste(danfe, nota);
        const Relatorio relatorio = danfe.desenhaNota(nota);
        grava(relatorio, QTest::currentDataTag());
        QCOMPARE(faltaEm(corrido(relatorio), trechos), "");
        QCOMPARE(defeitoDe(relatorio), "");
    }

    // With a security form each page repeats the contingency notice and carries a second code,
    // generated from the invoice data.
    void formularioDeSegurancaTemOSegundoCodigoEOAvisoEmCadaPagina() {
        // Sixty items fill two pages, which is why the notices below are counted twice.
        TNFe nota = notaDeExemplo(60);
        nota.procNFe = {};
        nota.Ide.tpEmis = teFSDA;
        nota.Ide.dhCont = nota.Ide.dEmi;
        nota.Ide.xJust = "Sem acesso a internet";
        const QString arquivo = grava(TFiscNFeDANFeRL().desenhaNota(nota), "fs-da");
        QCOMPARE(codigosDoPdf(arquivo), QStringList({soDigitos(nota.infNFe.ID), GerarChaveContingencia(nota)}));
        QCOMPARE(textoCorridoDoPdf(arquivo).count("Motivo contingência: Sem acesso a internet"), 2);
        QCOMPARE(textoCorridoDoPdf(arquivo).count("DADOS DA NF-E"), 2);
    }

    // The frames, the test environment notice and the contingency data all take height from the
    // first landscape page; at least the first item must still fit there.
    void aPaisagemCheiaAindaComecaOsItensNaPrimeiraFolha() {
        TFiscNFeDANFeRL danfe;
        danfe.SetTipoDANFE(tiPaisagem);
        TNFe nota = notaDeExemplo(30);
        comTodosOsQuadros(danfe, nota);
        nota.Ide.tpAmb = taHomologacao;
        nota.Ide.tpEmis = teFSDA;
        const Relatorio relatorio = danfe.desenhaNota(nota);
        QCOMPARE(defeitoDe(relatorio), "");
        const QString texto = textoDoPdf(grava(relatorio, "paisagem-cheia"));
        QCOMPARE(faltaEm(texto.section(u'\f', 0, 0), {"PESO BRUTO", nota.Det[0].Prod.cProd}), "");
    }

    void dadosAdicionaisLongosContinuamSemPerderPalavra() {
        TNFe nota = notaDeExemplo(1);
        nota.InfAdic.infCpl.clear();
        // Six hundred different words of the same length, obs100x to obs699x, so each can be
        // counted without matching part of another.
        for (int i = 100; i < 700; ++i) nota.InfAdic.infCpl += QString("obs%1x ").arg(i);
        // The two low bits of the counter give the four combinations: bit 0 expands the field, bit
        // 1 selects landscape, so 3 means both.
        for (int variante = 0; variante < 4; ++variante) {
            TFiscNFeDANFeRL danfe;
            danfe.ExpandirDadosAdicionaisAuto = variante & 1;
            danfe.SetTipoDANFE(variante & 2 ? tiPaisagem : tiRetrato);
            const Relatorio relatorio = danfe.desenhaNota(nota);
            const QString texto = relatorio.textoSimples();
            // Exactly one occurrence: the break between pages may neither lose a word nor repeat
            // it.
            for (int i = 100; i < 700; ++i) QCOMPARE(texto.count(QString("obs%1x").arg(i)), 1);
            // The heading must come after the first form feed, that is on a later page. A missing
            // heading gives -1 and fails as well.
            QVERIFY(texto.indexOf("CONTINUAÇÃO DAS INFORMAÇÕES") > texto.indexOf(u'\f'));
            QCOMPARE(defeitoDe(relatorio), "");
            grava(relatorio, QString("adicionais-%1").arg(variante));
        }
    }

    void cupom_data() {
        QTest::addColumn<int>("bobina");
        QTest::addColumn<AjusteDoCupom>("ajuste");
        QTest::addColumn<QStringList>("trechos");
        // The item total stays at 25,00 although 1,25 times 5,999 is about 7,50: the coupon must
        // print the stored value and not work it out again. Less 5 of discount, 50,00 becomes
        // 45,00; the payment of 50,00 then leaves 5,00 in change.
        const AjusteDoCupom comTroco = [](TNFe& n) {
            n.Det[0].Prod.qCom = 1.25_c, n.Det[0].Prod.vUnCom = 5.999_d;
            n.Total.ICMSTot.vDesc = 5, n.Total.ICMSTot.vNF = 45, n.pag.vTroco = 5;
            n.Dest.CNPJCPF = "52998224725", n.Dest.xNome = "JOÃO DA SILVA";
        };
        // No protocol and a QR code text that is 330 characters longer, which makes the symbol
        // much denser and harder to fit and to read.
        const AjusteDoCupom offline = [](TNFe& n) {
            n.Ide.tpEmis = teOffLine, n.procNFe = {};
            n.infNFeSupl.qrCode += QString("aZ+/9k").repeated(55);
        };
        const AjusteDoCupom cancelada = [](TNFe& n) { n.Ide.tpAmb = taHomologacao, n.procNFe.cStat = 101; };
        // The expected pieces run across several fields, so they also fix the order in which the
        // coupon prints them.
        QTest::newRow("nfce-online")
            << 80 << comTroco
            << QStringList{"1,25 UN 5,999 25,00",
                   "2 UN 12,50 25,00 Qtde. total de itens 2 Valor total R$ 50,00 Desconto R$ 5,00 Valor a Pagar R$ 45,00",
                   "Dinheiro 50,00 Troco R$ 5,00 Consulte",
                   "CONSUMIDOR - CPF 529.982.247-25 JOÃO DA SILVA NFC-e nº 000001234 Série 001 15/03/2024 14:30:05",
                   "Protocolo de Autorização: 332240000012345", "R$ 8,10 Pedido 5512 Entregar", "!CONTINGÊNCIA", "!Acréscimos"};
        QTest::newRow("nfce-offline") << 80 << offline
                                      << QStringList{"Eletrônica EMITIDA EM CONTINGÊNCIA Pendente de autorização", "NÃO IDENTIFICADO",
                                             "!Protocolo"};
        // On the narrow roll only one thing is checked beyond the common tests: the notice follows
        // directly after the time of issue.
        QTest::newRow("nfce-offline-58") << 58 << offline << QStringList{"14:30:05 EMITIDA EM CONTINGÊNCIA"};
        QTest::newRow("nfce-homologacao") << 80 << cancelada
                                          << QStringList{"EMITIDA EM AMBIENTE DE HOMOLOGAÇÃO - SEM VALOR FISCAL NFC-e CANCELADA"};
    }
    void cupom() {
        QFETCH(int, bobina);
        QFETCH(AjusteDoCupom, ajuste);
        QFETCH(QStringList, trechos);
        TFiscNFeDANFCeFortes danfce;
        danfce.LarguraBobina = bobina;
        // The coupon is created anew for each row and adjusted before drawing, so changes do not
        // reach the next row.
        TNFe nota = cupomDe(2);
        ajuste(nota);
        const Relatorio relatorio = danfce.desenhaNota(nota);
        const QString arquivo = grava(relatorio, QTest::currentDataTag());
        QCOMPARE(faltaEm(textoCorridoDoPdf(arquivo), trechos), "");
        QCOMPARE(defeitoDe(relatorio), "");
        // The code read from the drawn symbol must equal the whole text, including the long
        // offline one.
        QCOMPARE(codigosDoPdf(arquivo, 1, 203), QStringList(nota.infNFeSupl.qrCode));
    }

    void eventosSaemComASuaNotaQuandoEstaCarregada() {
        ComponenteNFe nfe;
        TFiscNFeDANFEFR danfe;
        danfe.ligaA(nfe);
        // Takes the folder of an artefact path, so that the PDFs are saved beside those of the
        // other tests.
        danfe.PathPDF = QFileInfo(artefato("danfe/x")).path();
        danfe.FastFile = "C:\\Bravimar\\Report\\EVENTOS.fr3";
        // The reference leads to the invoice stored in the component, not to a copy; adding more
        // invoices could make it invalid.
        const TNFe& nota = nfe.NotasFiscais.Add().NFe = notaDeExemplo(1);
        nfe.EventoNFe.Evento.Add() = eventoDe(nota, teCCe);
        // This event belongs to invoice 77, which is not loaded, so it has to be printed without
        // one.
        nfe.EventoNFe.Evento.Add() = eventoDe(notaDeExemplo(1, 55, 77), teCancelamento);
        danfe.ImprimirEVENTOPDF();

        // One path for each event, in the order of the events, separated by CR LF.
        const QStringList arquivos = danfe.PArquivoPDF.split("\r\n");
        // The event has no identifier, so the name is put together from type 110110, the key and
        // the sequence 01.
        QCOMPARE(QFileInfo(arquivos[0]).fileName(), "110110" + soDigitos(nota.infNFe.ID) + "01-procEventoNFe.pdf");
        QCOMPARE(faltaEm(textoCorridoDoPdf(arquivos[0]),
                     {"CARTA DE CORREÇÃO ELETRÔNICA", "SABOR DA ILHA", "CAIXA leia-se FARDO", "!JUSTIFICATIVA"}),
            "");
        // Uses the text with its line breaks, because the break after the colon is what is being
        // checked.
        QVERIFY(textoDoPdf(arquivos[0]).contains(QRegularExpression("com:\\n\\s*I - as")));
        // Model, series, number and month of issue can be read from the key of the event, so they
        // appear even without the invoice; the issuer frame does not.
        QCOMPARE(faltaEm(textoCorridoDoPdf(arquivos[1]),
                     {"CANCELAMENTO DE NF-E", "55 001 000.000.077 03/24", "135 - Evento registrado", "desistiu", "!EMITENTE"}),
            "");
        QCOMPARE(codigosDoPdf(arquivos[0]), QStringList(soDigitos(nota.infNFe.ID)));
        // The event template set in FastFile must not affect an invoice drawn afterwards by the
        // same object.
        QVERIFY(corrido(danfe.desenhaNota(nota)).contains("DOCUMENTO AUXILIAR"));
    }

    void comprovanteDoCancelamentoDoCupom() {
        const TNFe nota = cupomDe(1);
        TFiscNFeDANFCeFortes danfce;
        const QString arquivo = grava(danfce.desenhaEvento(eventoDe(nota, teCancelamento), &nota), "nfce-cancelamento");
        QCOMPARE(
            faltaEm(textoCorridoDoPdf(arquivo), {"CANCELAMENTO DE NFC-e", "Protocolo: 332240000012399", "desistiu", "NFC-e nº 000001234"}),
            "");
        QCOMPARE(codigosDoPdf(arquivo), QStringList(nota.infNFeSupl.qrCode));
        // Without the invoice the number and series still appear, since the key in the event
        // contains them.
        QVERIFY(corrido(danfce.desenhaEvento(eventoDe(nota, teCancelamento), nullptr)).contains("NFC-e nº 000001234 Série 001"));
    }

    void inutilizacao() {
        // Filled by position, so the order of the fields in TInutNFe matters. The "|" in the
        // reason must come out as a break, not as a character.
        const TInutNFe pedido{taProducao, 32, 24, "11222333000181", 55, 1, 10, 15, "Falha no sistema|ao numerar", 102,
            "Inutilizacao homologada", "332240000000777", QDateTime({2024, 3, 15}, {9, 0})};
        const QString texto = textoCorridoDoPdf(grava(TFiscNFeDANFeRL().desenhaInutilizacao(pedido), "inutilizacao"));
        QCOMPARE(faltaEm(texto, {"32 PRODUÇÃO", "24 55 1 10 a 15", "102 - Inutilizacao homologada 332240000000777 15/03/2024 09:00:00",
                                    "sistema ao numerar"}),
            "");
    }

    void variasNotasSaoUmTrabalhoSo() {
        const Impressos impressos;
        ComponenteNFe nfe;
        TFiscNFeDANFeRL danfe;
        danfe.ligaA(nfe);
        // With no invoice loaded, printing must send no job at all, not an empty one.
        danfe.ImprimirDANFE();
        QVERIFY(impressos.arquivos().isEmpty());
        for (int numero : {1, 2, 3}) nfe.NotasFiscais.Add().NFe = notaDeExemplo(1, 55, numero);
        danfe.ImprimirDANFECancelado();
        // Three invoices make one job, yet each counts its own pages: "fl. 1/1" appears three
        // times.
        QCOMPARE(impressos.arquivos().size(), 1);
        QCOMPARE(impressos.ultimo().count("fl. 1/1"), 3);
        // The cancelled mark is printed, and the flag is down again after the call.
        QVERIFY(impressos.ultimo().contains("CANCELADA") && !danfe.NFeCancelada);
    }

    void chaveComLetrasNaoEImpressa() {
        TNFe nota = notaDeExemplo(1);
        // After the "NFe" prefix this replaces the ninth and tenth characters of the key, which
        // lie within its CNPJ. Each layout must refuse such a key with an error instead of drawing
        // it.
        nota.infNFe.ID.replace(11, 2, "AB");
        TFiscNFeDANFeRL danfe;
        for (const auto tipo : {tiRetrato, tiSimplificado}) {
            danfe.SetTipoDANFE(tipo);
            QVERIFY(erroDe([&] { danfe.desenhaNota(nota); }).contains("contém letras"));
        }
        QVERIFY(erroDe([&] { TFiscNFeDANFCeFortes().desenhaNota(nota); }).contains("contém letras"));
    }

    void nomesDosArquivos() {
        const QTemporaryDir pasta;
        // Relative paths are resolved against this variable, so the files land in the temporary
        // folder. The guard clears it even when a check ends the test early.
        qputenv("PASTA_PROGRAMA", pasta.path().toLocal8Bit());
        const auto devolve = qScopeGuard([] { qunsetenv("PASTA_PROGRAMA"); });
        const TNFe nota = notaDeExemplo(1);
        TFiscNFeDANFEFR danfe;
        // A template that does not exist must not prevent the PDF from being made.
        danfe.FastFile = "Report\\QueNaoExiste.fr3";
        const QString padrao = soDigitos(nota.infNFe.ID) + "-nfe.pdf";
        // Folder setting, document name and expected path. The cases cover spaces around the
        // folder, no folder, a name with its own folder, a name that already has an extension, and
        // a setting that names the file itself.
        const std::array<QString, 3> casos[] = {{" PDFs ", "", "PDFs/" + padrao}, {"", "", padrao},
            {"PDFs\\", "Notas\\Venda1", "Notas/Venda1.pdf"}, {"PDFs", "a.b", "PDFs/a.b"}, {"PDFs\\fixo.pdf", "", "PDFs/fixo.pdf"}};
        for (const auto& [pastaDoPdf, nome, esperado] : casos) {
            danfe.PathPDF = pastaDoPdf;
            danfe.NomeDocumento = nome;
            danfe.ImprimirDANFEPDF(&nota);
            QCOMPARE(danfe.PArquivoPDF, pasta.filePath(esperado));
        }
        // The last PDF is still in PArquivoPDF; its keywords can be read directly in the bytes of
        // the file.
        QVERIFY(leArquivo(danfe.PArquivoPDF).contains("Número:000.001.234; Data de emissão: 15/03/2024; Destinatário: RESTAURANTE"));
        // An earlier case created "PDFs/a.b" as a file, so no folder can be made beneath it and
        // saving must fail.
        danfe.PathPDF = "PDFs\\a.b\\dentro";
        QCOMPARE(erroDe([&] { danfe.ImprimirDANFEPDF(&nota); }), "Erro ao gerar PDF. Diretório: PDFs\\a.b\\dentro\\ não pode ser criado");
        QCOMPARE(erroDe([&] { danfe.ImprimirDANFEPDF(nullptr, &nota); }), "AStream precisa estar definido");
    }

    void retratoApagaAColunaDeEan() {
        TFiscNFeDANFeRL danfe;
        // Choosing the type clears the EAN option, so it has to be set afterwards. Set again in
        // landscape, the column is printed; the return to portrait clears it once more.
        danfe.SetExibeEAN(true);
        danfe.SetTipoDANFE(tiPaisagem);
        QVERIFY(!danfe.ExibeEAN());
        danfe.SetExibeEAN(true);
        QVERIFY(corrido(danfe.desenhaNota(notaDeExemplo(1))).contains("7891000315507"));
        danfe.SetTipoDANFE(tiRetrato);
        QVERIFY(!danfe.ExibeEAN());
    }

    void descricaoDoItem() {
        TFiscNFeDANFeRL danfe;
        // Without line breaks the parts are joined by " - ", and so are the two halves of the text
        // with "|".
        danfe.QuebraLinhaEmDetalhamentos = false;
        danfe.ExibeTotalTributosItem = danfe.ImprimeXPedNItemPed = true;
        TNFe nota = notaDeExemplo(1);
        TProd& p = nota.Det[0].Prod;
        nota.Det[0].infAdProd = " a|b ";
        // Only the order number is given, not the item number, so the expected text ends in an
        // empty "N.Item = ".
        p.xPed = "77";
        p.med.push_back({"1234567890123", "", "L1", 0, {}, {}, 19.9_c});
        p.rastro.push_back({"L2", 1500, QDate(2024, 1, 2), QDate(2025, 1, 2), ""});
        p.comb.encerrante = {4, 0, 2, 1000.5_c, 1010};
        // The share of taxes refers to the item: 4,05 of 25,00 is 16,20%.
        QCOMPARE(danfe.ManterXProd(nota, 0),
            "CAFÉ TORRADO E MOÍDO 500 G - a - b - Val Aprox Tributos: 4,05 (16,20%) - Registro ANVISA 1234567890123 - PMC: R$19,90 -  - "
            "LOTE: L2 - "
            "QTD: 1.500,000 - FAB: 02/01/2024 - VAL: 02/01/2025 -  - N.Pedido = 77  N.Item = ");
        // The second number of encerrante is 0 and leaves no trace between nozzle 4 and tank 2.
        p.comb.cProdANP = 320102001;
        p.comb.UFcons = "ES";
        QCOMPARE(danfe.ManterCombustivel(nota, 0),
            " - CÓD. PRODUTO ANP: 320102001 - UF DE CONSUMO: ES - ENCERRANTE - BICO: 4 - TANQUE: 2 - NO INÍCIO: 1.000,500 - NO FINAL: "
            "1.010,000 - ");
        p.veicProd.chassi = "9BW";
        // The flags choose which vehicle data appear. The condition is never set here and prints
        // its default value.
        danfe.DetVeiculos = dv_chassi | dv_condVeic;
        QCOMPARE(danfe.ManterVeiculos(nota, 0), QString(" - CHASSI: 9BW - CONDIÇÃO DO VEÍCULO: 1-ACABADO - "));
        // Items are counted from 0, so index 1 lies past the only item and gives an empty text
        // instead of an error.
        QCOMPARE(danfe.ManterXProd(nota, 1), "");
    }

    void informacoesComplementares() {
        TFiscNFeDANFeRL danfe;
        danfe.ExibeCampoDePagamento = eipAdicionais;
        TNFe nota = notaDeExemplo(1);
        // The zero-item coupon serves only for its key. The other key is that of the invoice
        // itself, used as a second reference.
        const QString cupom = soDigitos(notaDeExemplo(0, 65).infNFe.ID), outra = soDigitos(nota.infNFe.ID);
        // References are grouped by model under one heading, and the repeated key is printed
        // twice, not merged.
        for (const QString& chave : {cupom, outra, outra}) nota.Ide.NFref.emplace_back().refNFe = chave;
        nota.Ide.tpEmis = teFSDA;
        nota.Dest.ISUF = "123";
        // This second payment has no value and is still listed, with R$0,00.
        nota.pag.emplace_back().tPag = fpCheque;
        nota.InfAdic = {"Fisco", "Livre", {{"Vendedor", "Ana"}}, {}, {{"55", ipJusticaFederal, {}}}};
        // Compares line by line, so the order of the blocks is fixed as well. The empty last entry
        // comes from the line break that ends the text.
        QCOMPARE(danfe.ManterInformacoesDadosAdicionais(nota).split("\r\n"),
            QStringList({"PROTOCOLO DE AUTORIZAÇÃO DE USO: 332240000012345 15/03/2024 14:30:07", "INSCRIÇÃO SUFRAMA: 123",
                "Pagamento(s): (Dinheiro R$25,00, Cheque R$0,00)",
                QString("NFCe Ref.:(%1), NFe Ref.:(%2), (%2)").arg(FormatarChaveAcesso(cupom), FormatarChaveAcesso(outra)), "Fisco",
                "PROCESSO OU ATO CONCESSÓRIO Nº: 55 - ORIGEM: JUSTIÇA FEDERAL", " Vendedor: Ana", " Livre",
                "DANFE EM CONTINGÊNCIA, IMPRESSO EM DECORRÊNCIA DE PROBLEMAS TÉCNICOS", ""}));
    }
};

// Supplies main with a Qt application and runs the slots. The moc file is included because the
// class with Q_OBJECT is defined in this source and not in a header.
QTEST_MAIN(TestDanfe)
#include "test_danfe.moc"
