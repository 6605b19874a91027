#include <QAbstractButton>

#include "core/forms/filtros.h"
#include "core/forms/testing/usuario.h"
#include "platform/base/caminhos.h"
#include "platform/testing/guarda.h"

namespace {

// At the sales report of the last 60 days.
struct Gerente : Usuario {
    Impressos impressos;
    TForm& tela;

    explicit Gerente(const QString& antes = {}) : tela(*(Transacao(banco.banco).script(antes), abre("TFrmRelVendas"))) {
        digita(QDate::currentDate().addDays(-60).toString("ddMMyyyy") + '\n');
    }

    void marca(const QString& rotulo) {
        for (auto* caixa : tela.findChildren<QAbstractButton*>())
            if (caixa->text() == rotulo) caixa->click();
    }
    void escolhe(const QString& rotulo, const Valor& codigo) {
        for (TListaDeCodigos* lista : tela.membros<TListaDeCodigos>())
            if (lista->legenda().startsWith(rotulo)) lista->poe(codigo);
    }
    QString le(const QString& botao, const QString& aPartirDe = "TOTAIS") {
        clica(botao);
        if (botao == "Romaneio") mensagem();  // its question
        return mensagem() + impressos.ultimo().section(aPartirDe, 1).trimmed();
    }
    void geraComAsVendas(std::vector<int> vendas) {
        na("Relatório de Vendas", [=, this] {
            for (int venda : vendas) {
                na("Consulta de Vendas", [=, this] { dynamic_cast<TForm*>(janela())->devolve({{"COD_VEN", venda}}); });
                clica("Localizar Venda");
            }
            fotografa("romaneio-vendas");
            clica("Gerar Relatorio");
        });
    }
};

const QString soVendas = "A VISTA 272,03 30 DIAS 341,00 3 PARCELAS 120,00 CANCELADA 19,00 Venda Líquida R$ 733,03";

}  // namespace

class TesteDoRelatorioDeVendas : public QObject {
    Q_OBJECT

private slots:
    void especiesDeDocumento() {
        Gerente g;
        g.fotografa("relatorio-vendas");
        QVERIFY(g.le("Visualizar").endsWith("Venda Líquida R$ 3624,95"));
        sql("UPDATE NOTA_FISCAL SET COD_VENDA = 2 WHERE COD_NF = 3");
        const Currency daNota = sql("SELECT VALOR_TOTAL_PROD_NF V FROM NOTA_FISCAL WHERE COD_NF = 3")["V"].moeda();
        QVERIFY(g.le("Visualizar").endsWith("R$ " + (3624.95_c - daNota).formata(u"0.00")));

        g.marca("Espelho da Nota");
        QCOMPARE(g.le("Imprimir"), soVendas);
        QVERIFY(g.impressos.ultimo().contains("Espécie Documento: Espelho da Nota"));
        QCOMPARE(g.impressos.ultimo().section("Venda Total", 1).count(QRegularExpression(R"(\b\d+ \d\d/\d\d/\d{4} [A-Z])")), 10);
        QVERIFY(g.impressos.ultimo().contains("A VISTA - CANCELADA 19,00"));

        g.marca("Espelho da Nota"), g.marca("Nota Fiscal");
        QVERIFY(g.le("Visualizar").endsWith("R$ 2891,92"));

        sql("UPDATE VENDAS SET NFCE_NUM = 7, CHAVE_NFCE = '1' WHERE COD_VEN = 8");
        g.marca("NFCe");
        QVERIFY(g.le("Visualizar").endsWith("R$ 2929,92") && g.impressos.ultimo().contains("Documento: NFCE, Nota Fiscal"));
        g.marca("Espelho da Nota");
        QVERIFY(g.le("Visualizar", "Documento:").startsWith("Todos"));
        QVERIFY(std::ranges::none_of(g.tela.membros<TCheckBox>(), [](TCheckBox* caixa) { return bool(*caixa); }));
    }

    void soADevolucaoDoClienteAbate() {
        Gerente g;
        sql("DELETE FROM ITENS_NOTA_FISCAL WHERE COD_NF <> 3 OR ORDEM > 1");
        sql("UPDATE ITENS_NOTA_FISCAL SET VALOR_TOTAL = 64.30");
        sql("UPDATE NOTA_FISCAL SET TIPO_NOTA_FISCAL = 3 WHERE COD_NF = 3");
        QCOMPARE(g.le("Visualizar"), soVendas);
        sql("UPDATE NOTA_FISCAL SET TIPO_NOTA_FISCAL = 7 WHERE COD_NF = 3");
        QVERIFY(g.le("Visualizar").endsWith("CANCELADA 19,00 DEVOLUCAO 64,30 Venda Líquida R$ 668,73"));
        QVERIFY(g.impressos.ultimo().contains(" - DEVOLUCAO 64,30"));
    }

    void caixaEOperadorDeixamAsNotasDeFora() {
        Gerente g(
            "INSERT INTO CAIXA (COD_EMP, COD_CAI, DESC_CAI) VALUES (1, 10, 'DEZ'); INSERT INTO CAIXA (COD_EMP, COD_CAI, DESC_CAI) "
            "VALUES (1, 100, 'CEM'); UPDATE VENDAS SET COD_CAI = IIF(COD_VEN = 8, 100, 10); COMMIT;");
        g.escolhe("Caixa", 100);
        QCOMPARE(g.le("Visualizar"), "30 DIAS 38,00 Venda Líquida R$ 38,00");
        QVERIFY(g.impressos.ultimo().contains("Caixa: 100 - CEM Operador: Todos"));
        g.escolhe("Caixa", 0), g.escolhe("Operador", 2);
        QCOMPARE(g.le("Visualizar"), soVendas);

        // The customer's invoice is among his sales.
        g.escolhe("Operador", 0);
        const Linha nota = sql("SELECT COD_CLI, VALOR_TOTAL_PROD_NF V FROM NOTA_FISCAL WHERE COD_NF = 3");
        g.preenche(*g.tela.membros<TUmOuTodos>().front(), nota["COD_CLI"].texto());
        VERIFICA_TEXTO(g.le("Visualizar", "Tipo de Venda Total"), nota["V"].moeda().formata());
    }

    void detalhadoComMesa() {
        Gerente g;
        sql("UPDATE VENDAS SET COD_CONTA = (SELECT MAX(CODIGO) FROM CONTA_CLIENTE) WHERE COD_VEN = 8");
        QVERIFY(g.le("Detalhado").endsWith("Venda Líquida: R$ 3624,95"));
        guarda(g.impressos, "reports/vendas-detalhadas");
        g.marca("Imprimir Mesa");
        g.escolhe("Mesa", 5);
        const QString daMesa = g.le("Detalhado", "Tipo de Venda Total");
        QVERIFY2(daMesa.startsWith("8 ") &&
                     daMesa.contains("ANA PAULA FERREIRA Mesa 5 30 DIAS 38,00 Cód Prod. Produto Mesa Quant Valor Total Desconto "
                                     "11 BISCOITO CREAM CRACKER 350G 5 5,000 6,000 30,00 0,00 12 ACHOCOLATADO EM PO 400G 5 1,000 10,000 "
                                     "10,00 0,00 FORMAS DE PAGAMENTO DA VENDA 38,00 "),
            qPrintable(daMesa));
        QVERIFY(daMesa.endsWith("TOTAIS 30 DIAS 38,00 Venda Líquida: R$ 38,00"));
        sql("UPDATE VENDAS SET TOTAL_VEN = 0 WHERE COD_VEN = 8");  // it is being altered
        const QString semTotal = g.le("Detalhado", "Tipo de Venda Total");
        QVERIFY2(semTotal.contains("BISCOITO") && !semTotal.contains("38,00"), qPrintable(semTotal));
    }

    void oDetalhadoDizComoACanceladaFoiPaga() {
        Gerente g;
        sql("UPDATE VENDAS SET DATA_VEN = DATA_VEN - 400 WHERE CANCELADA_VEN = 0");
        g.marca("Espelho da Nota");
        VERIFICA_TEXTO(g.le("Detalhado", "CANCELADA 19,00"), "FORMAS DE PAGAMENTO DA VENDA 19,00 DINHEIRO");
    }

    void romaneios() {
        Gerente g;
        g.geraComAsVendas({3, 6, 7, 3});
        const QString daVenda3 = "2 FEIJAO CARIOCA 1KG 2,000 %1 TOMATE KG 1,500";
        QCOMPARE(g.le("Romaneio Vendas", "Quant Total"), daVenda3.arg("26 VINHO TINTO SECO 750ML 6,000 30"));
        g.na("Relatório de Vendas", [&] { g.tecla(Key_End, Qt::ControlModifier), g.clica("Excluir Venda"), g.tecla(Key_Escape); });
        g.clica("Romaneio Vendas");
        QCOMPARE(g.impressos.arquivos().size(), 1);
        g.geraComAsVendas({});
        QCOMPARE(g.le("Romaneio Vendas", "Quant Total"), daVenda3.arg("30"));

        sql("UPDATE CLIENTE SET CIDRES_CLI = IIF(COD_CLI = 7, 'SANTA BARBARA D''OESTE', "
            "IIF(COD_CLI = 2, 'VILA BELA DA SANTISSIMA TRINDA', NULL))");
        g.na("Municipios", [&] { dynamic_cast<TForm*>(g.janela())->devolve({{"DESCRICAO", "SANTA BARBARA D'OESTE"}}); });
        QCOMPARE(g.le("Romaneio", "Quant Total"), "11 BISCOITO CREAM CRACKER 350G 5,000 12 ACHOCOLATADO EM PO 400G 1,000");
        QVERIFY(g.impressos.ultimo().contains("Cidade : SANTA BARBARA D'OESTE"));
        g.responde(Resposta::Nao);
        QCOMPARE(g.le("Romaneio", "Quant Total"), "11 BISCOITO CREAM CRACKER 350G 5,000 12 ACHOCOLATADO EM PO 400G 13,000");

        sql("INSERT INTO REGIAO (COD, DESCRICAO) VALUES (40, 'NORTE')");
        sql("INSERT INTO REGIAO_CIDADES (COD_REGIAO, COD_MUNICIPIO, DESCRICAO) VALUES (40, 5105507, 'VILA BELA DA SANTISSIMA TRINDADE')");
        g.na("Consulta Regi", [&] { dynamic_cast<TForm*>(g.janela())->devolve(sql("SELECT * FROM REGIAO WHERE COD = 40")); });
        QCOMPARE(g.le("Romaneio Região", "Quant Total"), "12 ACHOCOLATADO EM PO 400G 12,000");
    }

    void exportacao() {
        Gerente g;
        const QString hoje = QDate::currentDate().toString("dd_MM_yyyy");
        const QString vendas = "C:\\Vendas_" + hoje + ".txt", itens = "C:\\Itens_" + hoje + ".txt";
        g.marca("Nota Fiscal");
        g.clica("Gerar TXT");
        QCOMPARE(g.mensagem(), "Arquivos gerados :\n" + caminho(vendas) + '\n' + caminho(itens));
        const QString dia = sql("SELECT DATA_VEN FROM VENDAS WHERE COD_VEN = 8")["DATA_VEN"].texto();
        const QStringList linhas = QString(leArquivo(vendas)).split("\r\n");
        QCOMPARE(linhas.size(), 11);
        QCOMPARE(linhas[7], QString("8|8|%1|1|1|7|2|2|38|0|26,3|%1 10:30:00|||2|0||0||||1||2D|0").arg(dia));
        QVERIFY(leArquivo(itens).contains("\r\n8|11|1|0|1|5|6|3,9|N|0|0|1|0\r\n"));
        gravaArquivo(artefato("reports/Vendas.txt"), leArquivo(vendas));
        gravaArquivo(artefato("reports/Itens.txt"), leArquivo(itens));

        // Where the root of C: refuses one of them, both go beside the program.
        QVERIFY(QFile::remove(caminho(itens)) && QDir().mkdir(caminho(itens)));
        g.clica("Gerar TXT");
        const QString vendasAoLado = caminho(vendas.mid(3)), itensAoLado = caminho(itens.mid(3));
        QCOMPARE(g.mensagem(), "Arquivos gerados :\n" + vendasAoLado + '\n' + itensAoLado);
        QCOMPARE(leArquivo(vendasAoLado), leArquivo(vendas));
        QVERIFY(QFile::remove(itensAoLado) && QDir().mkdir(itensAoLado));
        g.clica("Gerar TXT");
        QVERIFY(g.mensagem().startsWith("Não foi possível gravar") && g.mensagens().isEmpty());

        g.preenche(g.tela.membros<TPeriodo>().front()->inicio, QDate::currentDate().toString("ddMMyyyy"));
        g.clica("Gerar TXT");
        QCOMPARE(g.mensagem(), "Sem vendas neste periodo!");
    }
};

QTEST_MAIN(TesteDoRelatorioDeVendas)
#include "test_relatorio_de_vendas.moc"
