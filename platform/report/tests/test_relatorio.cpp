/*
 * Tests reports from template to printed result: text, layout, expressions, paging, barcodes,
 * errors and batches. Many cases build a small report with pequeno, whose three V rows and
 * five-line page are the base of the expected strings, and compare the text that corrido joins
 * into one line, with a slash between pages. exemplo runs the full sample template instead, and
 * paginasDe gives access to the placed elements where position and size matter.
 */
#include <QBuffer>
#include <QImage>

#include "platform/base/caminhos.h"
#include "platform/pages/pagina.h"
#include "platform/report/impresso.h"
#include "platform/testing/impressos.h"
#include "platform/testing/teste.h"

namespace {

// Sections are filled in order: with 50 in each, product 50 falls in section 1 and 51 in section
// 2. Stock is 2 and the price i x 0.10, so product i is worth i x 0.20.
Tabela produtos(int quantos, int porSecao) {
    Tabela tabela;
    for (int i = 1; i <= quantos; ++i)
        tabela.acrescenta({{"SECAO", QString("Seção %1").arg((i - 1) / porSecao + 1)}, {"CODIGO", i},
            {"NOME", QString("Produto %1").arg(i)}, {"ESTOQUE", 2}, {"PRECO", Currency(i * 0.10_d)}});
    return tabela;
}

Relatorio exemplo(Tabela itens) {
    Relatorio r("Report\\exemplo.fr3");
    // Apostrophe, accent and brackets show that a variable's value is printed as it stands and not
    // read as an expression.
    r.dados("ITENS", std::move(itens)).variavel("empresa", "D'Ávila [Matriz]");
    return r;
}

// Some five lines a page.
Relatorio pequeno(const QString& bandas, const QString& papel = "100x25") {
    // banda makes bands 5 high, so a page of 25 without margins takes five.
    Relatorio r = Relatorio::deXml("<relatorio papel='" + papel + "' margens='0'>" + bandas + "</relatorio>");
    r.dados("V", Tabela{{{"N", 1}, {"G", "a"}, {"X", 10}}, {{"N", 2}, {"G", "a"}, {"X", 20}}, {{"N", 3}, {"G", "b"}, {"X", 60}}});
    r.dados("W", Tabela{{{"Q", 1}}, {{"Q", 2}}, {{"Q", 3}}, {{"Q", 4}}});
    // A table that depends on the row of V: N = 1 gives no items, 2 gives one, 3 gives two.
    r.dados("I", [](const Linha& venda) {
        Tabela itens;
        for (int i = 1; i < venda["N"].inteiro(); ++i) itens.acrescenta({{"Q", i}});
        return itens;
    });
    return r;
}

QString banda(const QString& tipo, const QString& texto, const QString& atributos = {}, const QString& internas = {}) {
    // This arg replaces the four places in one pass, so a % in the text is left alone. The text
    // goes in as raw XML; the caller writes a < as an entity.
    return QString("<banda tipo='%1' altura='5' %2><texto>%3</texto>%4</banda>").arg(tipo, atributos, texto, internas);
}

QString corrido(const Imprimivel& impresso) { return impresso.textoSimples().replace("\f", " / ").simplified(); }

std::vector<papel::Pagina> paginasDe(const Imprimivel& impresso) {
    std::vector<papel::Pagina> paginas;
    impresso.compoe([&](papel::Pagina&& pagina) { paginas.push_back(pagina); });
    return paginas;
}

}  // namespace

class TestRelatorio : public QObject {
    Q_OBJECT

private slots:
    void exemploEmPdf() {
        const QString arquivo = artefato("report/exemplo.pdf");
        exemplo(produtos(120, 50)).gravaPdf(arquivo);
        const QStringList paginas = textoDoPdf(arquivo).split(u'\f', Qt::SkipEmptyParts);
        QCOMPARE(paginas.size(), 3);
        for (int i = 0; i < 3; ++i) {
            QVERIFY(paginas[i].simplified().startsWith("D'Ávila [Matriz]") && paginas[i].contains(QString("Página: %1 de 3").arg(i + 1)));
            QVERIFY(paginas[i].simplified().contains(QString("Código Descrição Estoque Preço Valor Seção %1").arg(i + 1)));
        }
        // 50 x 0.10 is 5.00, times 2 is 10.00; the section adds up to 0.20 x 1275 = 255.00.
        QVERIFY(paginas[0].simplified().contains("50 Produto 50 2,000 5,00 10,00 Subtotal 255,00 Seção 2"));
        // Products 101 to 120 give 0.20 x 2210 = 442.00, and all 120 give 0.20 x 7260 = 1452.00.
        QVERIFY(paginas[2].simplified().endsWith("Subtotal 442,00 Total 1.452,00 Produtos listados: 120"));
    }

    void semLinhasSaemTitulosEZeros() { QVERIFY(corrido(exemplo({})).endsWith("Preço Valor Total 0,00 Produtos listados: 0")); }

    void ajustesPeloNome() {
        Relatorio r = exemplo(produtos(2, 1));
        r.mostra("secao", false);
        r.mostra("preco", false);
        r.mostra("resumo", false);
        QVERIFY(corrido(r).endsWith("Estoque Valor 1 Produto 1 2,000 0,20 2 Produto 2 2,000 0,40 Total 0,60"));
        r.mostra("secao", true);
        // Both products have a stock of 2, so grouping by it gives one subtotal where their two
        // sections would give two.
        r.campo("secao", "ESTOQUE");
        QCOMPARE(corrido(r).count("Subtotal"), 1);
    }

    void colunasMedidas_data() {
        QTest::addColumn<int>("colunas");
        QTest::addColumn<int>("pontos");
        QTest::addColumn<bool>("deitada");
        // As columns are added, the type shrinks from 9 to 8 on an upright page, then the page
        // turns and 9 is back, and at eleven columns it is down to 7.
        QTest::newRow("roomy") << 2 << 9 << false;
        QTest::newRow("smaller type") << 6 << 8 << false;
        QTest::newRow("landscape") << 8 << 9 << true;
        QTest::newRow("landscape and the smallest type") << 11 << 7 << true;
    }
    void colunasMedidas() {
        QFETCH(int, colunas);
        Relatorio r = Relatorio::deXml(
            "<relatorio><totais titulo='TOTAL GERAL'/><coluna titulo='Cód.' campo='linha' l='auto'/>"
            "<coluna titulo='Nome' campo='NOME' l='auto' cresce='sim'/>" +
            QString("<coluna titulo='Valor' campo='X' l='auto' mascara=',#0.00' soma='sim'/>").repeated(colunas) + "</relatorio>");
        // The total, 100.000.000,01, is wider than either value, so a column measured by its rows
        // alone would be too narrow.
        r.dados("V", Tabela{{{"NOME", QString("PALAVRA ").repeated(10)}, {"X", 99999999.99_c}}, {{"NOME", "B"}, {"X", 0.02_c}}});
        const papel::Pagina pagina = paginasDe(r).at(0);
        QTEST(pagina.tamanho.width() > pagina.tamanho.height(), "deitada");
        QCOMPARE(corrido(r).count("PALAVRA"), 10);
        QCOMPARE(corrido(r).count("100.000.000,01"), colunas);

        std::vector<QRectF> escritos;
        for (const papel::Elemento& elemento : pagina.elementos) {
            const auto* texto = std::get_if<papel::Texto>(&elemento.desenho);
            if (!texto) continue;
            QTEST(qRound(texto->fonte.corpo / papel::ponto), "pontos");
            QVERIFY(elemento.area.width() > texto->fonte.largura(texto->texto) - 0.01);
            QVERIFY(elemento.area.right() < pagina.tamanho.width() - 10);
            // Each area is widened by 1.49 on both sides, so texts on one line must lie about 2.98
            // apart. The 0.1 taken off above and below lets rows touch.
            const QRectF comFolga = elemento.area.adjusted(-1.49, 0.1, 1.49, -0.1);
            QVERIFY(std::ranges::none_of(escritos, [&](const QRectF& outro) { return outro.intersects(comFolga); }));
            escritos.push_back(comFolga);
        }
    }

    void expressoes_data() {
        QTest::addColumn<QString>("texto");
        QTest::addColumn<QString>("esperado");
        // Fields come from the first row of V (N 1, G a, X 10), while sums run over the whole
        // table: 10 + 20 = 30 where G is a. The items of all three rows add up to 0 + 1 + 3 = 4. A
        // doubled opening bracket prints one, and a bracket inside quotes does not end the
        // expression.
        const std::pair<const char*, const char*> casos[] = {{"[1 + 2 * 3 - -1]", "8"}, {"[1 / 3 * 3]", "1"}, {"[X / 0]", "0"},
            {"[0.1 + 0.2 = 0.3]", "1"}, {"[X * 123.4:,#0.00]", "1.234,00"}, {"[G + '-''' + N]", "a-'1"}, {"[[x] [v.x]", "[x] 10"},
            {"[se(X > 5 e nao G = 'b' ou 0; 'a:]'; 'n')]", "a:]"}, {"[soma(X; G = 'a')] [conta] [conta(X > 10)] [media(X)]", "30 3 2 30"},
            {"[soma(I.Q)] [conta(I)]", "4 3"}, {"[zeros(N; 3)] [maiusculas(G)] [par(N)] [arredonda(2.345; 2)]", "001 A 0 2,34"},
            {"[nulo = 0][nulo = ''][vazio(nulo)][se('N'; 1; 0)]", "1110"}, {"[dia:dd/mm/yy] [se(1 = 2; 'x')]", "31/01/24"}};
        for (const auto& [texto, esperado] : casos) QTest::newRow(texto) << texto << esperado;
    }
    void expressoes() {
        QFETCH(QString, texto);
        Relatorio r = pequeno(banda("titulo", texto));
        r.variavel("nulo", {}).variavel("dia", QDate(2024, 1, 31));
        QTEST(corrido(r), "esperado");
    }

    void bandas_data() {
        QTest::addColumn<QString>("bandas");
        QTest::addColumn<QString>("esperado");
        const QString linha = banda("detalhe", "d[N]");
        // X is 10, 20, 60: the running sums are 10, 30, 90, and with a total of 90 each share
        // equals X itself.
        QTest::newRow("running sum and share") << banda("detalhe", "[linha]:[soma(X)]:[X * 90 / total(X)]") << "1:10:10 2:30:20 3:90:60";
        // a=30 d1 d2 n2 takes four lines; b=60 would fit on the fifth but moves on to stay with
        // d3.
        QTest::newRow("a group knows its sum at its head, and is not left alone at the foot")
            << banda("grupo", "[G]=[soma(X)]", "campo='G'") + linha + banda("rodapeGrupo", "n[conta]") << "a=30 d1 d2 n2 / b=60 d3 n1";
        // The first footer belongs to the inner group, the second to the outer. n2 would stand
        // alone on line five, so it starts the next page, below the repeated a.
        QTest::newRow("nested groups, repeated") << banda("grupo", "[G]", "campo='G' repete='sim'") + banda("grupo", "n[N]", "campo='N'") +
                                                        linha + banda("rodapeGrupo", "f[N]") + banda("rodapeGrupo", "F[G]")
                                                 << "a n1 d1 f1 / a n2 d2 f2 Fa / b n3 d3 f3 Fb";
        // The first group starts at row 0 and stays under the title; only b, at row 2, turns the
        // page.
        QTest::newRow("a page for each group") << banda("titulo", "T") + banda("grupo", "[G]", "campo='G' novaPagina='sim'") + linha
                                               << "T a d1 d2 / b d3";
        // Page one is full with its footer at five lines. Header and footer read the running sum
        // where the page breaks: 30 at the foot of the first and at the top of the second.
        QTest::newRow("carried over") << banda("cabecalho", "de[soma(X)]", "em='seguintes'") + banda("titulo", "T") + banda("titulo", "U") +
                                             linha + banda("rodape", "ate[soma(X)] [pagina]/[paginas]")
                                      << "T U d1 d2 ate30 1/2 / de30 d3 ate90 2/2";
        // V ends with d3 on page two, yet the footers still ask for its page sum: 60 there, and 0
        // on page three, where no row of V was printed.
        QTest::newRow("the sum of each page, also after its list has ended")
            << banda("titulo", "T") + banda("titulo", "U") + linha + banda("detalhe", "w[Q]", "dados='W'") +
                   banda("rodape", "p[somaDaPagina(V.X)]")
            << "T U d1 d2 p30 / d3 w1 w2 w3 p60 / w4 p0";
        const QString colunaN = "<coluna titulo='t' campo='N' a='5' folga='0'/><titulos visivel='nao'/>";
        // 1, 2, i1, 3, i1 fill the page; 3 is printed again above i2 on the next.
        QTest::newRow("a master is repeated above the rest of its details")
            << "<banda tipo='detalhe' repete='sim'>" + colunaN + banda("detalhe", "i[Q]", "dados='I'") + "</banda>"
            << "1 2 i1 3 i1 / 3 i2";
        QTest::newRow("masters without details fill pages too") << "<banda tipo='detalhe' repete='sim' altura='10'>" + colunaN + "</banda>"
                                                                << "1 2 / 3";
        // The first column shows null through its mask as 0,0, the second has nulo='' and shows
        // nothing, so rows one and two end after one number.
        QTest::newRow("opening line, null as zero, no subtotals")
            << banda("abertura", "A") +
                   "<banda tipo='grupo' campo='G'/><totais titulo='' subtotal=''/>"
                   "<coluna titulo='t' campo='se(N = 2; X)' mascara='0.0' soma='sim'/><coluna campo='se(N = 3; X)' mascara='0' nulo=''/>"
            << "t A 0,0 20,0 0,0 60";
        QTest::newRow("last footer needs a page")
            << banda("titulo", "T") + linha + banda("rodape", "R") + banda("rodape", "U", "em='ultima'") << "T d1 d2 d3 R / R U";
        // soma(I.Q) follows its place: in a master row it sums that row's items, 1 + 2 = 3 for v3,
        // and in the summary those of all rows, 4.
        QTest::newRow("master and detail") << banda("detalhe", "v[N]=[soma(I.Q)]", "", banda("detalhe", "i[N].[Q]", "dados='I'")) +
                                                  banda("sumario", "[soma(I.Q)]")
                                           << "v1=0 v2=1 i2.1 v3=3 i3.1 / i3.2 4";
        QTest::newRow("child and condition") << banda("detalhe", "d[N]", "se='X > 10'") + banda("filha", "f[N]", "se='par(linha)'")
                                             << "d2 f2 d3";
        QTest::newRow("labels") << "<banda tipo='detalhe' colunas='2' altura='25'><texto>e[N]</texto></banda>"
                                << "e1 e2 / e3";
        QTest::newRow("marks") << "<banda tipo='titulo'><texto marcas='sim'>&lt;ce>&lt;n>a&lt;/n> &lt; b</texto></banda>"
                               << "a < b";
        QTest::newRow("html") << "<banda tipo='titulo'><texto html='sim'><![CDATA[<b>a</b>&amp;b<br>c]]></texto></banda>"
                              << "a&b c";
    }
    void bandas() {
        QFETCH(QString, bandas);
        QTEST(corrido(pequeno(bandas)), "esperado");
    }

    void textoMaiorQueAPaginaContinuaNaSeguinte() {
        QStringList palavras;
        for (int i = 0; i < 300; ++i) palavras << QString("palavra%1").arg(i);
        Relatorio r = pequeno("<banda tipo='titulo'><texto cresce='sim' moldura='sim'>[carta]</texto></banda>");
        r.variavel("carta", palavras.join(u' '));
        // The joined pages must give back all 300 words in order, so a page break neither drops
        // nor repeats one.
        QCOMPARE(r.textoSimples().simplified(), palavras.join(u' '));
        for (const papel::Pagina& pagina : paginasDe(r))
            for (const papel::Elemento& elemento : pagina.elementos)
                QVERIFY(elemento.area.right() < 100.01 && elemento.area.bottom() < 25.1);
    }

    void grupoMaiorQueAPaginaNaoECortado() {
        const QString carta = QString("palavra ").repeated(90).trimmed();
        Relatorio r = pequeno("<banda tipo='grupo' campo='G' repete='sim'><texto cresce='sim'>[carta]</texto></banda>" +
                              banda("detalhe", "[N]", "dados='V'"));
        r.variavel("carta", carta);
        // The heading is taller than the page, so repeating it would leave no room for rows: it
        // comes once per group in spite of repete.
        QCOMPARE(r.textoSimples().simplified(), carta + " 1 2 " + carta + " 3");
        for (const papel::Pagina& pagina : paginasDe(r))
            for (const papel::Elemento& elemento : pagina.elementos) QVERIFY(elemento.area.bottom() < 25.1);
    }

    void numeroNuncaECortado() {
        const QString texto =
            corrido(pequeno("<banda tipo='titulo' arranjo='fila'><texto l='12'>Um nome bem comprido</texto>"
                            "<texto x='2' l='8' alinha='direita'>1.234.567,89</texto></banda>"));
        QVERIFY2(texto.startsWith("Um n") && texto.endsWith("… 1.234.567,89"), qPrintable(texto));
    }

    void bobinaTemOComprimentoDoConteudo() {
        const auto paginas = paginasDe(pequeno(banda("detalhe", "[N]") + banda("rodape", "fim"), "72x*"));
        QCOMPARE(paginas.size(), 1u);
        // Three rows and the footer, 5 each, make 20.
        QCOMPARE(paginas[0].tamanho, QSizeF(72, 20));
    }

    void funcaoAntesDaBandaValeUmaVez() {
        Relatorio r = pequeno("<banda tipo='detalhe' nome='linha'><texto nome='t'>[N]</texto></banda>");
        r.antesDaBanda([](BandaEmCurso& banda) {
            if (banda.valor("N") == 1) banda.texto("t", "[um]");
            if (banda.valor("soma(X)") == 30) banda.mostra(banda.nome(), false);
        });
        // The set text is printed literally. Row 1 is changed, row 2 is hidden as the running sum
        // reaches 30, and row 3 is back to the template.
        QCOMPARE(corrido(r), "[um] 3");
    }

    void figuraDeBytesOuDeArquivoQueFalta() {
        QImage imagem(20, 10, QImage::Format_RGB32);
        imagem.fill(Qt::red);
        QBuffer png;
        imagem.save(&png, "PNG");
        Relatorio r = pequeno("<banda tipo='titulo'><figura l='10' a='10'>[logo]</figura></banda>");
        // The 20 x 10 picture keeps its shape in the 10 x 10 box, so it comes out 10 x 5, from raw
        // bytes or from Base64.
        for (const Valor& logo : {Valor::deBytes(png.data()), Valor(QString(png.data().toBase64()))})
            QCOMPARE(paginasDe(r.variavel("logo", logo))[0].elementos.at(0).area, QRectF(0, 0, 10, 5));
        QVERIFY(paginasDe(r.variavel("logo", "C:\\nada.bmp"))[0].elementos.empty());
    }

    void leitorLeOsCodigos() {
        const std::pair<QString, QString> codigos[] = {{"128", "Ab-123"}, {"128C", "32240112345678000195"}, {"ean13", "789100031550"},
            {"ean8", "96385074"}, {"i25", "0123456789"}, {"qr", "https://exemplo.br/?p=1|São João"}};
        QString bandas;
        for (const auto& [tipo, dados] : codigos)
            bandas += QString("<banda tipo='titulo' altura='30'><codigo tipo='%1' l='60' a='25' digitos='sim'>%2</codigo></banda>")
                          .arg(tipo, dados);
        const QString arquivo = artefato("report/codigos.pdf");
        pequeno(bandas, "A4").gravaPdf(arquivo);
        // The expected list is in text order, not in the order printed. The EAN-13 was given 12
        // digits and comes back with its check digit, 7.
        QCOMPARE(codigosDoPdf(arquivo),
            QStringList({"0123456789", "32240112345678000195", "7891000315507", "96385074", "Ab-123", codigos[5].second}));
    }

    void erros_data() {
        QTest::addColumn<QString>("bandas");
        QTest::addColumn<QString>("trecho");
        QTest::newRow("field") << banda("detalhe", "[NADA]") << "Campo desconhecido no relatório: NADA";
        QTest::newRow("table") << banda("detalhe", "", "dados='Z'") << "não recebeu os dados Z";
        QTest::newRow("attribute") << banda("titulo", "", "autura='1'") << "autura";
        QTest::newRow("expression") << banda("titulo", "[se(1; 2]") << "falta \")\"";
        QTest::newRow("xml") << "<banda>"
                             << "linha 1";
        QTest::newRow("barcode") << "<banda><codigo tipo='ean13' a='9'>7891000315508</codigo></banda>"
                                 << "dígito verificador";
    }
    void erros() {
        QFETCH(QString, bandas);
        QFETCH(QString, trecho);
        const QTemporaryDir pasta;
        const QString erro = erroDe([&] { pequeno(bandas).gravaPdf(pasta.filePath("x.pdf")); });
        QVERIFY2(erro.contains(trecho), qPrintable(erro));
        // An error must leave no file behind, not even a partial one.
        QVERIFY(QDir(pasta.path()).isEmpty());
    }

    void modeloDaInstalacaoValeSobreOEmbutido() {
        const QTemporaryDir pasta;
        qputenv("PASTA_PROGRAMA", pasta.path().toLocal8Bit());
        // Runs also when a failed QCOMPARE returns early, so the variable does not reach later
        // tests.
        const auto devolve = qScopeGuard([] { qunsetenv("PASTA_PROGRAMA"); });
        QCOMPARE(erroDe([] { Relatorio("Report\\falta.fr3"); }), "Arquivo Report\\falta.fr3 não encontrado");
        gravaArquivo("Report\\EXEMPLO.fr3", "<OutroFormato/>");
        // The file has the right name in another case but a foreign root element, so the built-in
        // template is used.
        QVERIFY(corrido(exemplo({})).contains("Estoque por Seção"));
        gravaArquivo("Report\\parte.fr3", "<relatorio><estilo nome='e' campo='empresa'/><banda><texto>{quem}</texto></banda></relatorio>");
        gravaArquivo(
            "Report\\EXEMPLO.fr3", "<relatorio><inclui modelo='parte.fr3' quem='Da loja'/><banda><texto estilo='e'/></banda></relatorio>");
        QCOMPARE(corrido(exemplo({})), "Da loja D'Ávila [Matriz]");
    }

    void loteViraUmArquivoComNumeracaoPropria() {
        const Impressos impressos;
        LoteDeImpressos lote;
        lote.acrescenta(exemplo(produtos(70, 70)));
        lote.acrescenta(pequeno(banda("titulo", "Cupom [pagina] de [paginas]"), "72x*"));
        QVERIFY(lote.imprime({.impressora = "Default", .visualiza = true}));
        QCOMPARE(impressos.arquivos().size(), 1);
        // Each report counts its own pages in the single file: 2 of 2 for the 70 products, 1 of 1
        // for the receipt.
        QVERIFY(impressos.ultimo().contains("Página: 2 de 2") && impressos.ultimo().endsWith("Cupom 1 de 1"));
    }
};

QTEST_MAIN(TestRelatorio)
#include "test_relatorio.moc"
