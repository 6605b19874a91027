#include <QTest>

#include "catalog/products/margem_bruta.h"
#include "catalog/products/rateio_da_compra.h"
#include "catalog/tax-codes/tributacao_padrao.h"

class TesteDasRegrasDoProduto : public QObject {
    Q_OBJECT

private slots:
    void margemSobreOCusto() {
        const struct {
            Currency custo, margem, preco;
        } casos[] = {{10, 30, 13}, {10, 50, 15}, {10, 0, 10}, {8, -25, 6}, {2, 150, 5}, {11.20_c, 51.7857_c, 17}};
        for (const auto& caso : casos) {
            QCOMPARE(margemBruta(caso.custo, caso.preco), caso.margem);
            QCOMPARE(precoPelaMargemBruta(caso.custo, caso.margem), caso.preco);
        }
    }

    void rateio() {
        const Linha semNada{{"VALOR_UNIT_PRO", 20}, {"TOTAL_ENT", 1000}, {"FRETE_ENT", 0}, {"FRETE_INCLUSO", "S"}, {"VALOR_ICMS_SUB", 0},
            {"ICMS_SUB_INCLUSO", "S"}, {"ACRES_ENT", 0}, {"DESC_ENT", 0}, {"VALOR_DESCONTO", {}}, {"VALOR_ACRESCIMO", {}}};
        const struct {
            Linha compra;
            const char* freteDescontoAcrescimoESubstituicao;
        } casos[] = {
            {{{"FRETE_ENT", 50}}, "1 0 0 0"},
            {{{"FRETE_ENT", 50}, {"FRETE_INCLUSO", "N"}}, "0 0 0 0"},
            {{{"TOTAL_ENT", 1100}, {"VALOR_ICMS_SUB", 100}}, "0 0 0 2"},
            {{{"TOTAL_ENT", 1100}, {"VALOR_ICMS_SUB", 100}, {"ICMS_SUB_INCLUSO", "N"}}, "0 0 0 0"},
            {{{"TOTAL_ENT", 90}, {"DESC_ENT", 10}, {"VALOR_UNIT_PRO", 5}, {"VALOR_DESCONTO", 0.25_c}}, "0 0,75 0 0"},
            // 24 units with 12,00 off the line, which are in the head's discount too.
            {{{"TOTAL_ENT", 90}, {"DESC_ENT", 12}, {"QTD_PRO", 24}, {"VALOR_DESCONTO", 12}, {"PERC_DESC", 10}}, "0 0,5 0 0"},
            {{{"TOTAL_ENT", 90}, {"DESC_ENT", 12}, {"QTD_PRO", 24}, {"VALOR_DESCONTO", 0}, {"CHAVE_NFE", "32"}}, "0 0 0 0"},
            {{{"QTD_PRO", 24}, {"VALOR_ACRESCIMO", 6}}, "0 0 0,25 0"},
            // Freight is over the total of 1.250, the others over the goods of 1.000.
            {{{"TOTAL_ENT", 1250}, {"FRETE_ENT", 50}, {"VALOR_ICMS_SUB", 200}, {"ACRES_ENT", 100}, {"DESC_ENT", 50}}, "0,8 1 2 4"},
            // The rate is rounded first: 33,3333 %.
            {{{"TOTAL_ENT", 300}, {"FRETE_ENT", 100}, {"VALOR_UNIT_PRO", 3000}}, "999,999 0 0 0"},
            {{{"TOTAL_ENT", 100}, {"ACRES_ENT", 100}, {"VALOR_ACRESCIMO", 3}}, "0 0 3 0"},
            {{{"TOTAL_ENT", 0}, {"FRETE_ENT", 50}}, "0 0 0 0"},
        };
        for (const auto& caso : casos) {
            const RateioDaCompra partes = rateioDaCompra(Linha(semNada).junta(caso.compra));
            QStringList textos;
            for (const Valor parte : {partes.frete, partes.desconto, partes.acrescimo, partes.substituicao}) textos << parte.texto();
            QCOMPARE(textos.join(' '), caso.freteDescontoAcrescimoESubstituicao);
        }
    }

    void regimes() {
        const struct {
            Regime regime;
            int empresa;
            bool propria;
            const char* esperado;
        } casos[] = {
            {Regime::Substituicao, 0, false, "1 1 1 1 060 5405 6403 500 - - -"},
            {Regime::Substituicao, 1, true, "1 1 1 1 060 5405 6403 500 S - -"},
            {Regime::Isento, 0, true, "2 2 2 2 040 5102 6102 102 - - -"},
            {Regime::Outros, 0, false, "8 8 8 8 090 5102 6102 102 - - -"},
            {Regime::Tributado, 1, false, "22 22 21 21 000 5102 6102 102 - 07 07"},
            {Regime::Tributado, 2, false, "22 22 21 21 000 5102 6102 102 - 70 49"},
        };
        for (const auto& caso : casos) {
            const Linha colunas = tributacaoDoRegime(caso.regime, caso.empresa, caso.propria, {.noEstado = 22, .fora = 21});
            QStringList textos;
            for (const char* coluna : {"ICMS_CONT_EST", "ICMS_CF_EST", "ICMS_CONT_FORA", "ICMS_CF_FORA", "CST_CONT_EST",
                     "CFOP_VENDAS_CF_EST", "CFOP_VENDAS_CONT_FORA", "CSOSN", "ST_CONT_EST", "CST_PIS", "CST_COFINS"})
                textos << colunas.ou(coluna, "-").texto();
            QCOMPARE(textos.join(' '), caso.esperado);
        }
    }
};

QTEST_GUILESS_MAIN(TesteDasRegrasDoProduto)
#include "test_regras_do_produto.moc"
