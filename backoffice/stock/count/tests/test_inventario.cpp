#include <QRegularExpression>

#include "backoffice/stock/base/testing/saldos.h"
#include "core/forms/testing/usuario.h"
#include "platform/testing/guarda.h"

namespace {

void gera(Usuario& u, bool comZerados = false) {
    u.abre("TFrmGeraInventario");
    if (comZerados) u.clica("Incluir Produtos com Estoque Zerados ou Negativos");
    u.clica("Gerar");
}

// Of the first inventory, with these boxes ticked.
QString imprime(Usuario& u, const QStringList& caixas, Resposta porGrupo, const QString& guardadoComo = {}) {
    const Impressos impressos;
    TForm& f = *u.abre("TFrmRelInventario");
    u.clica("OK");
    for (const QString& caixa : caixas) u.clica(caixa);
    u.preenche(*f.membros<TAlignEdit>().back(), "15");
    if (!caixas.contains("Imprimir Resumo Pis/Cofins")) u.responde(porGrupo);
    u.clica("Imprimir");
    if (impressos.arquivos().isEmpty()) return u.mensagens().join('\n');
    return guardadoComo.isEmpty() ? impressos.ultimo() : guarda(impressos, "stock/" + guardadoComo);
}

QString faltaEm(const QString& texto, const QStringList& trechos) {
    for (const QString& trecho : trechos)
        if (!texto.contains(trecho)) return trecho + " is not in: " + texto.right(600);
    return {};
}

}  // namespace

class TestInventario : public QObject {
    Q_OBJECT

private slots:
    void tresImpressosDaLoja() {
        Usuario u;
        gera(u);
        QCOMPARE(gravado("SELECT COUNT(*) FROM ITENS_INVENTARIO_ESTOQUE"), "51");
        sessao().entraNaEmpresa(2);  // the heading is that of the inventory's company

        QCOMPARE(faltaEm(imprime(u, {"Imprimir Resumo Pis/Cofins"}, {}, "inventario-pis-cofins"),
                     {"LOJA DEMONSTRACAO", "Produtos Isentos PIS/COFINS R$ 23.688,45", "não Isentos PIS/COFINS R$ 12.079,30",
                         "TOTAL GERAL R$ 35.767,75"}),
            "");
        QCOMPARE(u.mensagens(), QStringList());
        QCOMPARE(
            faltaEm(imprime(u, {"Incluir Preco Venda"}, Resposta::Sim, "inventario-preco-de-venda"),
                {"LOJA DEMONSTRACAO", "CNPJ: 11.222.333/0001-81", "1 - SUBSTITUICAO", "TOTAL: 8.976,85", "TOTAL: 35.767,75 54.802,49"}),
            "");

        const QString livro = imprime(u, {"Imprimir SubTotal nas Páginas"}, Resposta::Sim, "inventario-livro");
        QCOMPARE(faltaEm(livro,
                     {"MODELO P7", "Firma: LOJA DEMONSTRACAO", "11.222.333/0001-81", "Página: 15", "Página: 16", "TOTAL GERAL: 35.767,75",
                         "SUBSTITUICAO 8.976,85 ISENTO 2.732,20 TRIBUTADO 7% 7.919,40 TRIBUTADO 12% 4.060,00 TRIBUTADO 10.105,30 "
                         "TRIBUTADO 25% 1.974,00 Total: 35.767,75",
                         "Subtotal do Inventário: 35.767,75"}),
            "");
        Currency dasPaginas;
        for (const auto& pagina : QRegularExpression("Total da Página: (\\S+) Subtotal do Inventário: (\\S+)").globalMatch(livro)) {
            dasPaginas += Currency::deTexto(pagina.captured(1));
            QCOMPARE(Currency::deTexto(pagina.captured(2)), dasPaginas);
        }
        QCOMPARE(dasPaginas, 35767.75_c);

        const QString semGrupos = imprime(u, {}, Resposta::Nao);
        QCOMPARE(faltaEm(semGrupos, {"Página: 15", "TOTAL GERAL: 35.767,75"}), "");
        QVERIFY(!semGrupos.contains("SUBSTITUICAO") && !semGrupos.contains("TOTAL:") && !semGrupos.contains("Total:") &&
                !semGrupos.contains("Total da P"));
    }

    void geracaoQueFalhaNaoDeixaInventario() {
        Usuario u;
        u.banco.executa("ALTER TABLE ITENS_INVENTARIO_ESTOQUE ADD CHECK (COD_PRO <> 60)");
        gera(u, true);
        QVERIFY(u.mensagem().startsWith("Erro ao gerar o Inventário"));
        QCOMPARE(gravado("SELECT COUNT(*) FROM INVENTARIO_ESTOQUE"), "0");
    }

    // From May on, 3112 is next December's.
    void inventarioDeUmDiaPorVir() {
        Usuario u;
        TForm& f = *u.abre("TFrmGeraInventario");
        const QString amanha = QDate::currentDate().addDays(1).toString("dd/MM/yyyy");
        u.responde(Resposta::Nao);
        u.digita(amanha);
        u.clica("Gerar");
        QCOMPARE(u.mensagens(), {"O dia " + amanha + " ainda não chegou. Confirma?"});
        QCOMPARE(f.membros<TDateEdit>()[0]->data(), QDate::currentDate());
        QCOMPARE(gravado("SELECT COUNT(*) FROM INVENTARIO_ESTOQUE"), "0");
    }

    void inventarioVazioImprimeEExclui() {
        Usuario u;
        sessao().entraNaEmpresa(2);
        gera(u);
        QCOMPARE(faltaEm(imprime(u, {"Incluir Preco Venda"}, Resposta::Sim), {"MODELO ATACADO"}), "");
        QCOMPARE(faltaEm(imprime(u, {}, Resposta::Sim), {"MODELO ATACADO", "TOTAL GERAL: 0,00"}), "");
        u.clica("Excluir");
        QCOMPARE(gravado("SELECT COUNT(*) FROM INVENTARIO_ESTOQUE"), "0");
    }

    void recalculoContaDesdeOInicioDoSetor() {
        Usuario u;
        sql("INSERT INTO SETORES_ESTOQUE (CODIGO, DESCRICAO, COD_USU, DATA_INICIO_ESTOQUE) SELECT 9, 'GRAOS', 1, DATAENT_ENT FROM "
            "ENTRADAS");
        sql("UPDATE PRODUTO SET CODIGO_SETOR_ESTOQUE = 9 WHERE COD_PRO = 1");
        sql("UPDATE ESTOQUE SET ESTOQUE = 7 WHERE COD_PRO = 2");
        u.abre("TFrmRecEstoque");
        u.clica("OK");
        QCOMPARE(u.mensagem(), "Verifique o Campos obrigatórios");
        u.responde(Resposta::Nao);
        u.digita("1\n9\n\n");
        VERIFICA_TEXTO(u.mensagem(), "1 produto(s) dele têm movimentos anteriores");
        QCOMPARE(saldoDe(1), 146);
        u.clica("OK");
        QCOMPARE(saldoDe(1), 46);
        QCOMPARE(saldoDe(2), 7);
    }

    void recalculoParaNoProdutoQueFalha() {
        Usuario u;
        sql("UPDATE ESTOQUE SET ESTOQUE = 7 WHERE COD_PRO IN (1, 2, 3)");
        sql("ALTER TABLE ESTOQUE ADD CONSTRAINT FALHA CHECK (COD_PRO <> 2 OR ESTOQUE = 7)");
        u.abre("TFrmRecEstoque");
        u.digita("1\n1\n\n");
        QVERIFY(!u.mensagem().contains("concluído"));
        QVERIFY(saldoDe(1) != 7 && saldoDe(2) == 7 && saldoDe(3) == 7);
        sql("ALTER TABLE ESTOQUE DROP CONSTRAINT FALHA");
        u.clica("OK");
        QCOMPARE(u.mensagem(), "Processo concluído");
        QCOMPARE(saldosDivergentes(), 0);
    }

    void consultaDeEstoqueSomaAsEmpresasPedidas() {
        Usuario u;
        sql("INSERT INTO ESTOQUE (COD_PRO, COD_EMP, CODIGO_LOCAL_ESTOQUE, ESTOQUE) VALUES (1, 2, 1, 8)");
        auto& f = dynamic_cast<TFrmConsNovo&>(*u.abre("TFrmConsEstoque"));
        u.clica("OK");
        QCOMPARE(f.DBGrid.linhas().tamanho(), 51);
        QCOMPARE(f.DBGrid.atual()["ESTOQUE"], 146);
        u.clica("Todas as Empresas"), u.clica("OK");
        QCOMPARE(f.DBGrid.atual()["ESTOQUE"], 154);
    }

    void consignadoHaMaisDeDoisDiasEPintado() {
        Usuario u;
        for (const int dias : {2, 3}) {
            sql("UPDATE ESTOQUE_CONSIGNADO SET DATA = :DIA", {{"DIA", QDate::currentDate().addDays(-dias)}});
            const TDBGrid& lista = *u.abre("TfrmResumoConsignado")->membros<TDBGrid>().front();
            QCOMPARE(lista.corDoFundo(lista.linhas()[0]).isValid(), dias == 3);
        }
    }
};

QTEST_MAIN(TestInventario)
#include "test_inventario.moc"
