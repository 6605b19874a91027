#include <QTest>

#include "platform/base/datas.h"
#include "platform/base/tabela.h"
#include "platform/base/texto.h"
#include "platform/testing/teste.h"

class TestValores : public QObject {
    Q_OBJECT

    static QString nomes(const Tabela& tabela) {
        QStringList todos;
        for (const Linha& linha : tabela) todos << linha["NOME"].texto();
        return todos.join(u' ');
    }

private slots:
    void textos() {
        QCOMPARE(semAcentos("Ação nº 1, PÃO"), "Acao no 1, PAO");
        QCOMPARE(ajusta1252("Łódź – 5 € 😀"), "Lódz – 5 € ?");
        QCOMPARE(ajusta1252("pa\u0303o"), "pão");
        QCOMPARE(para1252("ç€"), "\xE7\x80");
        QCOMPARE(deUtf8Ou1252("\xE7\x80"), "ç€");
        QCOMPARE(deUtf8Ou1252("\xEF\xBB\xBFç€"), "ç€");
        QVERIFY(ajusta1252(QString()).isNull() && !ajusta1252("").isNull() && !de1252("").isNull());
        QCOMPARE(comMascara("01.310100", u"99999-999"), "01310-100");
        QCOMPARE(comMascara("0131", u"99999-999"), "0131");
    }

    void datas() {
        const QDateTime momento(QDate(2024, 3, 5), QTime(7, 8, 9));
        QCOMPARE(formataDataHora(momento), "05/03/2024 07:08:09");
        QCOMPARE(formataDataHora(momento, u"yymmdd hh:mm"), "240305 07:08");
        QCOMPARE(formataData(momento.date(), u"dddd, d 'de' mmmm 'de' yyyy"), "terça-feira, 5 de março de 2024");
        QCOMPARE(formataData({}), "");
        for (const QString texto : {"05/03/2024", "5/3/24", "05032024"}) QCOMPARE(leData(texto), momento.date());
        QVERIFY(!leData(u"  /  /    ").isValid() && !leHora(u"  :  ").isValid());
        for (const QString texto : {"30/02/2024", "05/03/", "05/03/202", "ontem"})
            QVERIFY2(erroDe([&] { leData(texto); }).contains("não é uma data"), qPrintable(texto));
        QCOMPARE(leHora(u"07:08"), QTime(7, 8));
        QVERIFY(erroDe([] { leHora(u"24:00"); }).contains("não é uma hora"));
    }

    void valorSeConverte() {
        QCOMPARE(Valor(1234.5_c).texto(), "1234,5");
        QCOMPARE(Valor::escalado(10000, 2).texto(), "100");
        QCOMPARE(Valor(2_d / 3).texto(), "0,6666666667");
        QCOMPARE(Valor("1.234,50").moeda(), 1234.5_c);
        QCOMPARE(Valor::escalado(1235, 3).arredonda(2).bruto(), 124);
        const QDateTime momento(QDate(2024, 3, 5), QTime(7, 8, 9));
        QCOMPARE(Valor(Valor(momento).texto()).dataHora(), momento);
        QCOMPARE(Valor(momento).formata(u"dd/mm hh:nn"), "05/03 07:08");
        QCOMPARE(Valor::deBytes(QByteArray("\0\xFF", 2)).bytes(), QByteArray("\0\xFF", 2));
        QVERIFY(!erroDe([] { Valor("abc").inteiro(); }).isEmpty());
        QVERIFY(!erroDe([] { Valor(qint64(1) << 40).inteiro(); }).isEmpty());

        const Valor nulo;
        QVERIFY(nulo.inteiro() == 0 && !nulo.data().isValid() && !nulo.sim() && nulo.formata(u"0.00").isEmpty());
        QVERIFY(Valor(QString()).nulo() && Valor(QDate()).nulo() && !Valor("").nulo() && !Valor(nulo.texto()).nulo());
    }

    void igualdade() {
        QVERIFY(Valor(5) == Valor::escalado(500, 2) && Valor(7) == Valor("007"));
        QVERIFY(Valor(QDate(2024, 3, 5)) == Valor(QDateTime(QDate(2024, 3, 5), QTime(0, 0))));
        QVERIFY(Valor("7") != Valor("007") && Valor("a") != Valor("A") && Valor(0) != Valor("") && Valor(0) != Valor("x"));
        QVERIFY(Valor() == Valor() && Valor() != Valor(0) && Valor() != Valor(""));
    }

    void linhaPorNome() {
        Linha linha{{"codigo", 1}, {"NOME", "a"}};
        linha.junta({{"Nome", "b"}, {"NOVO", 2}});
        QCOMPARE(linha, (Linha{{"CODIGO", 1}, {"NOME", "b"}, {"NOVO", 2}}));
        QVERIFY(erroDe([&] { linha["COD"]; }).contains("COD"));
        QVERIFY(Linha()["COD"].nulo());
    }

    void tabelaGanhaColunasECortaTextos() {
        Tabela tabela(std::vector<Coluna>{{.nome = "nome", .tamanho = 3}});
        tabela.acrescenta({{"NOME", "abcdef"}});
        tabela.acrescenta({{"PRECO", 1.5_c}, {"NOME", "x"}});
        tabela.acrescenta(tabela[1]);
        QCOMPARE(nomes(tabela), "abc x x");
        QVERIFY(tabela[0]["PRECO"].nulo());
        tabela.calcula("DOBRO", [](const Linha& linha) { return linha["PRECO"].moeda() * 2; });
        QCOMPARE(tabela.coluna("dobro")->tipo, Valor::Numero);
        QCOMPARE(tabela.soma("DOBRO"), 6_d);
    }

    void tabelaOrdenaEProcura() {
        Tabela tabela{{{"NOME", "Zebra"}, {"G", 10}}, {{"NOME", "água"}, {"G", 9}}, {{"NOME", "Bala"}, {"G", 10}}, {{"NOME", "Arroz"}}};
        tabela.ordena({"NOME"});
        QCOMPARE(nomes(tabela), "água Arroz Bala Zebra");
        tabela.ordena({"-G"});
        QCOMPARE(nomes(tabela), "Bala Zebra água Arroz");
        QCOMPARE(tabela.procura({{"G", "10"}, {"NOME", "Zebra"}}), 1);
        QCOMPARE(tabela.procura({{"G", 11}}), -1);
        QCOMPARE(tabela.procuraInicio("NOME", "AG"), 2);
        QCOMPARE(tabela.procuraInicio("NOME", "a", 3), 3);
        QCOMPARE(nomes(tabela.filtra([](const Linha& linha) { return linha["G"] == 10; })), "Bala Zebra");
    }
};

QTEST_GUILESS_MAIN(TestValores)
#include "test_valores.moc"
