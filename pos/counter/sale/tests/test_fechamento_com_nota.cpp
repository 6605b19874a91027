#include "pos/counter/sale/fecha_cupom.h"
#include "pos/counter/sale/venda_em_curso.h"
#include "pos/testing/caixa_de_teste.h"
#include "tools/sefaz/testing/sefaz_de_teste.h"

using namespace pos;

namespace {

int vendaPaga() {
    const int venda = vendaDeExemplo();
    pagaExemplo(1, 70);
    return venda;
}

Linha gravada(int venda) { return sql("SELECT * FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}); }

}  // namespace

class TesteDoFechamentoComNota : public QObject {
    Q_OBJECT

private slots:
    void aRejeitadaContinuaAberta() {
        CaixaDeTeste u;
        SefazDeTeste sefaz;
        u.emiteCom(sefaz);
        const int venda = vendaPaga();
        sefaz.diz("NFeAutorizacao4 778 Informado NCM inexistente [nItem:2]");
        u.responde(Resposta::Nao);
        QVERIFY(!FinalizaCupom());
        QCOMPARE(u.mensagens().filter("NCM Inválido").size(), 1);
        QCOMPARE(gravada(venda)["TOTAL_VEN"].moeda(), 0);
        const auto noCaixa = [&] {
            return sql("SELECT VENDA_NO_CAIXA(COD_VEN) FROM VENDAS WHERE COD_VEN = :V", {{"V", venda}}).em(0).sim();
        };
        QVERIFY(noCaixa());  // so the office receives nothing of it

        CancelaItem(2, usuarioDaSessao());
        QVERIFY(FinalizaCupom() && !noCaixa());
        QCOMPARE(gravada(venda)["TOTAL_VEN"].moeda(), 46.80_c);
        QCOMPARE(sefaz.chaves(), QStringList{gravada(venda)["CHAVE_NFCE"].texto()});
    }

    void aNotaArredondaComoOCupom() {
        CaixaDeTeste u;
        SefazDeTeste sefaz;
        u.emiteCom(sefaz);
        vendaDeExemplo({{1, 0.355_c, 0, 18.90_c}});
        sql("UPDATE CAIXA SET TRUNCAR_CAI = 'S'");
        pagaExemplo(1, 6.71_c);
        QVERIFY(FinalizaCupom());
        QCOMPARE(u.mensagens(), QStringList());
    }

    void umNumeroJaUsadoEPulado() {
        CaixaDeTeste u;
        SefazDeTeste sefaz;
        u.emiteCom(sefaz);
        const int primeira = vendaPaga();
        QVERIFY(FinalizaCupom());
        const int usado = gravada(primeira)["NFCE_NUM"].inteiro();
        sefaz.diz("NFeAutorizacao4 539 Duplicidade de NF-e com diferenca na Chave de Acesso [chNFe:" + sefaz.chaves()[0] + "]");
        sefaz.diz("NFeAutorizacao4 539 Duplicidade de NF-e com diferenca na Chave de Acesso [chNFe:" + sefaz.chaves()[0] + "]");

        const int venda = vendaPaga();
        u.responde(Resposta::Nao);
        QVERIFY(!FinalizaCupom());
        QVERIFY(gravada(venda)["NFCE_NUM"].nulo());
        QVERIFY(FinalizaCupom());
        QCOMPARE(u.mensagens().last(), "Deseja pular numeração para enviar novamente?");
        QCOMPARE(gravada(venda)["NFCE_NUM"].inteiro(), usado + 2);

        sefaz.diz("NFeAutorizacao4 206 NF-e ja esta inutilizada na Base de dados da SEFAZ");
        const int comNumeroInutilizado = vendaPaga();
        QVERIFY(FinalizaCupom());
        QCOMPARE(gravada(comNumeroInutilizado)["NFCE_NUM"].inteiro(), usado + 4);
    }

    void semRespostaAVendaNaoMudaNemGanhaOutraNota() {
        CaixaDeTeste u;
        SefazDeTeste sefaz;
        u.emiteCom(sefaz);
        const int venda = vendaPaga();
        sefaz.diz("NFeAutorizacao4 mudo");
        sefaz.diz("*NFeConsultaProtocolo4 surdo");
        u.responde(Resposta::Nao);  // not offline
        QVERIFY(!FinalizaCupom());
        QVERIFY(erroDe([] { CancelaVenda(usuarioDaSessao()); }).contains("não confirmou"));

        sefaz.diz("normal");
        u.reinicia();
        QCOMPARE(BuscaVendaAberta().como, Retomada::Concluida);
        QCOMPARE(gravada(venda)["TOTAL_VEN"].moeda(), 63.80_c);
        QCOMPARE(sefaz.chaves(), QStringList{gravada(venda)["CHAVE_NFCE"].texto()});
    }
};

QTEST_MAIN(TesteDoFechamentoComNota)
#include "test_fechamento_com_nota.moc"
