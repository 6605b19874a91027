#include <QDesktopServices>
#include <QTest>
#include <QUrl>

#include "core/routines/rotinas_de_busca.h"
#include "core/routines/rotinas_de_texto.h"
#include "core/routines/uExcel.h"
#include "core/session/sessao.h"
#include "database/testing/banco_de_teste.h"
#include "platform/base/caminhos.h"
#include "platform/testing/teste.h"

class TestRotinas : public QObject {
    Q_OBJECT

    QString aberto_;

public slots:
    void abre(const QUrl& endereco) { aberto_ = endereco.toLocalFile(); }

private slots:
    void aPlanilhaEEntregueAoUsuario() {
        const QTemporaryDir estacao;
        qputenv("PASTA_PROGRAMA", estacao.path().toUtf8());
        QDesktopServices::setUrlHandler("file", this, "abre");
        const QString arquivo = TExcel::Export(Tabela{{{"COD", 1}, {"SERIE", "001"}}}, {1, 4}, {"Série"});
        QDesktopServices::unsetUrlHandler("file");
        QCOMPARE(aberto_, arquivo);
        QVERIFY(leArquivo(arquivo).startsWith("PK"));
    }

    void checagens() {
        QVERIFY(cpf("52998224725"));
        for (const char* invalido : {"", "11111111111", "529.982.247-25", "5299822472A", "A2998224725", "52998224726"})
            QVERIFY2(!cpf(invalido), invalido);
        for (const char* valido : {"", "  .   .   /    -  ", "11222333000181", "11.222.333/0001-81"}) QVERIFY2(cnpj(valido), valido);
        for (const char* invalido : {"11222333000182", "1122233300018", "X"}) QVERIFY2(!cnpj(invalido), invalido);
        for (const char* valido : {"000", "260", "320", "560", "800"}) QVERIFY2(VerificaCST(valido), valido);
        for (const char* invalido : {"300", "400", "500", "015", "960", "00"}) QVERIFY2(!VerificaCST(invalido), invalido);
    }

    void textos() {
        const std::pair<QString, const char*> casos[] = {{InverteValor("1.234,50"), "1,234.50"}, {RetiraCaracter("1.2/3:4"), "1234"},
            {RetiraCaracter("1..2"), "1.2"}, {EliminaCaracter("(27) 1..2-3:"), "27 123:"}, {RetiraCR("a\r\nb\nc"), "a b\nc"},
            {PrimeiraLetraMaiuscula("água de cOCO"), "Água De COCO"}, {FormataCEP("29.100-000"), "29100-000"}, {FormataCEP(""), ""},
            {FormataDocumento("52998224725"), "529.982.247-25"}, {FormataDocumento("11.222.333/000181"), "11.222.333/0001-81"},
            {FormataDocumento("222333000181"), ""}, {FormataCNPJ("222333000181"), "00.222.333/0001-81"}, {FormataCNPJ("22333000181"), ""},
            {FormataCNPJ_CPF("29.982.247-25"), "029.982.247-25"}, {FormataCNPJ_CPF("123456789"), ""}};
        for (const auto& [obtido, esperado] : casos) QCOMPARE(obtido, esperado);
    }

    void buscas() {
        BancoDeTeste loja;
        const QTemporaryDir estacao;
        qputenv("PASTA_PROGRAMA", estacao.path().toUtf8());
        sessao().banco = std::make_shared<Banco>(loja.conexao);
        const auto desconecta = qScopeGuard([] { sessao() = {}; });
        sessao().entraNaEmpresa(1);

        const Linha caixa = loja.linha("SELECT CODIGO, CODIGO_BARRA FROM PRODUTO_EMBALAGENS");
        QCOMPARE(CodigoBarraProduto("7891234000019"), 1);
        QCOMPARE(CodigoBarraEmbalagem(caixa["CODIGO_BARRA"].texto()), caixa["CODIGO"].inteiro());
        for (const QString& nenhum : {caixa["CODIGO_BARRA"].texto(), QString("' OR 1=1 --"), QString(200, '7'), QString("")})
            QCOMPARE(CodigoBarraProduto(nenhum), 0);
        QVERIFY(BuscaEstoqueProduto(1, 1) > 0 && BuscaEstoqueProduto(1, 2) == 0);
        const Linha forma = loja.linha("SELECT CODIGO, TIPO FROM FORMAS_PAGAMENTO ORDER BY CODIGO");
        QCOMPARE(BuscaFormaPagamento(' ' + forma["TIPO"].texto()), forma["CODIGO"].inteiro());
        QVERIFY(MovimentoMesmoUF("ES") && !MovimentoMesmoUF("es"));

        loja.executa("DELETE FROM CEST");
        QVERIFY(erroDe(VerificarTabelaCEST).contains("cest_tab.sql"));
        gravaArquivo("SCRIPTS\\cest_tab.sql", "INSERT INTO CEST (CEST, NCM, DESCRICAO) VALUES ('0300100', '2201', '\xC1GUA; MINERAL');");
        VerificarTabelaCEST();
        VerificarTabelaCEST();
        QCOMPARE(loja.valor("SELECT LIST(DESCRICAO) FROM CEST").texto(), "ÁGUA; MINERAL");
    }
};

QTEST_GUILESS_MAIN(TestRotinas)
#include "test_rotinas.moc"
