#include <QLockFile>

#include "core/forms/testing/linhas.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"
#include "pos/core/linha_de_comando.h"
#include "pos/counter/screen/tests/operador.h"

using namespace pos;

namespace {

const QString arquivo = "vendas/pedido.txt", ultima = "(SELECT MAX(COD_VEN) FROM VENDAS)";
const QString aPrazo =
    "V|Pedido nº 31|3,30|Prazo\r\nC|31415926590|José da Conceição|Rua Um|12|Centro|Campinas|SP\r\n"
    "I|7891234000019|Arroz|UN|2|26,50|1,20\r\nI|7891234000026|Feijão|UN|1,5|8,00|\r\n\r\n"
    "F|DINHEIRO|20\r\nF|PRAZO|40,50\r\nP|1|PRAZO|15,50|10/01/2090|A1\r\nP|2|PRAZO|25|10/02/2090|A2\r\n";

struct Importador : Operador {
    explicit Importador(const QString& conteudo) {
        configura("PASTA_ARQUIVO_VENDA", "vendas");
        gravaArquivo(arquivo, para1252(conteudo));
    }
    void importa() {
        na("Importar Venda", [this] { fotografa("importar-venda"), tecla(Key_Return); });
        tecla(Key_I, Qt::ControlModifier);
    }
    void paga() {
        na("Fechamento da Venda", [this] { tecla(Key_F5); });
        tecla(Key_F5);
    }
};

QString contagens() {
    return gravado(
        "SELECT (SELECT COUNT(*) FROM CLIENTE), (SELECT COUNT(*) FROM PRODUTO), (SELECT COUNT(*) FROM ORCAMENTO), COUNT(*) FROM VENDAS");
}

}  // namespace

class TesteDoArquivoDeVenda : public QObject {
    Q_OBJECT

private slots:
    void oArquivoViraUmaVendaComSeuClienteDescontoEParcelas() {
        Importador u(aPrazo);
        u.entra(), u.importa();
        QCOMPARE(u.gravados(), (QStringList{"1 2 26,5 1,2", "2 1,5 8 0"}));
        QVERIFY(!existeArquivo(arquivo));
        u.paga();
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(gravado("SELECT V.TOTAL_VEN, V.DESCONTO_VEN, V.AUXILIAR, C.NOME_CLI, C.CNPJ_CLI, C.TIPO_CREDITO_CLI FROM VENDAS V "
                         "JOIN CLIENTE C ON C.COD_CLI = V.COD_CLI WHERE V.COD_VEN = " +
                         ultima),
            QString("60,5|3,3|Pedido nº 31|JOSÉ DA CONCEIÇÃO|314.159.265-90|PR"));
        QCOMPARE(gravado("SELECT VALOR_CTR, VENCTO_CTR FROM CONTAS_RECEBER WHERE COD_VENDA = " + ultima + " ORDER BY 2"),
            "15,5|10/01/2090; 25|10/02/2090");
        QCOMPARE(gravado("SELECT STATUS, TOTAL FROM ORCAMENTO WHERE CODIGO > 1"), "1|63,8");

        const QString clientes = contagens().section('|', 0, 0);
        gravaArquivo(arquivo, para1252(aPrazo));
        u.importa();
        QCOMPARE(contagens().section('|', 0, 0), clientes);
    }

    void pagaDeOutroModoNaoFicaComAsParcelasDoArquivo() {
        Importador u(aPrazo);
        u.entra(), u.importa();
        sql("UPDATE CLIENTE SET CONTROLAR_LIMITE = 'N'");
        u.na("Fechamento da Venda", [&] {
            u.na("Informações do Cliente", [&] { u.clica("OK"), u.clica("Sair"); });
            u.digita("30\n\n\n30,50"), u.tecla(Key_F5);
        });
        u.tecla(Key_F5);
        QCOMPARE(gravado("SELECT SUM(VALOR_CTR) FROM CONTAS_RECEBER WHERE COD_VENDA = " + ultima), "30,5");
    }

    void oDaLinhaDeComandoELidoUmaVezESeuDescontoSobreviveAUmaQueda() {
        const QString conteudo =
            "V||2,50|Dinheiro\nI|7891234000040||UN|1|18,90|0\nI|555|Parafuso|cx|3|1,10|0\nI|7891234000026||UN|1|8,50|0\n"
            "F|DINHEIRO|19,20\nF|CHEQUE|9\nP|1|CH|9|10/01/2090|7";
        Importador u(conteudo);
        sql("UPDATE ESTOQUE SET ESTOQUE = 0 WHERE COD_PRO = 2");
        sParamArquivoVenda = arquivo;
        u.entra();
        QCOMPARE(u.mensagens(), QStringList{"Verifique o estoque do produto\nItem 3 não vendido: FEIJAO CARIOCA 1KG"});
        QCOMPARE(
            gravado("SELECT P.VALOR_PRO, U.DESCRICAO, P.CST_PIS, P.ICMS_CF_EST - (SELECT PADROES_ICMS_D FROM PARAMETROS WHERE COD_EMP = 1) "
                    "FROM PRODUTO P JOIN UNIDADE_MEDIDA U ON U.CODIGO = P.CODIGO_UNIDADE_SAIDA WHERE P.CODIGO_BARRA_PRO = '555'"),
            "1,1|CX|07|0");
        gravaArquivo(arquivo, para1252(conteudo));
        u.entra(), u.paga();
        QCOMPARE(gravado("SELECT TOTAL_VEN, COD_CLI FROM VENDAS WHERE COD_VEN = " + ultima), "19,7|1");
        QVERIFY(existeArquivo(arquivo) && u.mensagens().isEmpty());

        // The sale is given up and opened again by its quote: what this file brought is still sold without stock, and less its discount.
        gravaArquivo(arquivo, para1252(QString(conteudo).replace("|555|", "|556|")));
        u.importa(), u.tecla(Key_F10);
        const QString numero = gravado("SELECT MAX(SEQUENCIA_DAV) FROM ORCAMENTO");
        u.na("Número do Orçamento", [&] { u.digita(numero + '\n'); });
        u.tecla(Key_O, Qt::ControlModifier);
        QCOMPARE(u.total(), "22,20");
        u.paga();
        QCOMPARE(gravado("SELECT TOTAL_VEN FROM VENDAS WHERE COD_VEN = " + ultima), "19,7");
    }

    void umArquivoComErroFicaENadaEGravado() {
        Importador u(aPrazo);
        u.entra();
        const QString antes = contagens();
        const struct {
            QString certo, errado, aviso;
        } casos[] = {{"|3,30|", "|99|", "Linha 1 "}, {"31415926590", "5299822", "Linha 2 "}, {"|2|26,50", "|-2|26,50", "Linha 3 "},
            {"|2|26,50", "|7891234000019|26,50", "Linha 3 "}, {"26,50", "26.500", "Linha 3 "}, {"1,20", "53,01", "Linha 3 "},
            {"7891234000026|Feijão", "556|", "Linha 4 "}, {"F|DINHEIRO", "F|FIADO", "Linha 6 "}, {"F|PRAZO", "X|PRAZO", "Linha 7 "},
            {"10/02/2090", "31/02/2090", "Linha 9 "}, {"PRAZO|25|", "PRAZO|26|", "Linha 9 "}, {"P|2|", "V|2|", "Linha 9 "},
            {aPrazo, "", "O arquivo de venda deve ter"}};
        for (const auto& [certo, errado, aviso] : casos) {
            gravaArquivo(arquivo, para1252(QString(aPrazo).replace(certo, errado)));
            u.importa();
            const QString dito = u.mensagens().join('|');
            QVERIFY2(dito.startsWith(aviso) && existeArquivo(arquivo) && DM.venda.livre(), qPrintable(errado + ": " + dito));
            QCOMPARE(contagens(), antes);
        }

        gravaArquivo(arquivo, "V|||Dinheiro\nC|31415926590|Novo\nI|7891234000019||UN|1|5\nI|555|Parafuso|gr|3|1,10");
        QLockFile deOutroCaixa(caminho("vendas/.pedido.txt.lock"));
        QVERIFY(deOutroCaixa.tryLock());
        u.importa();
        QCOMPARE(u.mensagem(), "Outro caixa está importando este arquivo.");
        deOutroCaixa.unlock();
        sql("DELETE FROM INDICE_ECF");
        u.importa();
        QVERIFY(u.mensagem().endsWith("A venda não foi aberta.") && existeArquivo(arquivo));
        QCOMPARE(contagens(), antes);
    }
};

QTEST_MAIN(TesteDoArquivoDeVenda)
#include "test_arquivo_de_venda.moc"
